#pragma once

#include <functional>

#include "config/core/base_item.h"
#include "config/stage_events/bounty_wheels.h"
#include "platform/core/task.h"
#include "platform/draw/sprite.h"

/// One entry of a reel.
class ILuckyWheelItem {
 public:
  virtual ~ILuckyWheelItem() = default;
  virtual EWheel Wheel() const = 0;
  virtual float Rate() const = 0;
  virtual int64_t Quantity() const { return 1; }
  virtual Task<Sprite> GetIcon() const = 0;
  virtual Task<Sprite> GetFrameBackground() const = 0;
  /// For whoever has won it, such as "Coins x1500".
  virtual std::string Announcement() const { return {}; }
  /// Whoever opened the wheel gives the prize, so this does nothing.
  virtual void Claim() {}
  virtual bool Equals(const ILuckyWheelItem& other) const = 0;
  virtual std::string ToString() const = 0;
};

using LuckyWheelItemPtr = std::shared_ptr<ILuckyWheelItem>;

/// An item to be won.
class RuntimeResourceLuckyWheelItem : public ILuckyWheelItem {
 public:
  RuntimeResourceLuckyWheelItem(ItemPtr item, float rate) : Data(std::move(item)), rate(rate) {}

  EWheel Wheel() const override { return EWheel::Resource; }
  float Rate() const override { return rate; }
  int64_t Quantity() const override;
  Task<Sprite> GetIcon() const override;
  Task<Sprite> GetFrameBackground() const override;
  std::string Announcement() const override;
  bool Equals(const ILuckyWheelItem& other) const override;
  std::string ToString() const override { return Data->ToString(); }

  ItemPtr Data;
  float rate;
};

/// Healing, experience or a boon to be won.
class RuntimeBuffBountyHuntLuckyWheelItem : public ILuckyWheelItem {
 public:
  explicit RuntimeBuffBountyHuntLuckyWheelItem(const BuffBountyHuntLuckyWheelItem& row);

  EWheel Wheel() const override { return EWheel::Buff; }
  float Rate() const override { return rate; }
  Task<Sprite> GetIcon() const override;
  Task<Sprite> GetFrameBackground() const override;
  bool Equals(const ILuckyWheelItem& other) const override;
  std::string ToString() const override { return IconPath + ";" + param; }
  std::string Announcement() const override { return GetDescription(); }
  /// For its tooltip.
  std::string GetDescription() const;

  BuffBountyHuntType type;
  std::string IconPath;
  float rate;
  std::string param;
  ItemRarity rarity = ItemRarity::Epic;
  std::string title;
  std::string desc;
  std::string Description;  // the amount, as its cell shows it
};

/// The argument of "PopupLuckyWheel".
struct PopupLuckyWheelData {
  std::vector<LuckyWheelItemPtr> Datas;  // the winner is the last
  int TargetItem = 0;
  std::function<void()> OnClosed;
  std::function<void(const LuckyWheelItemPtr&)> OnRewarded;
};
