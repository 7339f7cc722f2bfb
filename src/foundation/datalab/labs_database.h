#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "foundation/datalab/data_entity.h"
#include "foundation/datalab/data_group.h"
#include "platform/data/ordered_map.h"

/// Every data entity of the game, by key. The game only reads it, through `DataLab`; the rest serves authoring tools.
class LabsDatabase {
 public:
  static constexpr const char* DataLabsDatabaseName = "DataLabsDatabase";
  using StaticGroup = std::shared_ptr<DataLabsStaticDataGroup>;

  /// Null when there is none.
  std::shared_ptr<DataEntity> Get(int key) const;
  /// Throws unless exactly one entity has the title.
  std::shared_ptr<DataEntity> Get(std::string_view title) const;
  /// In stored order, as of the last load or `OnBeforeSerialize`.
  template <class T>
  std::vector<std::shared_ptr<T>> GetAll() const {
    std::vector<std::shared_ptr<T>> all;
    for (const auto& entity : m_dataVals) {
      if (auto match = std::dynamic_pointer_cast<T>(entity)) all.push_back(std::move(match));
    }
    return all;
  }
  int GetEntityCount() const { return static_cast<int>(Data.size()); }

  /// Does nothing when the key is taken.
  void Add(std::shared_ptr<DataEntity> data, bool generateNewId);
  void Remove(const DataEntity& data) { Remove(data.DbKey()); }
  void Remove(int id) { Data.erase(id); }
  void ClearData();
  int GenerateUniqueId();
  void SetIdStartingValue(int id) { m_uniqueIdIterator = id; }

  /// The first group of exactly this type, or null.
  template <class T>
  StaticGroup GetStaticGroup() const {
    return FindStaticGroup(&typeid(T));
  }
  /// Throws unless exactly one group is of this type.
  StaticGroup GetStaticGroup(const std::type_info& type) const;
  std::vector<StaticGroup> GetAllStaticGroups() const;
  /// Appends the group, in place of the one of its type.
  void SetStaticGroup(StaticGroup identifier);
  void ClearStaticGroups() { m_staticGroups.clear(); }

  /// Copy the index into the stored lists, and back.
  void OnBeforeSerialize();
  void OnAfterDeserialize();

  OrderedMap<int, std::shared_ptr<DataEntity>> Data;
  /// Where a database that lists no entities finds them, so that adding one means adding a file and no more.
  std::string entityFolder;

 private:
  void AfterLoad();
  StaticGroup FindStaticGroup(const std::type_info* type) const;

  std::vector<int> m_dataKeys;
  std::vector<std::shared_ptr<DataEntity>> m_dataVals;
  std::vector<StaticGroup> m_staticGroups;
  int m_uniqueIdIterator = 0;
  FIELDS(LabsDatabase, m_dataKeys, m_dataVals, m_staticGroups, m_uniqueIdIterator, entityFolder)
};
