#pragma once

class RecordSlotBase;

/// While one of these lives, a record that is saved again and again is written only once, when the last of them ends.
/// A checkpoint in between writes what waits. Not for a coroutine that awaits something meanwhile.
class SavesTogether {
 public:
  SavesTogether();
  SavesTogether(const SavesTogether&) = delete;
  ~SavesTogether();

  /// False if there is nothing to wait for.
  static bool PutOff(const RecordSlotBase& slot);
  static void WriteNow();
};
