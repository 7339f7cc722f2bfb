/*
 * Gathers the slots saved during a frame and writes each one once, at the frame's end or earlier
 * when a single record is about to be replaced.
 */
#include "domain/player/marked_records.h"

#include <algorithm>
#include <utility>

#include "domain/messages/menu_messages.h"
#include "domain/player/record_slot.h"
#include "platform/core/bus.h"
#include "platform/core/clock.h"
#include "platform/core/frame_loop.h"
#include "platform/core/log.h"

MarkedRecords::MarkedRecords() { FrameLoop::On(Phase::EndOfFrame).Subscribe(this, &MarkedRecords::WriteAll); }

bool MarkedRecords::Add(const RecordSlotBase& slot) {
  // `Write` calls `slot.Save`, which comes back here. The refusal makes that call write the record
  // itself instead of marking the slot again.
  if (isWriting) return false;
  if (!unstoredSince) unstoredSince = Clock::RealTime();
  if (std::ranges::count(slots, &slot) == 0) slots.push_back(&slot);
  return true;
}

void MarkedRecords::WriteAll() {
  if (slots.empty()) return;
  for (const RecordSlotBase* slot : std::exchange(slots, {})) Write(*slot);
  Bus::Publish(RefreshNoti{});
}

void MarkedRecords::WriteIfMarked(const RecordSlotBase& slot) {
  if (std::erase(slots, &slot) > 0) Write(slot);
}

void MarkedRecords::Drop(const RecordSlotBase& slot) { std::erase(slots, &slot); }

void MarkedRecords::Write(const RecordSlotBase& slot) {
  isWriting = true;
  Guarded("saving a record", [&] { slot.Save(); });
  isWriting = false;
}
