#pragma once

#include "ui/battle/boons/popup_boon.h"

/// A boon that a room gives. Its draw is seeded by the room, so that a resumed run repeats it.
class GiftBoonPopup : public BoonOfferPopup {
 protected:
  /// By weight, and fewer when the candidates run out. It reseeds the shared generator.
  BoonList RandomBoons(BoonList candidates, int count);
  void ShowGift(const BoonList& offer);

  int64_t currentSeed = 0;
};

/// The angel's choice between a boon and healing.
class PopupAngleRoom : public GiftBoonPopup {
 public:
  Task<> Initialize(Args args) override;
};

/// A boon without an element, for watching an ad. Its optional argument runs when the player has received it.
class PopupLuckyBoon : public GiftBoonPopup {
 public:
  Task<> Initialize(Args args) override;
  void DidPushEnter(Args args) override;

  void OnStart() override;

 private:
  void ShowGranted(bool granted);
  void HandleOnClickButtonAds();
  void ShowAdsComplete();
  void HandleOnClickButtonRecieve();

  Ref<Button> buttonAds;
  Ref<Button> buttonRecieve;
  Ref<SceneObject> goRandom;  // until it is granted
  FIELDS(PopupLuckyBoon, buttonAds, buttonRecieve, goRandom)

  std::function<void()> _onClose;
  BoonList boons;
};
