#pragma once

#include <memory>
#include <typeinfo>

#include "ai/world/radius_index.h"
#include "foundation/helpers/singleton.h"

class SmartObject;

ENUM(SlotState, Free, Claimed, InUse)
/// Which slots count: any, the asker's own, the free ones, or either.
ENUM(SearchQueryOptions, None, Owned, Free, FreeOrOwned)

/// A place at a smart object, in its local space.
struct SlotDefinition {
  Vec3 positionOffset{0};
  Vec3 agentOffsetFromPosition{0};
  Vec3 agentRotation{0};
  FIELDS(SlotDefinition, positionOffset, agentOffsetFromPosition, agentRotation)
};

struct SmartObjectDefinition {
  float priority = 1;
  std::vector<SlotDefinition> slots;
  FIELDS(SmartObjectDefinition, priority, slots)
};

/// What a smart object does for its users. Each hook comes after the slot has changed.
class SmartObjectBehaviourBase : public Component {
 public:
  virtual void OnUsedByAgent(Ref<SceneObject> agent, SmartObject& smartObject, int slot) {}
  virtual void OnClaimedByAgent(Ref<SceneObject> agent, SmartObject& smartObject, int slot) {}
  /// The agent is empty if it has vanished.
  virtual void OnFreedByAgent(Ref<SceneObject> agent, SmartObject& smartObject, int slot) {}
};

struct SlotSpecificSmartObjectBehavior {
  int slotIndex = 0;
  std::vector<Ref<SmartObjectBehaviourBase>> behaviors;
  FIELDS(SlotSpecificSmartObjectBehavior, slotIndex, behaviors)
};

/// Something with slots that agents claim, use and free, in that order. An index outside the slots is logged and
/// changes nothing.
class SmartObject : public Findable {
 public:
  using User = Ref<SceneObject>;

  struct SmartObjectSlotData {
    User user;
    SlotState state = SlotState::Free;
    SlotDefinition definition;
    User owner;
  };
  struct FilterResult {
    bool isSupported = false;
    bool isSlotSpecific = false;
    std::vector<int> slots;
  };
  struct Query {
    const std::type_info* behavior = nullptr;  // or a class derived from it
    SearchQueryOptions options = SearchQueryOptions::None;
    User potentialOwner;
    TagFilter tagsToInclude;
    TagFilter tagsToExclude;
  };
  struct Stance {
    Vec3 position{0};
    Quat rotation{1, 0, 0, 0};
  };

  void AddSlot(SlotDefinition def) { slotData.push_back({.definition = def}); }
  void RemoveSlotAtIndex(int index);
  void SetOwner(User go, int slotIndex);
  void SetOwnerOfAllSlots(const User& go);
  User GetOwner(int slotIndex) const { return GetSlotData(slotIndex).owner; }

  /// With `forceOwnership` only the slot's owner may.
  bool Claim(int slot, User user, bool forceOwnership);
  bool Use(int slot, User user, bool forceOwnership);
  /// Anyone may free a slot that is in use; one that is only claimed stays so.
  bool Free(int slot, User user, bool forceOwnership);
  /// The first slot that the user owns, whoever uses it.
  bool Free(const User& user);
  void FreeAllSlots();
  void FreeAllSlotsWithNullUsers();

  /// Each -1 if there is none. An owner that has vanished counts as none.
  int GetFreeSlotIndex() const;
  int GetFreeWithoutOwnerSlotIndex() const;
  int GetFirstOwnedSlotIndex(const User& potentialOwner) const;

  bool SupportsTagFilter(const TagFilter& includeTags, const TagFilter& excludeTags) const {
    return Passes(tags, includeTags, excludeTags);
  }
  FilterResult SupportsBehavior(const Query& query) const;

  Vec3 GetSlotPosition(int index) const;
  Stance GetAgentSlotPosition(int index) const;
  Stance GetAgentSlotPosition(const User& owner) const;
  /// Infinitely far if no slot counts.
  Vec3 GetClosestSlotPosition(const User& target, SearchQueryOptions queryOption) const;
  SlotDefinition GetSlotDefinition(int index) const { return GetSlotData(index).definition; }
  std::optional<SlotDefinition> GetSlotDefinition(const User& owner) const;
  std::vector<SmartObjectSlotData>& GetSlots() { return slotData; }
  int GetSlotCount() const { return static_cast<int>(slotData.size()); }
  SmartObjectSlotData GetSlotData(int index) const;
  float GetPriority() const { return definition ? definition->priority * priorityMultiplier : 0; }

  void OnCreate() override;
  void OnDestroy() override;

  std::shared_ptr<const SmartObjectDefinition> definition;
  std::vector<Ref<SmartObjectBehaviourBase>> behaviors;
  std::vector<SlotSpecificSmartObjectBehavior> slotBehaviors;
  std::vector<std::string> tags;
  float priorityMultiplier = 1;
  FIELDS(SmartObject, definition, behaviors, slotBehaviors, tags, priorityMultiplier)

 private:
  bool CheckIndex(int index) const;
  int FindSlot(auto predicate) const;
  bool Admits(int slot, SlotState state, const User& user, bool forceOwnership) const;
  void Change(int slot, SlotState state, User user);

  std::vector<SmartObjectSlotData> slotData;
};

/// Hands out the slots of the smart object beside it.
class SmartObjectSlotOwnerSetter : public Component {
 public:
  void OnStart() override;

  std::vector<Ref<SceneObject>> slotsOwners;
  FIELDS(SmartObjectSlotOwnerSetter, slotsOwners)
};

/// Knows where every smart object is, and frees the slots of users that have vanished.
class SmartObjectsManager : public Singleton<SmartObjectsManager, SingletonPolicy::Final> {
 public:
  using Matches = std::vector<std::pair<Ref<SmartObject>, SmartObject::FilterResult>>;

  void Add(SmartObject& so) { smartObjects.Add(so); }
  void Remove(SmartObject& so) { smartObjects.Remove(so); }
  std::vector<Ref<SmartObject>> GetSmartObjectsAroundPoint(Vec3 point, float radius) const {
    return smartObjects.Around(point, radius);
  }
  Matches GetSmartObjectsAroundPoint(Vec3 point, float radius, const SmartObject::Query& query) const;
  template <class Behaviour>
  Matches GetSmartObjectsAroundPoint(Vec3 point, float radius, SmartObject::Query query) const {
    query.behavior = &typeid(Behaviour);
    return GetSmartObjectsAroundPoint(point, radius, query);
  }

  void OnFrame() override;

 private:
  RadiusIndex<SmartObject> smartObjects{1000, Vec3(0)};
};
