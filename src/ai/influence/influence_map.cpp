/*
 * Keeps a grid of floats that can be stamped with falloffs, combined cell by cell with other grids
 * and searched for values. Stamps and searches first cut their square down to a Window inside the
 * grid, and the Window then walks its cells. The arithmetic goes through Combine, which checks the
 * sizes and writes through SetCellValue. Each such write marks the cached minimum and maximum as
 * stale, and they are worked out again at the next request.
 */
#include "ai/influence/influence_map.h"

#include "platform/math/random.h"
#include "platform/math/scalar.h"

REGISTER_TYPE(InfluenceMapTemplate)

namespace {

float CheckedClamp(float value, float min, float max) {
  // std::clamp is undefined when its limits are reversed, so that case has to be stopped here.
  if (min > max) throw std::invalid_argument(fmt::format("The minimum {} is above the maximum {}", min, max));
  return std::clamp(value, min, max);
}

// Equal and NotEqual compare floats exactly, so a value that came out of a sum can miss the number
// it was meant to reach.
bool Satisfies(float value, SearchCondition condition, float operand) {
  switch (condition) {
      // clang-format off
    case SearchCondition::Equal: return value == operand;
    case SearchCondition::Greater: return value > operand;
    case SearchCondition::Less: return value < operand;
    case SearchCondition::NotEqual: return value != operand;
    case SearchCondition::GreaterOrEqual: return value >= operand;
    case SearchCondition::LessOrEqual: return value <= operand;
      // clang-format on
  }
  return false;
}

}  // namespace

/// A rectangle of cells within the grid.
struct InfluenceMap::Window {
  /// Column by column, starting `shift` cells in and wrapping round, until `visit` gives true.
  std::optional<Cell> Find(Cell shift, auto visit) const {
    for (int column = 0; column < size.x; ++column) {
      for (int row = 0; row < size.y; ++row) {
        // With first.x 4, a width of 3 and a shift of 2, the columns come in the order 6, 4, 5. An
        // empty window never gets here, so the remainder is never taken by zero.
        const Cell cell = first + (shift + Cell(column, row)) % size;
        if (visit(cell)) return cell;
      }
    }
    return std::nullopt;
  }
  void ForEach(auto visit, Cell shift = Cell(0)) const {
    Find(shift, [&](Cell cell) {
      visit(cell);
      return false;
    });
  }
  Cell RandomShift() const {
    // The shift may be larger than the window, because Find takes the remainder. It must not be
    // negative, which holds because Clip never starts a window below 0.
    const int x = Random::Range(first.x, first.x + size.x);
    return {x, Random::Range(first.y, first.y + size.y)};
  }

  Cell first;
  Cell size;
};

InfluenceMap::InfluenceMap(int mapWidth, int mapHeight, float cellSize)
    : InfluenceMap(Grid(mapWidth, std::vector<float>(mapHeight)), cellSize) {}

InfluenceMap::InfluenceMap(Grid cells, float cellSize) : CellSize(cellSize), cells(std::move(cells)) {}

void InfluenceMap::SetCellValue(int x, int y, float value) {
  // The access throws outside the grid, before anything has changed.
  cells.at(x).at(y) = value;
  minMaxValueNeedUpdate = true;
}

void InfluenceMap::SetCellsArray(Grid grid) {
  // Height is read from the first column alone, so the columns have to be equally long.
  cells = std::move(grid);
  minMaxValueNeedUpdate = true;
}

void InfluenceMap::UpdateMinMaxValue() const {
  // The flag is cleared as it is read, so repeated requests cost nothing until the next write. A
  // grid without cells leaves the minimum at plus infinity and the maximum at minus infinity.
  if (!std::exchange(minMaxValueNeedUpdate, false)) return;
  minValue = Math::kInfinity;
  maxValue = -Math::kInfinity;
  for (const std::vector<float>& column : cells) {
    for (const float value : column) {
      minValue = std::min(minValue, value);
      maxValue = std::max(maxValue, value);
    }
  }
}

float InfluenceMap::MinValue() const {
  UpdateMinMaxValue();
  return minValue;
}

