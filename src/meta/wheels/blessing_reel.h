#pragma once

#include "ui/battle/boons/event_popups.h"
#include "ui/framework/popups/lucky_wheel_items.h"

class JackpotSlotController;

/// One of the valkyrie's blessings on a reel.
class ValkyrieLuckyWheelItem : public ILuckyWheelItem {
 public:
  explicit ValkyrieLuckyWheelItem(int id) : Id(id) {}

  EWheel Wheel() const override { return EWheel::Valkyrie; }
  float Rate() const override { return 1; }
  Task<Sprite> GetIcon() const override;
  Task<Sprite> GetFrameBackground() const override;
  bool Equals(const ILuckyWheelItem&) const override { return false; }
  std::string ToString() const override { return "blessing " + std::to_string(Id); }

  int Id;
};

/// The reel on a valkyrie's card, which runs over all blessings before it shows the card's own.
class BlessingReel : public Component, public IBlessingReel {
 public:
  void Spin(int blessingId, int phases, std::function<void()> onEnd) override;

 private:
  Ref<JackpotSlotController> reel;
  FIELDS(BlessingReel, reel)
};
