#pragma once

#include "combat/boons/boon_roll.h"
#include "ui/battle/time_freezing.h"
#include "ui/framework/windows/base_popup.h"

class Image;
class Label;
class UIBoonCollected;
class UISelectBoon;

/// Cards of boons over the frozen game, with those that the hero holds close at hand.
class BoonOfferPopup : public TimeFreezing<BasePopup> {
 protected:
  void ShowOffer(const BoonList& offer, std::function<void()> onPicked);

 private:
  Ref<UISelectBoon> SelectBoon;
  Ref<UIBoonCollected> BoonCollected;
  FIELDS(BoonOfferPopup, SelectBoon, BoonCollected)
};

/// The choice that comes with a new level. Its argument is a `PopupBoonData`.
class PopupBoon : public BoonOfferPopup {
 public:
  static constexpr int REROLL_GEM = 150;

  Task<> Initialize(Args args) override;
  /// Asks for the price first, unless there is none.
  void RerollBoons();
  void RefreshReRoll();
  bool CanFreeReroll() const;

  void OnStart() override;

 protected:
  PopupBoonData popupData;

 private:
  Task<> RevealReroll();
  void ShowRerollButtons(bool paid, bool free);
  Task<> OnBoonSelected(BoonSelected message, CancelToken token);
  void OnCloseSelectBoon();

  Ref<Label> title;
  LocalizedString titleOfOne;       // for an offer that leaves no choice
  Ref<SceneObject> buttonInactive;  // holds the buttons' place while the cards come in
  Ref<Button> rerollButton;
  Ref<Button> rerollFreeButton;
  Ref<Label> rerollText;
  Ref<Label> quantityText;
  float timeAnimate = 0;
  LocalizedString rerollString;
  LocalizedString rerollPopupContent;  // {0} is the price
  FIELDS(PopupBoon, title, titleOfOne, buttonInactive, rerollButton, rerollFreeButton, rerollText, quantityText,
         timeAnimate, rerollString, rerollPopupContent)
};

/// The choice that comes with a new level, for an offer with a duo boon, whose two elements light it from either side.
class PopupBoonDuo : public PopupBoon {
 public:
  Task<> Initialize(Args args) override;

 private:
  std::vector<Ref<Image>> uiBoonElementals;
  FIELDS(PopupBoonDuo, uiBoonElementals)
};
