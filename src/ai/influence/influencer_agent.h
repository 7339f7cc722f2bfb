#pragma once

#include "ai/influence/influence_map_component.h"

/// Keeps a stamp on a map at its object's cell.
class InfluencerBase : public Component {
 public:
  /// Throws if it has one already.
  void SetMap(Ref<InfluenceMapComponent> map);
  /// Stamps at once, and then follows the object for as long as that is active.
  Task<> UpdatePosition();

  void OnStart() override;
  void OnDestroy() override;

  Ref<InfluenceMapComponent> mapComponent;
  std::string mapName;  // used without a `mapComponent`
  bool updatePositionAutomatically = true;
  float updateInterval = 0.3f;
  FIELDS(InfluencerBase, mapComponent, mapName, updatePositionAutomatically, updateInterval)

  Ref<InfluenceMapComponentBase> AgentMap;

 protected:
  using Cell = InfluenceMap::Cell;

  static void SetOnce(Ref<InfluenceMapComponentBase>& slot, Ref<InfluenceMapComponent> map);
  virtual bool IsReady() const { return AgentMap && AgentMap->IsMapValid(); }
  /// Where its stamp belongs now.
  virtual Cell CurrentCell() const;
  virtual void Stamp(Cell cell) = 0;
  virtual void Unstamp(Cell cell) = 0;

 private:
  std::optional<Cell> previousPoint;
};

/// Stamps a falloff.
class InfluencerAgent : public InfluencerBase {
 public:
  NESTED_ENUM(Behavior, SingleTemplate, TemplateList, DirectValue)
  using Template = std::shared_ptr<const InfluenceMapTemplate>;

  /// Throws if it has one already.
  void SetObstaclesMap(Ref<InfluenceMapComponent> map) { SetOnce(ObstaclesMap, std::move(map)); }
  void OnStart() override;

  bool shouldRemoveInfluenceWhenMoving = true;  // and when it is destroyed
  Ref<InfluenceMapComponent> obstaclesMapComponent;
  std::string obstaclesMapName;
  bool useLineOfSightWhenCalculatingInfluence = false;
  Behavior behavior = Behavior::SingleTemplate;
  Template myMapTemplate;  // without one it stamps nothing, whatever the behaviour
  std::vector<Template> mapTemplatesList;
  int mapIndex = 0;
  /// A direct value overwrites the cells, so taking it away leaves its negative there.
  int directRadius = 0;
  Curve directCurve;
  FIELDS(InfluencerAgent, shouldRemoveInfluenceWhenMoving, obstaclesMapComponent, obstaclesMapName,
         useLineOfSightWhenCalculatingInfluence, behavior, myMapTemplate, mapTemplatesList, mapIndex, directRadius,
         directCurve)

  Ref<InfluenceMapComponentBase> ObstaclesMap;

 private:
  bool LacksObstacles() const;
  bool IsReady() const override { return InfluencerBase::IsReady() && myMapTemplate && !LacksObstacles(); }
  void Stamp(Cell cell) override;
  void Unstamp(Cell cell) override;
  void Apply(Cell cell, float magnitude);

  int previousIndex = 0;
  int previousRadius = 0;
  Curve previousCurve;
};

/// Stamps one value over a rectangle that starts at its cell, plus an offset.
class RectangularInfluencerAgent : public InfluencerBase {
 public:
  int TemplateWidth = 10;
  int TemplateHeight = 5;
  Vec2 agentPositionOffset{0};  // in whole cells
  float Value = 1;
  FIELDS(RectangularInfluencerAgent, TemplateWidth, TemplateHeight, agentPositionOffset, Value)

 private:
  Cell CurrentCell() const override { return InfluencerBase::CurrentCell() + Cell(agentPositionOffset); }
  void Stamp(Cell cell) override { Apply(cell, Value); }
  void Unstamp(Cell cell) override { Apply(cell, -Value); }
  void Apply(Cell cell, float value);
};
