#pragma once

#include <glm/vec2.hpp>
#include <optional>
#include <vector>

#include "platform/data/fields.h"
#include "platform/math/curve.h"
#include "platform/math/vector.h"

class InfluenceMapTemplate;

ENUM(SearchCondition, Equal, Greater, Less, NotEqual, GreaterOrEqual, LessOrEqual)

/// A grid of numbers laid over the world, into which agents stamp their presence. Stamps and searches are clipped to
/// the grid; the calls that name one cell throw outside it.
class InfluenceMap {
 public:
  using Cell = glm::ivec2;
  using Grid = std::vector<std::vector<float>>;  // [x][y]

  /// What a search for an extreme finds. In an empty window that is the opposite extreme of a float, at (0, 0).
  struct Extreme {
    float value;
    Cell cell{0};
  };

  InfluenceMap() = default;
  InfluenceMap(int mapWidth, int mapHeight, float cellSize);
  InfluenceMap(Grid cells, float cellSize);

  int Width() const { return static_cast<int>(cells.size()); }
  int Height() const { return cells.empty() ? 0 : static_cast<int>(cells.front().size()); }

  float GetCellValue(int x, int y) const { return cells.at(x).at(y); }
  void SetCellValue(int x, int y, float value);
  void AddValueToCell(int x, int y, float value) { SetCellValue(x, y, GetCellValue(x, y) + value); }
  const Grid& GetCellsArray() const { return cells; }
  void SetCellsArray(Grid grid);

  float MinValue() const;
  float MaxValue() const;
  /// A limit that is set holds until the next write, unless one is already pending.
  void SetMinValue(float value) { minValue = value; }
  void SetMaxValue(float value) { maxValue = value; }

  // Each writes into `result`, which may be an operand, and throws unless all have one size. For a new map, pass a
  // `Blank()`.
  InfluenceMap Blank() const { return {Width(), Height(), CellSize}; }
  InfluenceMap& Add(float value, InfluenceMap& result) const;
  InfluenceMap& AddAndClamp(float value, float min, float max, InfluenceMap& result) const;
  InfluenceMap& Add(const InfluenceMap& otherMap, InfluenceMap& result, float strength = 1) const;
  InfluenceMap& AddInverse(const InfluenceMap& otherMap, InfluenceMap& result, float strength = 1) const;
  InfluenceMap& Subtract(const InfluenceMap& otherMap, InfluenceMap& result, float strength = 1) const;
  InfluenceMap& Multiply(const InfluenceMap& otherMap, InfluenceMap& result, float strength = 1) const;
  InfluenceMap& Multiply(float value, InfluenceMap& result) const;
  InfluenceMap& MultiplyAndClamp(float value, float min, float max, InfluenceMap& result) const;
  /// A level map becomes 0.
  InfluenceMap& Normalize(InfluenceMap& result) const;
  InfluenceMap& Invert(InfluenceMap& result) const;

  /// Overwrites a square with a falloff that ends at its corners.
  void PropagateInfluence(int centerX, int centerY, int radius, const Curve& influenceCurve, float magnitude = 1) {
    PropagateInfluenceWithLineOfSight(centerX, centerY, radius, influenceCurve, {}, magnitude);
  }
  void PropagateInfluenceWithLineOfSight(int centerX, int centerY, int radius, const Curve& influenceCurve,
                                         const InfluenceMap& obstaclesMap, float magnitude = 1);
  static float PropCurveValue(Vec2 centerPoint, Vec2 currentPoint, float maxDistance, const Curve& curve);
  /// A magnitude of -1 takes a stamp away again.
  void AddInfluence(int centerX, int centerY, const InfluenceMapTemplate& stamp, float magnitude = 1) {
    AddInfluenceWithLineOfSight(centerX, centerY, stamp, {}, magnitude);
  }
  void AddInfluenceWithLineOfSight(int centerX, int centerY, const InfluenceMapTemplate& stamp,
                                   const InfluenceMap& obstaclesMap, float magnitude = 1);
  /// Covers both ends: width + 1 columns and height + 1 rows.
  void AddRectangularInfluence(int startX, int startY, int width, int height, float value);
  /// On a map of obstacles, which are the cells above 0. Both ends count.
  bool CheckMapForLineOfSight(int x1, int y1, int x2, int y2) const;

  // These scan the square around a cell from a random place in it.
  std::optional<Cell> SearchForValueWithRandomStartingPoint(float searchValue, SearchCondition condition,
                                                            Cell centerCell, int radius) const;
  Extreme SearchForHighestValueWithRandomStartingPoint(Cell centerCell, int radius) const;
  Extreme SearchForLowestValueWithRandomStartingPoint(Cell centerCell, int radius) const;
  Extreme SearchForHighestValueCloestToCenter(Cell centerCell, int radius) const;
  Extreme SearchForLowestValueClosestToCenter(Cell centerCell, int radius) const;

  /// For a map that lies flat, in x and z. The cell may be outside the grid.
  Vec3 MapToWorldPosition(int x, int y) const;
  Cell WorldToMapPosition(Vec3 position) const;
  /// For one in x and y.
  Vec3 MapToWorldPosition2d(int x, int y) const;
  Cell WorldToMapPosition2d(Vec3 position) const;

  Vec3 anchorLocation{0};  // the middle of cell (0, 0)
  float CellSize = 1;

 private:
  struct Window;

  Window Clip(Cell from, Cell to) const;
  Window Around(Cell center, int radius) const;
  Extreme SearchForExtreme(Cell centerCell, int radius, float sign, bool preferCenter) const;
  InfluenceMap& Combine(const InfluenceMap& otherMap, InfluenceMap& result, auto operation) const;
  void AssertCorrectSizes(const InfluenceMap& otherMap, const InfluenceMap& result) const;
  void UpdateMinMaxValue() const;

  Grid cells;
  mutable bool minMaxValueNeedUpdate = true;
  mutable float minValue = 0;
  mutable float maxValue = 0;
};

/// A falloff that is worked out once and stamped often.
class InfluenceMapTemplate {
 public:
  InfluenceMapTemplate() { Init(); }

  /// Call it after changing the fields.
  void Init();
  void AfterLoad() { Init(); }
  int MapSize() const { return 2 * Radius + 1; }

  int Radius = 5;
  ::Curve Curve = ::Curve::EaseInOut(0, 1, 1, 0);
  FIELDS(InfluenceMapTemplate, Radius, Curve)

  InfluenceMap Map;
};
