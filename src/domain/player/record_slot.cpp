/*
 * Moves one record between its object, its JSON form and the save file without knowing its type.
 * The constructor looks up the registered type, whose functions then create, read and write the
 * record. `Save` normally just marks the slot; `MarkedRecords` calls it again while writing, and
 * only then is the record turned into JSON.
 */
#include "domain/player/record_slot.h"

#include <stdexcept>

#include "domain/player/marked_records.h"
#include "platform/data/value_types.h"

RecordSlotBase::RecordSlotBase(RecordStore& store, std::string_view dataKey, RecordUse use, const char* mangledName)
    : use(use), key(dataKey), settings(store.EncryptionSettings) {
  const std::string name = detail::Demangle(mangledName);
  type = TypeRegistry::Find(name);
  if (!type) throw std::logic_error(fmt::format("The record {} is not registered", name));
  store.slots.push_back(this);
}

void RecordSlotBase::Init() { InitFrom(SaveFiles::LoadContent(settings)); }

void RecordSlotBase::InitFrom(const Json& content) {
  const std::shared_ptr<void> stored = type->createShared();
  const auto read = [&](const Json& value) {
    JsonReader reader(JsonStyle::Stored);
    type->value->read(value, stored.get(), reader);
  };
  // A record that failed half-way is not to be trusted.
  Replace(SaveFiles::ReadEntry(content, key, read, settings) ? stored : type->createShared());
}

void RecordSlotBase::CheckReadable(const Json& value) const {
  if (!value.IsObject()) value.Expected("a record");
  JsonReader reader(JsonStyle::Stored);
  type->value->read(value, type->createShared().get(), reader);
}

Json RecordSlotBase::Copy() const {
  JsonWriter writer(JsonStyle::Stored);
  return type->value->write(Require(), writer);
}

void RecordSlotBase::Restore(const Json& copy) {
  const std::shared_ptr<void> restored = type->createShared();
  JsonReader reader(JsonStyle::Stored);
  // Reads into a separate object, so a copy that throws leaves the loaded record in place.
  type->value->read(copy, restored.get(), reader);
  Replace(restored);
  Save();
}

void RecordSlotBase::CreateNew() {
  Replace(type->createShared());
  // Written at once, past the marked list, and to the default file even if the slot's store uses
  // another.
  SaveTo(SaveFiles::DefaultSettings());
}

void RecordSlotBase::Save() const {
  if (record && !MarkedRecords::Instance().Add(*this)) SaveTo(settings);
}

void RecordSlotBase::Remove() const {
  // A slot still marked would be written at the end of the frame and bring the entry back.
  MarkedRecords::Instance().Drop(*this);
  SaveFiles::DeleteKey(key, SaveFiles::DefaultSettings().At(SaveLocation::Cache));
}

void* RecordSlotBase::Require() const {
  if (!record) throw std::logic_error(fmt::format("The record {} is not loaded", key));
  return record.get();
}

void RecordSlotBase::Replace(std::shared_ptr<void> replacement) {
  if (record) {
    // Has to run while `record` is still the old one, as the write takes its content from there.
    MarkedRecords::Instance().WriteIfMarked(*this);
    replaced.push_back(record);
  }
  record = std::move(replacement);
}

void RecordSlotBase::SaveTo(const SaveSettings& target) const {
  SaveFiles::SaveEntry(key, TypeRegistry::NameOf(*type->type), Copy(), target.At(SaveLocation::Cache));
}
