/*
 * Keeps the current tags of each object and lets the manager find tagged objects around a point,
 * first by indexed position and then by the tag filters.
 */
#include "ai/world/ai_tags.h"

REGISTER_COMPONENT(AITags)
REGISTER_COMPONENT(AITagsManager)

void AITags::AddItem(const std::string& tag) {
  if (tag.empty()) throw std::invalid_argument("The tag cannot be null or empty");
  actualTagsList.push_back(tag);
  OnTagAdded(tag);
}

void AITags::RemoveItem(const std::string& tag) {
  // Takes out one copy, so a tag held twice is still there after the event.
  if (ListExtensions::RemoveFirst(actualTagsList, tag)) OnTagRemoved(tag);
}

void AITags::OnEnable() {
  actualTagsList.insert(actualTagsList.end(), tagsList.begin(), tagsList.end());
  if (const Ref<AITagsManager> manager = AITagsManager::Instance()) manager->Add(*this);
}

void AITags::OnDisable() {
  // The index holds bare pointers, so the object has to leave it before it is destroyed.
  if (const Ref<AITagsManager> manager = AITagsManager::Instance()) manager->Remove(*this);
}

RadiusIndex<AITags>& AITagsManager::Index() {
  // Size and centre are read on first use only; later changes don't move the index.
  if (!tags) tags.emplace(worldSize, worldCenterObject ? worldCenterObject->Position() : Vec3(0));
  return *tags;
}

AITagsManager::Holders AITagsManager::GetTagsAroundPoint(Vec3 point, float radius, const TagFilter& includedTags,
                                                         const TagFilter& excludedTags) {
  return ListExtensions::FindAllList(Index().Around(point, radius), [&](const Ref<AITags>& holder) {
    return holder->SupportsFilter(includedTags, excludedTags);
  });
}
