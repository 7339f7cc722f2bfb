/*
 * Counts the living holders, queues each slot given to `PutOff` once, and saves the queue when the
 * count falls back to zero or `WriteNow` is called.
 */
#include "domain/player/saves_together.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "domain/player/record_slot.h"
#include "platform/core/global.h"
#include "platform/core/log.h"

namespace {

struct WaitingSaves {
  int holders = 0;
  std::vector<const RecordSlotBase*> slots;
};

}  // namespace

SavesTogether::SavesTogether() { ++Global<WaitingSaves>().holders; }

SavesTogether::~SavesTogether() {
  if (--Global<WaitingSaves>().holders == 0) WriteNow();
}

bool SavesTogether::PutOff(const RecordSlotBase& slot) {
  WaitingSaves& waiting = Global<WaitingSaves>();
  if (waiting.holders == 0) return false;
  if (std::ranges::count(waiting.slots, &slot) == 0) waiting.slots.push_back(&slot);
  return true;
}

void SavesTogether::WriteNow() {
  WaitingSaves& waiting = Global<WaitingSaves>();
  // At zero, `PutOff` refuses, so nothing joins the queue during these writes. The count is put
  // back afterwards for holders that are still alive.
  const int holders = std::exchange(waiting.holders, 0);
  for (const RecordSlotBase* slot : std::exchange(waiting.slots, {})) {
    Guarded("saving a record", [&] { slot->Save(); });
  }
  waiting.holders = holders;
}