float InfluenceMap::MaxValue() const {
  UpdateMinMaxValue();
  return maxValue;
}

void InfluenceMap::AssertCorrectSizes(const InfluenceMap& otherMap, const InfluenceMap& result) const {
  for (const InfluenceMap* map : {&otherMap, &result}) {
    if (map->Width() != Width() || map->Height() != Height()) {
      throw std::invalid_argument("The maps should be the same size to be able to add them together");
    }
  }
}

InfluenceMap& InfluenceMap::Combine(const InfluenceMap& otherMap, InfluenceMap& result, auto operation) const {
  // Sizes are checked before the first write, so a mismatch leaves the result untouched.
  AssertCorrectSizes(otherMap, result);
  for (int x = 0; x < Width(); ++x) {
    for (int y = 0; y < Height(); ++y) {
      // Both operands are read at the very cell that is then written, and no other cell matters to
      // it. That is what lets the result be one of the operands.
      result.SetCellValue(x, y, operation(GetCellValue(x, y), otherMap.GetCellValue(x, y)));
    }
  }
  minMaxValueNeedUpdate = true;
  return result;
}

InfluenceMap& InfluenceMap::Add(float value, InfluenceMap& result) const {
  // The map stands in as its own second operand, whose value the operation ignores.
  return Combine(*this, result, [=](float a, float) { return a + value; });
}

InfluenceMap& InfluenceMap::AddAndClamp(float value, float min, float max, InfluenceMap& result) const {
  return Combine(*this, result, [=](float a, float) { return CheckedClamp(a + value, min, max); });
}

InfluenceMap& InfluenceMap::Add(const InfluenceMap& otherMap, InfluenceMap& result, float strength) const {
  return Combine(otherMap, result, [=](float a, float b) { return a + b * strength; });
}

InfluenceMap& InfluenceMap::AddInverse(const InfluenceMap& otherMap, InfluenceMap& result, float strength) const {
  // A cell of 0.25 in the other map, at strength 2, adds (1 - 0.25) * 2 = 1.5.
  return Combine(otherMap, result, [=](float a, float b) { return a + (1 - b) * strength; });
}

InfluenceMap& InfluenceMap::Subtract(const InfluenceMap& otherMap, InfluenceMap& result, float strength) const {
  return Add(otherMap, result, -strength);
}

InfluenceMap& InfluenceMap::Multiply(const InfluenceMap& otherMap, InfluenceMap& result, float strength) const {
  return Combine(otherMap, result, [=](float a, float b) { return a * (b * strength); });
}

InfluenceMap& InfluenceMap::Multiply(float value, InfluenceMap& result) const {
  return Combine(*this, result, [=](float a, float) { return a * value; });
}

InfluenceMap& InfluenceMap::MultiplyAndClamp(float value, float min, float max, InfluenceMap& result) const {
  return Combine(*this, result, [=](float a, float) { return CheckedClamp(a * value, min, max); });
}

InfluenceMap& InfluenceMap::Normalize(InfluenceMap& result) const {
  // The limits are captured before Combine starts. When the result is this same map, reading them
  // during the writes would give limits that shift from cell to cell. With limits 2 and 6, a cell
  // of 3 becomes 0.25.
  return Combine(*this, result,
                 [min = MinValue(), max = MaxValue()](float a, float) { return Math::InverseLerp(min, max, a); });
}

InfluenceMap& InfluenceMap::Invert(InfluenceMap& result) const {
  // This mirrors around 0.5, so it suits maps between 0 and 1: 0.2 becomes 0.8, but 3 becomes -2.
  return Combine(*this, result, [](float a, float) { return 1 - a; });
}

InfluenceMap::Window InfluenceMap::Clip(Cell from, Cell to) const {
  const Cell first = glm::max(from, Cell(0));
  // The corner `to` belongs to the window, while `end` lies one past it. On a 10 by 10 grid, (-2,
  // 3) to (4, 12) gives first (0, 3), end (5, 10) and size (5, 7).
  const Cell end = glm::min(to, Cell(Width(), Height()) - 1) + 1;
  // When the rectangle misses the grid, end can lie before first; raising it to first makes the
  // size 0 instead of negative.
  return {first, glm::max(end, first) - first};
}

