#pragma once

#include <bitset>
#include <optional>
#include <vector>

#include "platform/draw/draw_list.h"

/// Which parts of an atlas page are taken, in squares of 16 texels.
class PageSpace {
 public:
  static constexpr int kPageSize = 4096;

  /// As far up the page as there is room, or nothing. The box is of the size that was asked for.
  std::optional<PixelBox> Take(int width, int height);
  void Free(const PixelBox& box);
  /// All that is taken lies in so many rows from the top.
  int Depth() const;
  /// The tops and bottoms of the rows in which nothing is.
  std::vector<std::pair<int, int>> Gaps() const;

 private:
  static constexpr int kSquare = 16;
  static constexpr int kSide = kPageSize / kSquare;
  using Row = std::bitset<kSide>;

  void Mark(const PixelBox& box, bool isTaken);

  std::vector<Row> taken = std::vector<Row>(kSide);
};
