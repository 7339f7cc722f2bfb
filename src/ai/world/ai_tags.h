#pragma once

#include "ai/world/radius_index.h"
#include "foundation/helpers/singleton.h"
#include "platform/core/event.h"

/// Labels by which agents find this object while it is enabled. It may hold one several times.
class AITags : public Findable {
 public:
  bool HasTag(const std::string& tag) const { return HasAnyOfTheTags({tag}); }
  bool HasAnyOfTheTags(const std::vector<std::string>& tags) const { return HasAny(actualTagsList, tags); }
  bool SupportsFilter(const TagFilter& includeTags, const TagFilter& excludeTags) const {
    return Passes(actualTagsList, includeTags, excludeTags);
  }
  /// Throws for an empty tag.
  void AddItem(const std::string& tag);
  void RemoveItem(const std::string& tag);

  void OnEnable() override;
  void OnDisable() override;

  std::vector<std::string> tagsList;  // added at every enabling
  FIELDS(AITags, tagsList)

  Event<const std::string&> OnTagAdded;
  Event<const std::string&> OnTagRemoved;

 private:
  std::vector<std::string> actualTagsList;
};

/// Knows where every enabled `AITags` is.
class AITagsManager : public Singleton<AITagsManager, SingletonPolicy::Final> {
 public:
  using Holders = std::vector<Ref<AITags>>;

  void Add(AITags& ai) { Index().Add(ai); }
  void Remove(AITags& ai) { Index().Remove(ai); }
  Holders GetTagsAroundPoint(Vec3 point, float radius, const TagFilter& includedTags = {},
                             const TagFilter& excludedTags = {});
  Holders GetTagsAroundPoint(Vec3 point, float radius, const std::string& includedTag, const std::string& excludedTag) {
    return GetTagsAroundPoint(point, radius, std::vector{includedTag}, std::vector{excludedTag});
  }

  void OnFrame() override { Index().Refresh(); }

  Ref<Transform> worldCenterObject;
  float worldSize = 100;
  FIELDS(AITagsManager, worldCenterObject, worldSize)

 private:
  /// Made on first use, because a holder in the same scene may come alive first.
  RadiusIndex<AITags>& Index();

  std::optional<RadiusIndex<AITags>> tags;
};
