/*
 * Keeps an agent's influence on a shared map in step with the cell the agent stands in. The base
 * class finds the map and runs one loop that, on a change of cell, has the subclass take the old
 * stamp away and put down the new one. The last stamped cell is its memory between passes and
 * tells destruction what to remove. The subclasses decide only the shape: a falloff that may
 * respect obstacles, or a plain rectangle.
 */
#include "ai/influence/influencer_agent.h"

#include "platform/core/wait.h"
#include "platform/scene/transform.h"

REGISTER_COMPONENT(InfluencerAgent)
REGISTER_COMPONENT(RectangularInfluencerAgent)

namespace {

Ref<InfluenceMapComponentBase> Resolve(const Ref<InfluenceMapComponentBase>& given, const std::string& name) {
  return given ? given : InfluenceMapCollection::Find(name);
}

}  // namespace

void InfluencerBase::SetOnce(Ref<InfluenceMapComponentBase>& slot, Ref<InfluenceMapComponent> map) {
  if (slot) throw std::logic_error("The map should be null if you want to set it to a new value");
  slot = map;
}

void InfluencerBase::SetMap(Ref<InfluenceMapComponent> map) {
  SetOnce(AgentMap, std::move(map));
  if (AgentMap) UpdatePosition().Forget();
}

void InfluencerBase::OnStart() {
  // One that was handed its map is at work already, and would stamp twice.
  if (AgentMap) return;
  AgentMap = Resolve(mapComponent, mapName);
  // The qualified call skips the subclass's stricter check, so the loop starts even while a
  // template or obstacle map is lacking. The loop asks the virtual `IsReady` on each pass and
  // stamps once that holds.
  if (InfluencerBase::IsReady()) UpdatePosition().Forget();
}

InfluencerBase::Cell InfluencerBase::CurrentCell() const {
  return AgentMap->WorldToMapPosition(GetTransform().Position());
}

Task<> InfluencerBase::UpdatePosition() {
  const CancelToken token = Owner().DisableToken() | DestroyToken();
  while (true) {
    if (IsReady()) {
      const Cell cell = CurrentCell();
      // An empty `previousPoint` differs from every cell, so the first ready pass stamps without
      // removing anything.
      if (cell != previousPoint) {
        // This must come before `Stamp`, which overwrites the remembered settings that the removal
        // relies on.
        if (previousPoint) Unstamp(*previousPoint);
        Stamp(cell);
        previousPoint = cell;
      }
    }
    if (!updatePositionAutomatically) co_return;
    co_await Delay(updateInterval, token);
  }
}

void InfluencerBase::OnDestroy() {
  if (previousPoint && IsReady()) Unstamp(*previousPoint);
  previousPoint.reset();
}

void InfluencerAgent::OnStart() {
  // Resolved before the base starts, because the base may stamp at once and that first stamp
  // already reads the obstacles.
  if (!ObstaclesMap) ObstaclesMap = Resolve(obstaclesMapComponent, obstaclesMapName);
  InfluencerBase::OnStart();
  if (LacksObstacles()) {
    Log::Error(
        "You want to use line of sight and have useLineOfSightWhenCalculatingInfluence set to true but the "
        "obstaclesMapComponent or obstaclesMapName are not set to a valid map");
  }
}

bool InfluencerAgent::LacksObstacles() const {
  return useLineOfSightWhenCalculatingInfluence && !(ObstaclesMap && ObstaclesMap->IsMapValid());
}

void InfluencerAgent::Stamp(Cell cell) {
  // Remembered so that the removal uses the same template index, radius and curve, even if the
  // public fields change in between.
  previousIndex = mapIndex;
  previousRadius = directRadius;
  previousCurve = directCurve;
  Apply(cell, 1);
}

void InfluencerAgent::Unstamp(Cell cell) {
  if (shouldRemoveInfluenceWhenMoving) Apply(cell, -1);
}

void InfluencerAgent::Apply(Cell cell, float magnitude) {
  // Stands in for the obstacle map when line of sight is off. It is a named local because
  // `obstacles` may refer to it until the end of the call.
  const InfluenceMap openGround;
  const InfluenceMap& obstacles = useLineOfSightWhenCalculatingInfluence ? *ObstaclesMap->Map : openGround;
  InfluenceMap& map = *AgentMap->Map;
  if (behavior == Behavior::DirectValue) {
    map.PropagateInfluenceWithLineOfSight(cell.x, cell.y, previousRadius, previousCurve, obstacles, magnitude);
  } else if (const Template stamp =
                 behavior == Behavior::TemplateList ? mapTemplatesList.at(previousIndex) : myMapTemplate) {
    map.AddInfluenceWithLineOfSight(cell.x, cell.y, *stamp, obstacles, magnitude);
  }
}

void RectangularInfluencerAgent::Apply(Cell cell, float value) {
  AgentMap->Map->AddRectangularInfluence(cell.x, cell.y, TemplateWidth, TemplateHeight, value);
}
