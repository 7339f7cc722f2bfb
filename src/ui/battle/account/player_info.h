#pragma once

#include "ui/framework/windows/ui_base_tab_content.h"

class Button;
class Image;
class Label;
struct ChangeHero;
struct ChangeNickNameMessage;

/// The account's card in the menus: name, level, experience and the selected hero. A tap opens the account.
class UIPlayerInfo : public Component, public IRefresh {
 public:
  /// Draws nothing before the card has started.
  Task<> OnRefresh() override;

  void OnStart() override;
  void OnEnable() override { OnRefresh().Forget(); }

 private:
  void RefreshExp();
  void OnclickAccount();
  void OnChangeNickName(const ChangeNickNameMessage& message);
  void OnChangeHero(const ChangeHero& message);
  void OnChanageCurrency() { OnRefresh().Forget(); }

  Ref<Label> textName;
  Ref<Label> textLevel;
  Ref<Image> imageEXP;
  Ref<Button> accountButton;
  float sizeImgEXP = 0;  // the bar's full width
  Ref<Image> iconHero;
  FIELDS(UIPlayerInfo, textName, textLevel, imageEXP, accountButton, sizeImgEXP, iconHero)

  bool isStarted = false;
};
