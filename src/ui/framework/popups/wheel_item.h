#pragma once

#include <cstdint>

#include "platform/core/task.h"
#include "platform/draw/sprite.h"

/// One prize of a wheel.
class IWheelItem {
 public:
  virtual ~IWheelItem() = default;

  virtual Task<Sprite> GetIcon() = 0;
  /// Gives the prize to the player.
  virtual void Claim() = 0;

  virtual int64_t Quantity() const { return quantity; }
  virtual void SetQuantity(int64_t value) { quantity = value; }

  int Id = 0;

 protected:
  int64_t quantity = 0;
};

/// A place on a wheel that has no picture and gives nothing.
class BuffWheelItem : public IWheelItem {
 public:
  BuffWheelItem() { quantity = 1; }

  Task<Sprite> GetIcon() override { return Completed(Sprite()); }
  void Claim() override {}
};
