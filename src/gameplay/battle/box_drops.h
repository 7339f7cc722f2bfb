#pragma once

#include "config/campaign/room_records.h"
#include "config/core/base_item.h"
#include "config/summons/run_drops.h"
#include "platform/core/ref.h"

class Hero;
struct GachaWorldConfig;

/// The boxes that a run's enemies may drop: in which rooms, which of them, and what is inside.
class BoxDrops {
 public:
  virtual ~BoxDrops() = default;

  void Init(const GachaWorldConfig& world, const RoomSlots& rooms);
  int WrapperId() const { return _gachaConfig.id; }
  /// Opens the box that this room still has, or with `isForced` any. Null when there is none, or nothing in it.
  ItemPtr Open(int roomId, const Ref<Hero>& hero, bool isForced);
  /// The run's end pays these. What a fallen hero left lying in the room is not among them, and a run that is abandoned
  /// never comes to this.
  virtual void OnPaid(const ItemList& rewards) {}

  std::vector<int> roomsDropItem;  // the rooms that will still drop a box

 protected:
  /// Whether equipment and hero shards may come.
  virtual bool CanDropSpecial() const { return true; }
  virtual ItemPtr DrawFrom(const GachaBoxConfig& box, const Ref<Hero>& hero);
  static ItemPtr Draw(const GachaTypeConfig& drop);

 private:
  GachaConfig _gachaConfig;
  std::vector<int> _numberGachaWraperOpen;
};
