/*
 * Declares the popup of past fights and its reusable row. The popup passes its controller on to
 * every row it fills, and a row must have been filled before its info button can work.
 */
#pragma once

#include "arena/season/arena_mode_controller.h"
#include "platform/ui/recycling_list.h"
#include "ui/framework/windows/base_popup.h"

class BaseButton;
class Image;
class Label;
class PageList;

/// A past fight, which the player either began or was challenged to.
class UIArenaRecordItem : public ListCell {
 public:
  void Reload(Ref<ArenaModeController> controller, ArenaRecordData record);

  void OnStart() override;

 private:
  void SetOpponentName(const std::string& name);
  void SetEloPoint(int score, bool playerWon);
  void OnClickInfoBtn();

  Ref<Label> userNameTxt;
  Ref<Image> userAvatarImg;
  Ref<Label> eloDisplayTxt;
  Ref<BaseButton> infoButton;
  // The number replaces {0}. The sign is written into the text, so the number itself must not be
  // negative.
  std::string winFormat = "<color=green>+{0}</color>";
  std::string loseFormat = "<color=red>-{0}</color>";
  Ref<SceneObject> defenderGO;
  Ref<SceneObject> attackerGO;
  FIELDS(UIArenaRecordItem, userNameTxt, userAvatarImg, eloDisplayTxt, infoButton, winFormat, loseFormat, defenderGO,
         attackerGO)

  Ref<ArenaModeController> _controller;
  // Replaced on each Reload, so the button follows the fight now shown after the row is reused.
  ArenaRecordData _recordData;
};

/// The player's last fights. Its argument is the `ArenaModeController`.
class PopupArenaRecords : public BasePopup {
 public:
  Task<> Initialize(Args args) override;

 private:
  // Runs on after Initialize has returned, and may close the popup.
  Task<> Reload();

  Ref<PageList> scroller;
  Ref<SceneObject> emptyRecordTxt;
  FIELDS(PopupArenaRecords, scroller, emptyRecordTxt)

  Ref<ArenaModeController> _controller;
};
