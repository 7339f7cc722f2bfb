/*
 * Declares the profile popup, whose labels, avatar and button are bound through FIELDS. Initialize
 * runs for each opening and reaches SetData through ShowAccount, while a nickname message changes
 * the name alone.
 */
#pragma once

#include "platform/assets/string_tables.h"
#include "platform/draw/sprite.h"
#include "ui/framework/windows/base_popup.h"

class Image;
class Label;
struct ChangeNickNameMessage;

/// The player's profile: name, account level and the power of the selected hero.
class PopupAccountInfo : public BasePopup {
 public:
  Task<> Initialize(Args args) override;
  void SetData(std::string displayName, int level, int64_t attack, int64_t health, Sprite avatar);

  void OnStart() override;

 private:
  void ShowAccount();
  void OnChangeNameButtonClicked();
  void OnChangeNickName(const ChangeNickNameMessage& message);

  Ref<Label> nameText;
  Ref<Label> levelText;
  Ref<Label> attackText;
  Ref<Label> healthText;
  Ref<Image> avatarImage;
  Ref<Button> changeNameButton;
  // Receives the level already raised by one.
  LocalizedString levelFormat;
  FIELDS(PopupAccountInfo, nameText, levelText, attackText, healthText, avatarImage, changeNameButton, levelFormat)
};
