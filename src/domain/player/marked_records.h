#pragma once

#include <optional>
#include <vector>

#include "platform/core/global.h"
#include "platform/core/object.h"

class RecordSlotBase;

/// The records that have been saved since they were last written. Each is written once, at the end of the frame or at a
/// checkpoint before that.
class MarkedRecords : public Object {
 public:
  static MarkedRecords& Instance() { return Global<MarkedRecords>(); }
  MarkedRecords();

  /// False while they are being written. Then the slot writes at once.
  bool Add(const RecordSlotBase& slot);
  void WriteAll();
  /// For a record that is about to go.
  void WriteIfMarked(const RecordSlotBase& slot);
  void Drop(const RecordSlotBase& slot);

  /// When the first of those was saved that have not reached the disk since.
  std::optional<double> unstoredSince;

 private:
  void Write(const RecordSlotBase& slot);

  std::vector<const RecordSlotBase*> slots;
  bool isWriting = false;
};
