#pragma once

#include "combat/boons/boon_view.h"
#include "platform/core/reactive.h"
#include "ui/battle/pause/popup_cool_down.h"
#include "ui/battle/results/result_popups.h"
#include "ui/framework/windows/base_popup.h"

class Image;
class Label;
class UIListBoon;

/// Shows the boons that both heroes have just been given, which are its argument, for three seconds.
class ArenaPopupViewBoon : public BasePopup {
 public:
  Task<> Initialize(Args args) override;
  using BasePopup::Close;
  void Close() override;

  /// True once it has been told to close.
  ReactiveProperty<bool> WaitForClosed{false};

 private:
  Task<> AutoClose(CancelToken token);

  Ref<UIListBoon> boonList;
  FIELDS(ArenaPopupViewBoon, boonList)

  CancelSource _tokenHandler;
};

/// Counts down to a round between the names and faces of its two fighters. Its arguments are the player's and the
/// opponent's `UserModels`.
class PopupArenaCoolDown : public PopupCoolDown {
 public:
  Task<> Initialize(Args args) override;

 private:
  Ref<Label> playerName;
  Ref<Label> opponentName;
  Ref<Image> playerIcon;
  Ref<Image> opponentIcon;
  FIELDS(PopupArenaCoolDown, playerName, opponentName, playerIcon, opponentIcon)
};

/// An arena battle was won or lost. Its argument is the change of the player's points.
class ArenaResultPopup : public ResultPopup {
 public:
  Task<> Initialize(Args args) override;

 private:
  void PlayFanfare(GameMode gameMode) const override;
  Task<> LoadMainMenu() override;

  Ref<Label> pointsText;
  bool isVictory = false;
  FIELDS(ArenaResultPopup, pointsText, isVictory)

  int points = 0;
};
