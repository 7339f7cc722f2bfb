#pragma once

#include <memory>
#include <string>
#include <typeinfo>
#include <vector>

#include "foundation/datalab/data_entity.h"

/// A list of entities under which an authoring tool files them.
class IDataGroup {
 public:
  virtual ~IDataGroup() = default;

  virtual std::string Title() const = 0;
  virtual void SetTitle(std::string text) = 0;
  virtual void AddEntity(std::shared_ptr<DataEntity> entity) = 0;
  virtual void RemoveEntity(int key);

  /// The registered entity type that the group is about; null when its name is no longer known.
  const std::type_info* SourceType() const;
  void SetSourceType(const std::type_info& type);
  /// Drops the empty entries.
  void Sanitize();

  std::vector<std::shared_ptr<DataEntity>> Content;

 protected:
  std::string m_typeName = "DataEntity";
};

/// The group that stands for one entity type, and is named after it.
class DataLabsStaticDataGroup : public IDataGroup {
 public:
  explicit DataLabsStaticDataGroup(const std::type_info& type = typeid(DataEntity)) { SetSourceType(type); }

  std::string Title() const override { return m_typeName; }
  void SetTitle(std::string text) override;
  void AddEntity(std::shared_ptr<DataEntity> entity) override { Content.push_back(std::move(entity)); }

  FIELDS(DataLabsStaticDataGroup, m_typeName, Named("m_data", Content))
};

/// A hand-made group, which is an entity itself and holds each member once.
class DataLabsCustomDataGroup : public DataEntity, public IDataGroup {
 public:
  std::string Title() const override { return DataEntity::Title(); }
  void SetTitle(std::string text) override { DataEntity::SetTitle(std::move(text)); }
  void AddEntity(std::shared_ptr<DataEntity> entity) override;
  void RemoveEntity(int key) override;

  /// Lets an authoring tool learn that the group has changed.
  virtual void EditorHandleDirty() {}

  FIELDS(DataLabsCustomDataGroup, m_typeName, Named("m_data", Content))
};
