#pragma once

#include <map>
#include <string>

#include "ai/engine/consideration_base.h"
#include "ai/influence/influence_map.h"
#include "foundation/datalab/preset_ids.h"
#include "foundation/helpers/singleton.h"
#include "platform/core/task.h"

/// Holds an influence map in a scene, under a name. Work in cells goes to `Map` itself; this adds the plane in which it
/// lies.
class InfluenceMapComponentBase : public Component {
 public:
  struct Extreme {
    float value;
    Vec3 position;
  };

  /// A blank one, anchored where the object is now.
  void CreateMap();
  void RegisterMapWithTheCollection();
  bool IsMapValid() const { return Map.has_value(); }

  void AddAndClampValue(float value, float min, float max) { Map.value().AddAndClamp(value, min, max, *Map); }
  void MultiplyAndClampValue(float value, float min, float max) { Map.value().MultiplyAndClamp(value, min, max, *Map); }

  InfluenceMap::Cell WorldToMapPosition(Vec3 position) const;
  Vec3 MapToWorldPosition(InfluenceMap::Cell cell) const;
  float GetCellValue(Vec3 worldPosition) const;

  std::optional<Vec3> SearchForValueWithRandomStartingPoint(float searchValue, SearchCondition condition, Vec3 center,
                                                            int radius) const;
  Extreme SearchForHighestValueWithRandomStartingPoint(Vec3 center, int radius) const;
  Extreme SearchForLowestValueWithRandomStartingPoint(Vec3 center, int radius) const;
  Extreme SearchForHighestValueClosestToCenter(Vec3 center, int radius) const;
  Extreme SearchForLowestValueClosestToCenter(Vec3 center, int radius) const;

  /// Gives its name up, even if another map holds it.
  void OnDestroy() override;

  bool is2dMap = false;  // in x and y, rather than flat in x and z
  int width = 10;
  int height = 10;
  float cellSize = 1;
  std::string mapName;
  FIELDS(InfluenceMapComponentBase, is2dMap, width, height, cellSize, mapName)

  std::optional<InfluenceMap> Map;

 private:
  Extreme InWorld(InfluenceMap::Extreme found) const { return {found.value, MapToWorldPosition(found.cell)}; }
};

/// A map that agents write into.
class InfluenceMapComponent : public InfluenceMapComponentBase {
 public:
  void CreateOnStartup() { CreateMap(); }
  void OnCreate() override;

  bool CreateOnAwake = true;
  FIELDS(InfluenceMapComponent, CreateOnAwake)
};

/// The influence maps by name.
class InfluenceMapCollection : public Singleton<InfluenceMapCollection, SingletonPolicy::Final> {
 public:
  /// Empty too once the collection is gone.
  static Ref<InfluenceMapComponentBase> Find(const std::string& name);

  /// The first to take a name keeps it.
  void Register(const std::string& mapName, Ref<InfluenceMapComponentBase> influenceMap);
  void Unregister(const std::string& mapName) { mapItems.erase(mapName); }
  Ref<InfluenceMapComponentBase> GetMap(const std::string& name) const;

 private:
  std::map<std::string, Ref<InfluenceMapComponentBase>> mapItems;
};

/// One step of a view.
struct ViewOperation {
  NESTED_ENUM(Operation, Add, AddInverse, Subtract, Multiply, MultiplyByValue, Normalize, Inverse, AddWithStrength,
              SubtractWithStrength, MultiplyWithStrength)

  std::string mapName;  // must be registered even for a step that has no second operand
  Operation operation = Operation::Add;
  float additionalArgument = 1;
  FIELDS(ViewOperation, mapName, operation, additionalArgument)
};

/// A map that is worked out from others every so often. A missing or ill-fitting one stops it with an error.
class InfluenceMapView : public InfluenceMapComponentBase {
 public:
  void ExecuteOperation(const InfluenceMap& firstOp, const ViewOperation& operation, const InfluenceMap& secondOp);

  void OnCreate() override { CreateMap(); }
  void OnStart() override { Recompute(Owner().DisableToken() | DestroyToken()).Forget(); }

  std::string firstMapName;
  std::vector<ViewOperation> operations;
  float InitialDelayInSeconds = 0;
  bool updatePositionAutomatically = true;  // more than once
  float delayBetweenCalculations = 5;
  FIELDS(InfluenceMapView, firstMapName, operations, InitialDelayInSeconds, updatePositionAutomatically,
         delayBetweenCalculations)

 private:
  Task<> Recompute(CancelToken token);
};

/// Lets old influence fade from the map on its object.
class InfluenceMapDecayer : public Component {
 public:
  NESTED_ENUM(OperationMode, Add, Multiply)

  void OnCreate() override { map = GetComponent<InfluenceMapComponentBase>(); }
  void OnStart() override { Decay(Owner().DisableToken() | DestroyToken()).Forget(); }

  OperationMode operation = OperationMode::Multiply;
  float InitialDelayInSeconds = 0;
  float delayBetweenCalculations = 5;
  float decayValue = 0.1f;
  float minValue = 0;
  float maxValue = 1;
  FIELDS(InfluenceMapDecayer, operation, InitialDelayInSeconds, delayBetweenCalculations, decayValue, minValue,
         maxValue)

 private:
  Task<> Decay(CancelToken token);

  Ref<InfluenceMapComponentBase> map;
};

/// 1 when a cell near the target meets the condition. Its place then goes on the agent's board.
class InfluenceMapConsideration : public ConsiderationBase {
 public:
  void OnInitialized() override { map = InfluenceMapCollection::Find(mapName); }
  float GetValue(const Ref<Component>& target) override;

  std::string mapName;
  int radius = 10;
  SearchCondition searchCondition = SearchCondition::Equal;
  float searchValue = 0;
  SerializableId queryResultKeyName;
  FIELDS(InfluenceMapConsideration, mapName, radius, searchCondition, searchValue, queryResultKeyName)

 private:
  Ref<InfluenceMapComponentBase> map;
};
