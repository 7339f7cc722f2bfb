#pragma once

#include "map/events/devil_stage.h"
#include "map/events/valkyrie_stage.h"
#include "platform/ui/press_guard.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/windows/base_popup.h"

class Image;
class Label;
class UIBoonCollected;
class UISelectBoon;

/// The offer of a figure in a cleared room, which waits for an answer while the game runs on.
class EventStagePopup : public BasePopup {
 public:
  Task<> Initialize(Args args) override;

 protected:
  /// Only the first answer counts.
  void Answer(const std::function<void()>& report);

 private:
  void SetInteractable(bool interactable);
};

/// The devil's boon, at the price of health. Its argument is a `PopupDevilEventDataSource`.
class PopupDevilEventStage : public EventStagePopup {
 public:
  Task<> Initialize(Args args) override;

  void OnStart() override;

 private:
  void RefreshUI();
  void SkipHandler() { Answer(data.onSkip); }
  void SelectBoon() { OnClaimBoon(data.boonId); }
  void OnClaimBoon(const BoonPtr& boon);

  Ref<Label> m_LoseHealthTxt;
  Ref<UISelectBoon> m_Boon;
  Ref<BaseButton> m_SkipBtn;
  LocalizedString m_LoseHpLocalize;  // {0} is the health
  FIELDS(PopupDevilEventStage, m_LoseHealthTxt, m_Boon, m_SkipBtn, m_LoseHpLocalize)

  PopupDevilEventDataSource data;
};

/// The slot reel on a valkyrie's card. Reels lie in a higher layer.
class IBlessingReel {
 public:
  virtual ~IBlessingReel() = default;

  /// Runs over all blessings for so many phases, and lands on the one of that id.
  virtual void Spin(int blessingId, int phases, std::function<void()> onEnd) = 0;
};

/// The card of a blessing. It can be taken a moment after its reel has stopped; the rarer, the longer that spins.
class UIValkyrieBoon : public BaseButtonExtendAction, public IPressDelay {
 public:
  void SetData(ValkyrieBoonConfig boon, PassiveRarityConfig config);
  void OnClicked() override;
  double SecondsUntilReady() const override;

  PickValkyrieBoonDelegate pickDelegate;

 private:
  Task<> End();

  Ref<Label> _titleTxt;
  Ref<Label> _descriptionTxt;
  Ref<Image> _iconImg;  // shows the blessing on a card without a reel
  float clickDelay = 1;
  FIELDS(UIValkyrieBoon, _titleTxt, _descriptionTxt, _iconImg, clickDelay)

  ValkyrieBoonConfig _boon;
  PassiveRarityConfig _config;
  bool isClickable = false;
  double clickableAt = 0;  // once the reel has stopped
};

/// The valkyrie's blessings, all of one rarity. Its argument is a `PopupValkyrieDataSource`.
class PopupValkyrieBoon : public EventStagePopup {
 public:
  Task<> Initialize(Args args) override;

 private:
  void RefreshUI();
  void OnClickPick(const ValkyrieBoonConfig& boon, ItemRarity rarity);

  std::vector<Ref<UIValkyrieBoon>> _boonUI;
  Ref<UIBoonCollected> _boonCollected;
  FIELDS(PopupValkyrieBoon, _boonUI, _boonCollected)

  PopupValkyrieDataSource data;
};