InfluenceMap::Window InfluenceMap::Around(Cell center, int radius) const {
  // In doubles, so that a cell far outside the grid cannot wrap round into it.
  const auto offset = [center](double by) { return Cell(Math::ToInt(center.x + by), Math::ToInt(center.y + by)); };
  return Clip(offset(-radius), offset(radius));
}

float InfluenceMap::PropCurveValue(Vec2 centerPoint, Vec2 currentPoint, float maxDistance, const Curve& curve) {
  return curve.Evaluate(glm::distance(centerPoint, currentPoint) / maxDistance);
}

void InfluenceMap::PropagateInfluenceWithLineOfSight(int centerX, int centerY, int radius, const Curve& influenceCurve,
                                                     const InfluenceMap& obstaclesMap, float magnitude) {
  // The reach is the distance to a corner: radius 5 gives about 7.07, so the middle of an edge is
  // read at about 0.71 on the curve and a corner at 1. The lower limit of 1 prevents a division by
  // zero for radius 0.
  const float reach = std::max(glm::length(Vec2(static_cast<float>(radius))), 1.0f);
  Around({centerX, centerY}, radius).ForEach([&](Cell cell) {
    // Cells out of sight keep the value they had.
    if (!obstaclesMap.CheckMapForLineOfSight(centerX, centerY, cell.x, cell.y)) return;
    SetCellValue(cell.x, cell.y, PropCurveValue(Vec2(centerX, centerY), Vec2(cell), reach, influenceCurve) * magnitude);
  });
}

void InfluenceMap::AddInfluenceWithLineOfSight(int centerX, int centerY, const InfluenceMapTemplate& stamp,
                                               const InfluenceMap& obstaclesMap, float magnitude) {
  Around({centerX, centerY}, stamp.Radius).ForEach([&](Cell cell) {
    if (!obstaclesMap.CheckMapForLineOfSight(centerX, centerY, cell.x, cell.y)) return;
    // The centre of the stamp is at (Radius, Radius). With radius 5, the cell three columns left
    // of the centre reads stamp column 2, even if clipping has cut off the columns before it. The
    // stamp's Map must have been built with its present Radius, or this reads the wrong cells or
    // throws.
    const Cell inStamp = cell - Cell(centerX, centerY) + stamp.Radius;
    AddValueToCell(cell.x, cell.y, stamp.Map.GetCellValue(inStamp.x, inStamp.y) * magnitude);
  });
}

void InfluenceMap::AddRectangularInfluence(int startX, int startY, int width, int height, float value) {
  if (width < 0 || height < 0) throw std::invalid_argument("Width and Height should be >= 0");
  // The sums are made in doubles because two large ints could overflow.
  const Cell last(Math::ToInt(static_cast<double>(startX) + width), Math::ToInt(static_cast<double>(startY) + height));
  Clip({startX, startY}, last).ForEach([&](Cell cell) { AddValueToCell(cell.x, cell.y, value); });
}

bool InfluenceMap::CheckMapForLineOfSight(int x1, int y1, int x2, int y2) const {
  // An empty map has no obstacles; PropagateInfluence and AddInfluence pass one to skip the test.
  if (cells.empty()) return true;
  // One step per cell along the longer axis, so the line never skips a column or row on that axis.
  // From (0, 0) to (4, 2) there are five points, the second at (1, 0.5).
  const int steps = std::max(std::abs(x2 - x1), std::abs(y2 - y1));
  for (int step = 0; step <= steps; ++step) {
    // When both ends are the same cell there are no steps, and the division would be 0 / 0.
    const float t = steps == 0 ? 0 : static_cast<float>(step) / static_cast<float>(steps);
    const Vec2 point = t * Vec2(x2, y2) + (1 - t) * Vec2(x1, y1);
    const int x = Math::RoundToInt(point.x);
    const int y = Math::RoundToInt(point.y);
    // Points outside the obstacle map do not block.
    if (x >= 0 && x < Width() && y >= 0 && y < Height() && GetCellValue(x, y) > 0) return false;
  }
  return true;
}

