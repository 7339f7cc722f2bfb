/*
 * Edits a group's entities and ties the group to a type through its registered name, which is
 * looked up at each request.
 */
#include "foundation/datalab/data_group.h"

#include <algorithm>

#include "platform/core/log.h"

REGISTER_TYPE(DataLabsCustomDataGroup)

void IDataGroup::RemoveEntity(int key) {
  // Null entries are passed over here and stay until `Sanitize`.
  std::erase_if(Content, [key](const auto& entity) { return entity && entity->DbKey() == key; });
}

const std::type_info* IDataGroup::SourceType() const {
  const TypeInfo* info = TypeRegistry::Find(m_typeName);
  return info ? info->type : nullptr;
}

void IDataGroup::SetSourceType(const std::type_info& type) { m_typeName = TypeRegistry::NameOf(type); }

void IDataGroup::Sanitize() { std::erase(Content, nullptr); }

void DataLabsStaticDataGroup::SetTitle(std::string text) {
  Log::Info("Tried to set a static group Title to {}. But, we can't set the Title on static groups.", text);
}

void DataLabsCustomDataGroup::AddEntity(std::shared_ptr<DataEntity> entity) {
  // Compares pointers, so a clone with the same key counts as another member.
  if (std::ranges::count(Content, entity) > 0) return;
  Content.push_back(std::move(entity));
  EditorHandleDirty();
}

void DataLabsCustomDataGroup::RemoveEntity(int key) {
  IDataGroup::RemoveEntity(key);
  // Reports a change even when no member had the key, whereas adding a duplicate reports none.
  EditorHandleDirty();
}
