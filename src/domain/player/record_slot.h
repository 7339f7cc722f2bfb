#pragma once

#include <concepts>
#include <functional>
#include <memory>
#include <string_view>
#include <type_traits>
#include <vector>

#include "platform/core/bus.h"
#include "platform/data/json.h"
#include "platform/data/type_registry.h"
#include "platform/storage/save_files.h"

class RecordSlotBase;

/// Owner of the slots whose records are kept in one file.
class RecordStore {
 public:
  /// The file that the records are read from and saved to.
  SaveSettings EncryptionSettings;

 protected:
  friend class RecordSlotBase;
  std::vector<RecordSlotBase*> slots;
};

enum class RecordUse {
  Always,
  SavedByItself,  ///< Left out when all records are saved.
  OnRequest,      ///< Also loaded only by whoever asks for it.
};

/// The operations of a RecordSlot that need not know the record's type.
class RecordSlotBase {
 public:
  RecordSlotBase(const RecordSlotBase&) = delete;

  const RecordUse use;

  /// Whether a record is loaded.
  explicit operator bool() const { return record != nullptr; }
  /// The record's key in the save file.
  std::string_view DataKey() const { return key; }

  /// Reads the record from disk. One that is missing or unreadable starts from its defaults.
  void Init();
  /// Reads the record as `Init` does, from the file's content as it was read just before.
  void InitFrom(const Json& content);
  /// Throws JsonError unless the value reads as this kind of record.
  void CheckReadable(const Json& value) const;
  /// Starts the record afresh, and saves it to the default file.
  void CreateNew();
  /// Writes the record, if one is loaded, to the file's copy in memory. That reaches the disk at the next checkpoint.
  void Save() const;
  /// Deletes the entry from the default file's copy in memory. The loaded record stays.
  void Remove() const;
  void Unload() { Replace(nullptr); }

  /// The record as JSON, and one from such JSON in its place, which is saved.
  Json Copy() const;
  void Restore(const Json& copy);

 protected:
  /// The record's file registers its type, so that the store need not know the record.
  RecordSlotBase(RecordStore& store, std::string_view dataKey, RecordUse use, const char* mangledName);
  void* Require() const;
  void Replace(std::shared_ptr<void> replacement);

  std::shared_ptr<void> record;

 private:
  std::string_view key;
  const SaveSettings& settings;
  const TypeInfo* type;
  void SaveTo(const SaveSettings& target) const;

  /// Features keep references into a record, and a reload does not tell them. Theirs go stale, but never dangle.
  std::vector<std::shared_ptr<void>> replaced;
};

/// A function that looks at a record, perhaps changes it, and tells whether to save it.
template <class Function, class Record>
concept RecordDecider = requires(Function& decide, Record& record) {
  { decide(record) } -> std::same_as<bool>;
};

/// The place of one record in PlayerData. `->` reaches the record, and throws when none is loaded; `.` reaches the
/// ways to save it.
template <class Record>
class RecordSlot : public RecordSlotBase {
 public:
  /// May be empty.
  using Change = std::function<void(Record&)>;

  /// `dataKey` must outlive the slot.
  RecordSlot(RecordStore& store, std::string_view dataKey, RecordUse use = RecordUse::Always)
      : RecordSlotBase(store, dataKey, use, detail::MangledName<Record>()) {}

  Record& operator*() const { return *operator->(); }
  Record* operator->() const { return static_cast<Record*>(Require()); }
  /// Null when none is loaded.
  Record* Get() const { return static_cast<Record*>(record.get()); }
  /// Does not save.
  void Set(std::shared_ptr<Record> newValue) { Replace(std::move(newValue)); }

  /// Changes the record and saves it. A message is published after the save.
  void Update(const Change& change) {
    Apply(change);
    Save();
  }
  template <class Message>
    requires(!RecordDecider<Message, Record>)
  void Update(const Change& change, const Message& message) {
    Update(change);
    Bus::Publish(message);
  }

  /// Saves only if `decide` gives true, and returns what it gave. A message is published before the save.
  template <RecordDecider<Record> Decide>
  bool Update(Decide decide) {
    if (!decide(**this)) return false;
    Save();
    return true;
  }
  template <RecordDecider<Record> Decide, class Message>
    requires(!RecordDecider<Message, Record>)
  bool Update(Decide decide, const Message& message) {
    if (!decide(**this)) return false;
    Bus::Publish(message);
    Save();
    return true;
  }

  /// Changes the record, then goes on as above.
  template <RecordDecider<Record> Decide, class... Message>
  bool Update(const Change& change, Decide decide, const Message&... message) {
    Apply(change);
    return Update(std::move(decide), message...);
  }

  /// Puts another record in its place and saves that. A message is published after the save.
  template <class... Message>
  void Overwrite(std::shared_ptr<Record> newValue, const Message&... message) {
    Set(std::move(newValue));
    Save();
    (Bus::Publish(message), ...);
  }

 private:
  void Apply(const Change& change) {
    if (change) change(**this);
  }
};