std::optional<InfluenceMap::Cell> InfluenceMap::SearchForValueWithRandomStartingPoint(float searchValue,
                                                                                      SearchCondition condition,
                                                                                      Cell centerCell,
                                                                                      int radius) const {
  const Window window = Around(centerCell, radius);
  // The first match after the random start wins, so repeated searches can give different cells.
  return window.Find(window.RandomShift(),
                     [&](Cell cell) { return Satisfies(GetCellValue(cell.x, cell.y), condition, searchValue); });
}

InfluenceMap::Extreme InfluenceMap::SearchForExtreme(Cell centerCell, int radius, float sign, bool preferCenter) const {
  float bestDistance = std::numeric_limits<float>::max();
  // The start is the worst possible value for the direction: the lowest float when seeking the
  // highest, and the highest when seeking the lowest.
  Extreme best{-sign * std::numeric_limits<float>::max()};
  const Window window = Around(centerCell, radius);
  const auto consider = [&](Cell cell) {
    const float value = GetCellValue(cell.x, cell.y);
    const float distance = glm::distance(Vec2(cell), Vec2(centerCell));
    // The sign turns a search for the lowest into one for the highest: with -1, 2 beats 5 because
    // -2 > -5. Equal values replace the best only with preferCenter, and only when nearer.
    if (sign * value > sign * best.value || (preferCenter && value == best.value && distance < bestDistance)) {
      best = {value, cell};
      bestDistance = distance;
    }
  };
  // The random start settles the ties that are left, including those between equally near cells.
  window.ForEach(consider, window.RandomShift());
  return best;
}

InfluenceMap::Extreme InfluenceMap::SearchForHighestValueWithRandomStartingPoint(Cell centerCell, int radius) const {
  return SearchForExtreme(centerCell, radius, 1, false);
}

InfluenceMap::Extreme InfluenceMap::SearchForLowestValueWithRandomStartingPoint(Cell centerCell, int radius) const {
  return SearchForExtreme(centerCell, radius, -1, false);
}

InfluenceMap::Extreme InfluenceMap::SearchForHighestValueCloestToCenter(Cell centerCell, int radius) const {
  return SearchForExtreme(centerCell, radius, 1, true);
}

InfluenceMap::Extreme InfluenceMap::SearchForLowestValueClosestToCenter(Cell centerCell, int radius) const {
  return SearchForExtreme(centerCell, radius, -1, true);
}

Vec3 InfluenceMap::MapToWorldPosition(int x, int y) const {
  // The last factor sets the height to 0, whatever the anchor's. With anchor (10, 5, 20) and cell
  // size 2, cell (3, 4) lies at (16, 0, 28).
  return (anchorLocation + Vec3(x, 0, y) * CellSize) * Vec3(1, 0, 1);
}

Vec3 InfluenceMap::MapToWorldPosition2d(int x, int y) const {
  return ToVec3(Vec2(anchorLocation) + Vec2(x, y) * CellSize);
}

InfluenceMap::Cell InfluenceMap::WorldToMapPosition(Vec3 position) const {
  const Vec3 inCells = (position - anchorLocation) / CellSize;
  // Rounding picks the nearest cell centre, since the anchor is the middle of cell (0, 0). The
  // result is not clipped, so it can be negative or beyond the grid.
  return {Math::RoundToInt(inCells.x), Math::RoundToInt(inCells.z)};
}

InfluenceMap::Cell InfluenceMap::WorldToMapPosition2d(Vec3 position) const {
  const Vec3 inCells = (position - anchorLocation) / CellSize;
  return {Math::RoundToInt(inCells.x), Math::RoundToInt(inCells.y)};
}

void InfluenceMapTemplate::Init() {
  // An odd size gives the stamp a true centre cell: radius 2 makes a 5 by 5 map around (2, 2).
  Map = InfluenceMap(MapSize(), MapSize(), 1);
  Map.PropagateInfluence(Radius, Radius, Radius, Curve);
}
