/*
 * Keeps the entities in two forms: the Data map serves lookups by key, while the parallel lists
 * m_dataKeys and m_dataVals are the stored fields. OnBeforeSerialize copies the map into the lists
 * and OnAfterDeserialize rebuilds the map from them. AfterLoad first fills empty lists from the
 * entity folder, then builds the map. Static groups are a separate list, searched by the type they
 * are about.
 */
#include "foundation/datalab/labs_database.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <stdexcept>

#include "foundation/datalab/entity_files.h"
#include "platform/assets/assets.h"

REGISTER_TYPE(LabsDatabase)

namespace {

// Compares the type_info objects by value, not by address. An empty slot, a group without a source
// type or a null type never matches.
bool IsAbout(const LabsDatabase::StaticGroup& group, const std::type_info* type) {
  return group && type && group->SourceType() && *group->SourceType() == *type;
}

}  // namespace

std::shared_ptr<DataEntity> LabsDatabase::Get(int key) const {
  const auto entry = Data.find(key);
  return entry == Data.end() ? nullptr : entry->second;
}

std::shared_ptr<DataEntity> LabsDatabase::Get(std::string_view title) const {
  const auto hasTitle = [title](const auto& entry) { return entry.second && entry.second->title == title; };
  // Counts before finding, so that a missing title and an ambiguous one both throw, with the count
  // in the message.
  if (const auto count = std::ranges::count_if(Data, hasTitle); count != 1) {
    throw std::logic_error(fmt::format("{} entities have the title \"{}\"", count, title));
  }
  return std::ranges::find_if(Data, hasTitle)->second;
}

void LabsDatabase::Add(std::shared_ptr<DataEntity> data, bool generateNewId) {
  if (!data) return;
  const int key = generateNewId ? GenerateUniqueId() : data->DbKey();
  // The entity takes the key only if it was inserted; a rejected one keeps the key it had.
  if (Data.try_emplace(key, data).second) data->SetDbKey(key);
}

void LabsDatabase::ClearData() {
  Data.clear();
  m_dataKeys.clear();
  m_dataVals.clear();
}

// With keys 0 to 2 taken and the counter at 0, this returns 3 and leaves the counter at 4. A key
// removed later is therefore not handed out again unless the counter is set back.
int LabsDatabase::GenerateUniqueId() {
  while (Data.contains(m_uniqueIdIterator)) ++m_uniqueIdIterator;
  return m_uniqueIdIterator++;
}

LabsDatabase::StaticGroup LabsDatabase::FindStaticGroup(const std::type_info* type) const {
  const auto group = std::ranges::find_if(m_staticGroups, [type](const auto& each) { return IsAbout(each, type); });
  return group == m_staticGroups.end() ? nullptr : *group;
}

LabsDatabase::StaticGroup LabsDatabase::GetStaticGroup(const std::type_info& type) const {
  const auto count = std::ranges::count_if(m_staticGroups, [&](const auto& each) { return IsAbout(each, &type); });
  if (count != 1)
    throw std::logic_error(fmt::format("{} static groups are about {}", count, TypeRegistry::NameOf(type)));
  return FindStaticGroup(&type);
}

std::vector<LabsDatabase::StaticGroup> LabsDatabase::GetAllStaticGroups() const {
  std::vector<StaticGroup> groups = m_staticGroups;
  // Drops empty slots from the copy only; the stored list keeps them.
  std::erase(groups, nullptr);
  return groups;
}

// The group must not be null. One without a source type replaces nothing and is simply appended.
void LabsDatabase::SetStaticGroup(StaticGroup identifier) {
  if (const StaticGroup replaced = FindStaticGroup(identifier->SourceType())) {
    m_staticGroups.erase(std::ranges::find(m_staticGroups, replaced));
  }
  m_staticGroups.push_back(std::move(identifier));
}

void LabsDatabase::OnBeforeSerialize() {
  m_dataKeys.clear();
  m_dataVals.clear();
  for (const auto& [key, entity] : Data) {
    m_dataKeys.push_back(key);
    m_dataVals.push_back(entity);
  }
}

void LabsDatabase::OnAfterDeserialize() {
  Data.clear();
  // The lists are matched by position. A value list shorter than the key list makes at() throw,
  // while surplus values are ignored.
  for (size_t index = 0; index < m_dataKeys.size(); ++index) {
    if (!Data.try_emplace(m_dataKeys[index], m_dataVals.at(index)).second) {
      throw JsonError(fmt::format("the key {} is listed twice", m_dataKeys[index]));
    }
  }
}

void LabsDatabase::AfterLoad() {
  // Stored keys take precedence: the folder is read only when the database lists none.
  if (m_dataKeys.empty() && !entityFolder.empty()) {
    // Stored in key order, so that renaming a file cannot change what a seeded draw picks.
    std::map<int, std::pair<std::shared_ptr<DataEntity>, std::string>> byKey;
    for (const std::string& file : Assets::KeysIn(entityFolder)) {
      for (const auto& entity : ReadEntityFile(file, UnknownEntityTypes::Skip)) {
        // The file is kept beside the entity so that a clash can name both files.
        const auto [first, added] = byKey.try_emplace(entity->DbKey(), entity, file);
        if (added) continue;
        throw JsonError(fmt::format("{} and {} both use the key {}", Assets::FileOf(first->second.second),
                                    Assets::FileOf(file), entity->DbKey()));
      }
    }
    for (const auto& [key, found] : byKey) {
      m_dataKeys.push_back(key);
      m_dataVals.push_back(found.first);
    }
  }
  // Needed for both sources, since neither the stored lists nor the folder scan fills Data.
  OnAfterDeserialize();
}
