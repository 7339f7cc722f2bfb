/*
 * Puts influence maps into the scene: components create them, convert between world positions and
 * cells, and register them by name in a collection. A view looks its operands up there and chains
 * operations into its own map, while a decayer changes a map at intervals. The consideration
 * searches a map around its target and leaves the place it found on the blackboard. Maps have to
 * be created and registered before a view starts computing, because a missing name throws.
 */
#include "ai/influence/influence_map_component.h"

#include "ai/engine/black_board.h"
#include "platform/core/wait.h"
#include "platform/scene/transform.h"

REGISTER_COMPONENT(InfluenceMapComponent)
REGISTER_COMPONENT(InfluenceMapCollection)
REGISTER_COMPONENT(InfluenceMapView)
REGISTER_COMPONENT(InfluenceMapDecayer)
REGISTER_TYPE(InfluenceMapConsideration)

namespace {

Task<> WaitToBegin(float seconds, CancelToken token) {
  // Even with no delay, one frame passes first, which gives maps created in the same frame time to
  // register.
  co_await NextFrame(token);
  if (seconds != 0) co_await Delay(seconds, token);
}

const InfluenceMap& Operand(const std::string& name) {
  const Ref<InfluenceMapComponentBase> found = InfluenceMapCollection::Find(name);
  if (!found) throw std::logic_error(fmt::format("There is no influence map '{}'", name));
  // The reference points into the component, so it must not be kept beyond the component or a new
  // CreateMap.
  return found->Map.value();
}

}  // namespace

void InfluenceMapComponentBase::CreateMap() {
  // Calling this again discards the old map and its values. The anchor is the transform's position
  // at this moment.
  Map.emplace(width, height, cellSize).anchorLocation = GetTransform().Position();
  RegisterMapWithTheCollection();
}

void InfluenceMapComponentBase::RegisterMapWithTheCollection() {
  if (!Map) return;
  if (const auto collection = InfluenceMapCollection::Instance()) collection->Register(mapName, this);
}

void InfluenceMapComponentBase::OnDestroy() {
  if (!InfluenceMapCollection::IsInstanceValid()) return;
  if (const auto collection = InfluenceMapCollection::Instance()) collection->Unregister(mapName);
}

InfluenceMap::Cell InfluenceMapComponentBase::WorldToMapPosition(Vec3 position) const {
  return is2dMap ? Map.value().WorldToMapPosition2d(position) : Map.value().WorldToMapPosition(position);
}

Vec3 InfluenceMapComponentBase::MapToWorldPosition(InfluenceMap::Cell cell) const {
  return is2dMap ? Map.value().MapToWorldPosition2d(cell.x, cell.y) : Map.value().MapToWorldPosition(cell.x, cell.y);
}

float InfluenceMapComponentBase::GetCellValue(Vec3 worldPosition) const {
  // The conversion throws when there is no map, so the unchecked access below is reached only with
  // one. A position outside the grid throws there.
  const InfluenceMap::Cell cell = WorldToMapPosition(worldPosition);
  return Map->GetCellValue(cell.x, cell.y);
}

std::optional<Vec3> InfluenceMapComponentBase::SearchForValueWithRandomStartingPoint(float searchValue,
                                                                                     SearchCondition condition,
                                                                                     Vec3 center, int radius) const {
  const auto cell =
      Map.value().SearchForValueWithRandomStartingPoint(searchValue, condition, WorldToMapPosition(center), radius);
  // The answer is the middle of the matching cell. The centre is given in world units, but the
  // radius counts cells.
  return cell ? std::optional(MapToWorldPosition(*cell)) : std::nullopt;
}

auto InfluenceMapComponentBase::SearchForHighestValueWithRandomStartingPoint(Vec3 center, int radius) const -> Extreme {
  return InWorld(Map.value().SearchForHighestValueWithRandomStartingPoint(WorldToMapPosition(center), radius));
}

auto InfluenceMapComponentBase::SearchForLowestValueWithRandomStartingPoint(Vec3 center, int radius) const -> Extreme {
  return InWorld(Map.value().SearchForLowestValueWithRandomStartingPoint(WorldToMapPosition(center), radius));
}

auto InfluenceMapComponentBase::SearchForHighestValueClosestToCenter(Vec3 center, int radius) const -> Extreme {
  return InWorld(Map.value().SearchForHighestValueCloestToCenter(WorldToMapPosition(center), radius));
}

