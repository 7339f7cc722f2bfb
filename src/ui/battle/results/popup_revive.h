#pragma once

#include "config/core/base_item.h"
#include "ui/battle/time_freezing.h"
#include "ui/framework/windows/base_popup.h"

class BaseBattleGameController;
class BaseButton;
class Label;

/// Offers a fallen hero a way back, for a few seconds. If it closes without one, the run is lost. Its argument is the
/// run's controller.
class PopupRevive : public TimeFreezing<BasePopup> {
 public:
  Task<> Initialize(Args args) override;
  Task<> Cleanup(Args args) override;
  void DidPushEnter(Args) override { Delay().Forget(); }

  void OnStart() override;
  void OnAppPause(bool paused) override { OnAppFocus(!paused); }
  /// The countdown waits for a player who is in another program, and starts again when he comes back.
  void OnAppFocus(bool focused) override;
  /// A run that cannot be resumed is lost and paid, as if the player had declined.
  void OnAppQuit() override;

 private:
  void Init();
  /// Also starts the countdown again.
  void Refresh();
  /// Counts down from when the player's presses count.
  Task<> Delay();
  /// Lets one click a second through.
  void BindThrottled(Event<>& click, void (PopupRevive::*handler)());
  void HandleOnClickButtonReviveLife();
  void HandleOnClickButtonReviveGem();
  void HandleOnClickButtonAds();
  void HandleOnClickButtonCurrentClose() { ForceClose().Forget(); }
  void OnShowAdsComplete() { DoRevive(nullptr).Forget(); }
  /// The gem shop has closed.
  void HandleOnNo();
  void OnChangeCurrency();
  void PayAndRevive(ItemPtr price);
  Task<> DoRevive(ItemPtr price);
  void Decline();

  Ref<Label> textTime;
  Ref<Label> textLife;
  Ref<Button> buttonLife;
  Ref<Label> textGem;
  Ref<Button> buttonGem;
  Ref<BaseButton> buttonAds;
  Ref<Button> buttonCurrentClose;
  int seconds = 5;
  float fallSeconds = 0;  // it stays away while the hero falls
  FIELDS(PopupRevive, textTime, textLife, buttonLife, textGem, buttonGem, buttonAds, buttonCurrentClose, seconds,
         fallSeconds)

  Ref<BaseBattleGameController> _gameController;
  CancelSource _cancellationTokenSource;
  ItemPtr _spentGem;
  ItemPtr _spentLife;
  bool _canRevive = false;  // a revive has been granted
  bool _isOpenBuyGem = false;
  bool _canShowAds = false;
  bool _isClickAds = false;
  bool isPlayerAway = false;
};
