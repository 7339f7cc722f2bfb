/*
 * Hands out boxes on an atlas page from a grid with one bit per square. Take scans the rows from
 * the top and marks the first place that fits; Free clears the same squares, so it needs the box
 * as Take returned it. Gaps and Depth read the grid without changing it.
 */
#include "platform/draw/page_space.h"

#include <algorithm>

std::optional<PixelBox> PageSpace::Take(int width, int height) {
  const int columns = (width + kSquare - 1) / kSquare, rows = (height + kSquare - 1) / kSquare;
  for (int top = 0; top + rows <= kSide; ++top) {
    Row free;
    for (int row = top; row < top + rows; ++row) free |= taken[row];
    free.flip();
    // From here on, a square counts as free only when a growing number to its right is free too.
    for (int length = 1; length < columns;) {
      // For 5 columns the run grows 1, 2, 4, 5. The shift brings in zeros, so a run can't hang
      // over the right edge.
      const int step = std::min(length, columns - length);
      free &= free >> step;
      length += step;
    }
    if (free.none()) continue;
    int left = 0;
    while (!free[left]) ++left;
    const PixelBox box{left * kSquare, top * kSquare, left * kSquare + width, top * kSquare + height};
    Mark(box, true);
    return box;
  }
  return {};
}

void PageSpace::Free(const PixelBox& box) { Mark(box, false); }

void PageSpace::Mark(const PixelBox& box, bool isTaken) {
  for (int y = box.top / kSquare; y * kSquare < box.bottom; ++y) {
    for (int x = box.left / kSquare; x * kSquare < box.right; ++x) taken[y][x] = isTaken;
  }
}

std::vector<std::pair<int, int>> PageSpace::Gaps() const {
  std::vector<std::pair<int, int>> gaps;
  for (int row = 0; row < kSide; ++row) {
    if (taken[row].any()) continue;
    const int top = row * kSquare;
    if (gaps.empty() || gaps.back().second < top) gaps.emplace_back(top, top);
    gaps.back().second = top + kSquare;
  }
  return gaps;
}

int PageSpace::Depth() const {
  int rows = kSide;
  while (rows > 0 && taken[rows - 1].none()) --rows;
  return rows * kSquare;
}
