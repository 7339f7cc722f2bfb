#pragma once

#include "map/events/event_stage.h"
#include "ui/framework/popups/lucky_wheel_items.h"

/// The figure with a wheel of fortune. The winner is drawn before the wheel turns, every entry as likely as the next.
class BountyHuntGameEventStage : public BaseEventStage {
 public:
  Task<> Attach(Ref<IAgent> agent) override;
  /// While its wheel is up it stays, even past a survival room's time limit, because it still owes the prize.
  Task<> Dettach() override { return isWheelUp ? Task<>() : BaseEventStage::Dettach(); }

 protected:
  /// The position of the run's world among the table's wheels.
  int WheelIndex() const;
  /// Throws for a world without a wheel, or a row that cannot be read.
  virtual void AddDatas() = 0;
  virtual void Grant(const ILuckyWheelItem& prize) = 0;
  void Add(LuckyWheelItemPtr entry) { Datas.push_back(std::move(entry)); }

 private:
  void OnAcceptConstract();

  std::vector<LuckyWheelItemPtr> Datas;
  LuckyWheelItemPtr _target;
  bool isWheelUp = false;
};

/// Its prizes join the run's rewards.
class ResourceBountyHuntGameEventStage : public BountyHuntGameEventStage {
  void AddDatas() override;
  void Grant(const ILuckyWheelItem& prize) override;
};

/// Its prizes help in this run.
class BuffBountyHuntGameEventStage : public BountyHuntGameEventStage {
  void AddDatas() override;
  void Grant(const ILuckyWheelItem& prize) override;
  void GrantRandomBoon();
};