auto InfluenceMapComponentBase::SearchForLowestValueClosestToCenter(Vec3 center, int radius) const -> Extreme {
  return InWorld(Map.value().SearchForLowestValueClosestToCenter(WorldToMapPosition(center), radius));
}

void InfluenceMapComponent::OnCreate() {
  // Without this flag CreateMap must be called before any query, as queries throw while there is
  // no map.
  if (CreateOnAwake) CreateMap();
}

Ref<InfluenceMapComponentBase> InfluenceMapCollection::Find(const std::string& name) {
  const Ref<InfluenceMapCollection> collection = Instance();
  return collection ? collection->GetMap(name) : nullptr;
}

void InfluenceMapCollection::Register(const std::string& mapName, Ref<InfluenceMapComponentBase> influenceMap) {
  // The first map under a name stays; a later one with the same name is ignored.
  mapItems.try_emplace(mapName, std::move(influenceMap));
}

Ref<InfluenceMapComponentBase> InfluenceMapCollection::GetMap(const std::string& name) const {
  const auto found = mapItems.find(name);
  return found != mapItems.end() ? found->second : nullptr;
}

void InfluenceMapView::ExecuteOperation(const InfluenceMap& firstOp, const ViewOperation& operation,
                                        const InfluenceMap& secondOp) {
  // The result may also be the first operand, which the map's arithmetic allows. Maps of different
  // sizes throw.
  InfluenceMap& result = Map.value();
  const float argument = operation.additionalArgument;
  switch (operation.operation) {
    using enum ViewOperation::Operation;
      // clang-format off
    case Add: firstOp.Add(secondOp, result); break;
    case AddInverse: firstOp.AddInverse(secondOp, result); break;
    case Subtract: firstOp.Subtract(secondOp, result); break;
    case Multiply: firstOp.Multiply(secondOp, result); break;
    case MultiplyByValue: firstOp.Multiply(argument, result); break;
    case Normalize: firstOp.Normalize(result); break;
    case Inverse: firstOp.Invert(result); break;
    case AddWithStrength: firstOp.Add(secondOp, result, argument); break;
    case SubtractWithStrength: firstOp.Subtract(secondOp, result, argument); break;
    case MultiplyWithStrength: firstOp.Multiply(secondOp, result, argument); break;
      // clang-format on
  }
}

Task<> InfluenceMapView::Recompute(CancelToken token) {
  co_await WaitToBegin(InitialDelayInSeconds, token);
  while (true) {
    for (const ViewOperation& step : operations) {
      // The first step starts from the named map and later ones from the view's own result, so Add
      // B and then Multiply C on A gives (A + B) * C. The step's mapName is looked up before the
      // operation is chosen, so it must name a registered map even for Normalize, Inverse and
      // MultiplyByValue.
      ExecuteOperation(&step == &operations.front() ? Operand(firstMapName) : *Map, step, Operand(step.mapName));
    }
    // This flag decides whether the view is computed again after each delay or just once.
    if (!updatePositionAutomatically) co_return;
    co_await Delay(delayBetweenCalculations, token);
  }
}

Task<> InfluenceMapDecayer::Decay(CancelToken token) {
  co_await WaitToBegin(InitialDelayInSeconds, token);
  while (true) {
    // Tested in every round, so a map that is created later is picked up then.
    if (map && map->IsMapValid()) {
      // Multiplying by 0.9 takes a cell from 1 to 0.9 and then 0.81, while adding -0.1 takes it to
      // 0.9 and then 0.8, within the limits.
      if (operation == OperationMode::Multiply) map->MultiplyAndClampValue(decayValue, minValue, maxValue);
      if (operation == OperationMode::Add) map->AddAndClampValue(decayValue, minValue, maxValue);
    }
    co_await Delay(delayBetweenCalculations, token);
  }
}

float InfluenceMapConsideration::GetValue(const Ref<Component>& target) {
  if (!map || !map->IsMapValid() || !target) return 0;
  const std::optional<Vec3> found = map->SearchForValueWithRandomStartingPoint(
      searchValue, searchCondition, target->GetTransform().Position(), radius);
  // When nothing matches, the key keeps whatever an earlier search stored, so the score has to be
  // checked before the position is used.
  if (found) blackBoard->SetVector3(queryResultKeyName, *found);
  // This is 1 for a match and 0 for none, so with the default range only the two ends of the
  // response curve count.
  return found.has_value();
}
