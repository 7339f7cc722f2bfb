/*
 * Turns shapes, sprites and text into coloured triangles in a DrawList. The drawing methods build
 * vertices in local units and pass them to DrawSolid or, with a picture from the atlas, to
 * DrawTextured; both end in Emit, which applies the transform, tint, look, blend, clip and cuts in
 * force at that moment. State must therefore be set before the call it is meant for. Triangles are
 * appended in call order, so what is drawn later lies on top.
 */
#include "platform/draw/painter.h"

#include "platform/draw/fonts.h"
#include "platform/draw/sprite.h"
#include "platform/draw/svg.h"
#include "platform/draw/text_layout.h"
#include "platform/draw/texture_atlas.h"

namespace {

constexpr int kQuad[] = {0, 1, 2, 0, 2, 3};

std::array<Vec2, 4> Corners(const Rect& rect) {
  return {rect.Min(), Vec2(rect.XMax(), rect.y), rect.Max(), Vec2(rect.x, rect.YMax())};
}

// Sums how far each axis reaches, so a rect 2 by 1 that is turned a quarter gives a box 1 by 2. At
// a slant the box is larger than the shape.
Rect BoxAround(const Affine& transform, const Rect& rect) {
  const Vec2 reach(std::abs(transform.xAxis.x * rect.width) + std::abs(transform.yAxis.x * rect.height),
                   std::abs(transform.xAxis.y * rect.width) + std::abs(transform.yAxis.y * rect.height));
  return Rect::FromCenter(transform * Vec2(rect.x + rect.width / 2, rect.y + rect.height / 2), reach);
}

Pixel ToPixel(float r, float g, float b, float a) {
  const auto byte = [](float value) { return value > 0 ? value < 1 ? Pixel(value * 255 + 0.5f) : 255 : 0; };
  return byte(r) | byte(g) << 8 | byte(b) << 16 | byte(a) << 24;
}

bool HasLight(const Look& look) { return look.wash.a > 0 || look.glow.a > 0; }

/// The triangles of a grid of vertices that is stored row by row.
std::vector<int> GridIndices(int columns, int rows) {
  std::vector<int> indices;
  for (int row = 0; row + 1 < rows; ++row) {
    for (int i = row * columns; i + 1 < (row + 1) * columns; ++i) {
      indices.insert(indices.end(), {i, i + 1, i + columns + 1, i, i + columns + 1, i + columns});
    }
  }
  return indices;
}

/// Keeps the part of a convex polygon that lies ahead of a line.
void CutPolygon(std::vector<MeshVertex>& polygon, Vec2 point, Vec2 normal) {
  std::vector<MeshVertex> kept;
  for (size_t i = 0; i < polygon.size(); ++i) {
    const MeshVertex &from = polygon[i], &to = polygon[(i + 1) % polygon.size()];
    const float a = glm::dot(from.position - point, normal), b = glm::dot(to.position - point, normal);
    if (a >= 0) kept.push_back(from);
    if ((a >= 0) == (b >= 0)) continue;
    // The ends lie on different sides here, so a - b is never zero. Distances of 3 and -1 put the
    // new corner three quarters of the way along.
    const float t = a / (a - b);
    kept.push_back(
        {glm::mix(from.position, to.position, t), glm::mix(from.uv, to.uv, t), Math::Lerp(from.color, to.color, t)});
  }
  polygon = std::move(kept);
}

/// Enough that no corner is a quarter of a pixel from the true arc.
int StepsPerQuarterTurn(float radiusInPixels) {
  // The gap between chord and arc is about radius * angle² / 8, so the steps need only grow with
  // the root of the radius: 100 pixels take 12.
  return static_cast<int>(std::clamp(std::ceil(std::sqrt(std::max(radiusInPixels, 0.0f)) * 1.2f), 1.0f, 32.0f));
}

/// Clockwise from the top, so that points the same distance from either end of the list mirror each other.
std::vector<Vec2> RoundedCorners(const Rect& rect, float radius, float inset, int steps) {
  const Vec2 half = glm::max(rect.Size() / 2.0f - inset, Vec2(0));
  // The radius shrinks by the same amount as the box, so the arcs of different insets share their
  // centres. A negative inset grows both.
  radius = std::clamp(radius - inset, 0.0f, std::min(half.x, half.y));
  const Vec2 centre = rect.Center();
  const int count = 4 * (steps + 1);
  std::vector<Vec2> points(count);
  // One quarter is worked out and mirrored into the other three. With 1 step there are 8 points:
  // the first pass writes 0, 3, 4 and 7, the second 1, 2, 5 and 6. The number depends on `steps`
  // alone, which lets DrawOutlines join outlines of different insets.
  for (int i = 0; i <= steps; ++i) {
    const float angle = glm::half_pi<float>() * i / steps;
    const float x = half.x - radius + radius * std::sin(angle), y = half.y - radius + radius * std::cos(angle);
    points[i] = {centre.x + x, centre.y + y};
    points[count / 2 - 1 - i] = {centre.x + x, centre.y - y};
    points[count / 2 + i] = {centre.x - x, centre.y - y};
    points[count - 1 - i] = {centre.x - x, centre.y + y};
  }
  return points;
}

/// The offset of a corner that keeps both of its edges one unit to their left. Sharp corners are blunted.
Vec2 Mitre(Vec2 before, Vec2 at, Vec2 after) {
  const auto normal = [](Vec2 edge) { return edge == Vec2(0) ? edge : glm::normalize(Vec2(-edge.y, edge.x)); };
  const Vec2 a = normal(at - before), b = normal(after - at);
  // An edge without length has no direction, so the other edge's normal counts alone. DrawRibbon
  // relies on this at both ends of its line.
  if (a == Vec2(0) || b == Vec2(0)) return a + b;
  // A straight line gives the normal itself, as 2 / 2; a right angle gives a length of 1.41. At
  // turns of more than 120 degrees the divisor is held at 0.5.
  return (a + b) / std::max(1 + glm::dot(a, b), 0.5f);
}

Affine Stretching(const Rect& from, const Rect& to) {
  const Vec2 scale = to.Size() / from.Size();
  return {{scale.x, 0}, {0, scale.y}, to.Min() - from.Min() * scale};
}

/// A picture that is stretched far along one axis gets no more detail than twice what the other needs.
float Detail(const Affine& transform) {
  const Vec2 stretch = transform.Stretch();
  return std::min(std::max(stretch.x, stretch.y), 2 * std::min(stretch.x, stretch.y));
}

}  // namespace

/// A closed line of points, coloured by their height in `rect`.
struct Painter::Outline {
  std::vector<Vec2> points;
  Paint paint;
  Rect rect{0, 0, 1, 1};
};

// The screen's y runs up and the target's runs down, hence the negative scale and the offset by
// the target's height: y = 0 on the screen lands on the target's bottom edge.
Painter::Painter(DrawList& list, TextureAtlas& atlas, Vec2 screenSize)
    : list(list),
      atlas(atlas),
      screenToTarget{{list.width / screenSize.x, 0}, {0, -list.height / screenSize.y}, {0, list.height}} {
  state.clip = Rect::FromMinMax({0, 0}, screenSize);
}

void Painter::Tint(Color color) { state.tint *= color; }

// Only ever narrows the clip. A turned rect clips by the upright box around it, not by its own
// edges.
void Painter::Clip(const Rect& rect) { state.clip = state.clip.Intersection(BoxAround(state.transform, rect)); }

// The 2 spare units leave room for soft edges that reach past the rect. The determinant test also
// keeps callers from going on with a flattened transform, which DrawTiled could not invert.
bool Painter::IsVisible(const Rect& rect) const {
  return state.tint.a > 0 && !state.clip.IsEmpty() && std::abs(state.transform.Determinant()) > 1e-12f &&
         BoxAround(state.transform, rect).Expanded(2).Overlaps(state.clip);
}

Rect Painter::VisibleRect() const {
  return state.transform.Determinant() == 0 ? Rect{} : BoxAround(state.transform.Inverse(), state.clip);
}

float Painter::PixelsPerUnit() const {
  // The square root of the change in area, so a scale of 4 by 1 counts as 2. The floor lets
  // callers divide by the result.
  return std::max(std::sqrt(std::abs((screenToTarget * state.transform).Determinant())), 1e-6f);
}

void Painter::Emit(int page, Vec2 uvOrigin, Vec2 uvScale, bool light, std::span<const MeshVertex> vertices,
                   std::span<const int> indices) {
  if (indices.empty() || state.clip.IsEmpty()) return;
  const Vec2 topLeft = screenToTarget * Vec2(state.clip.x, state.clip.y + state.clip.height);
  const Vec2 bottomRight = screenToTarget * Vec2(state.clip.x + state.clip.width, state.clip.y);
  const auto round = [](float value, int limit) { return std::clamp<int>(std::lround(value), 0, limit); };
  const PixelBox clip{round(topLeft.x, list.width), round(topLeft.y, list.height), round(bottomRight.x, list.width),
                      round(bottomRight.y, list.height)};
  if (clip.IsEmpty()) return;
  // Consecutive draws share a batch while page and clip stay the same. Blend needs no batch of its
  // own, because it is expressed in each pixel's alpha.
  if (list.batches.empty() || list.batches.back().page != page || list.batches.back().clip != clip) {
    list.batches.push_back({page, clip, static_cast<int>(list.indices.size()), 0});
  }

  const Look& look = state.look;
  // A wash hides part of the picture's own colour and a glow hides none. With a white wash at
  // 0.25, the plain pass keeps 0.75 of the colour and the light pass adds 0.25 of white on top.
  const Color added = look.wash * look.wash.a + look.glow * look.glow.a;
  const Affine toTarget = screenToTarget * state.transform;
  const auto add = [&](const MeshVertex& vertex) {
    Color color = vertex.color * state.tint;
    if (look.grey) color.r = color.g = color.b = 0.3f * color.r + 0.59f * color.g + 0.11f * color.b;
    const float share = color.a * (1 - look.wash.a);
    // Colours are multiplied by their alpha here. An alpha of 0 then takes nothing from what lies
    // below, so the pixel only adds. The light pass writes such pixels in either blend mode.
    const Pixel pixel =
        light ? ToPixel(added.r * color.a, added.g * color.a, added.b * color.a, 0)
              : ToPixel(color.r * share, color.g * share, color.b * share, state.blend == Blend::Normal ? color.a : 0);
    const Vec2 at = toTarget * vertex.position;
    list.vertices.push_back(
        {at.x, at.y, pixel, uvOrigin.x + vertex.uv.x * uvScale.x, uvOrigin.y + vertex.uv.y * uvScale.y});
  };

  if (cuts.empty()) {
    const int first = static_cast<int>(list.vertices.size());
    for (const MeshVertex& vertex : vertices) add(vertex);
    for (const int index : indices) list.indices.push_back(first + index);
  } else {
    // Cuts lie in the same local units as the vertices. Each triangle is cut on its own and fanned
    // out again: 5 corners make 3 triangles, and fewer than 3 corners make none.
    for (size_t i = 0; i < indices.size(); i += 3) {
      std::vector<MeshVertex> polygon{vertices[indices[i]], vertices[indices[i + 1]], vertices[indices[i + 2]]};
      for (const HalfPlane& cut : cuts) CutPolygon(polygon, cut.point, cut.normal);
      const int first = static_cast<int>(list.vertices.size());
      for (const MeshVertex& vertex : polygon) add(vertex);
      for (int k = 2; k < std::ssize(polygon); ++k)
        list.indices.insert(list.indices.end(), {first, first + k - 1, first + k});
    }
  }
  list.batches.back().indexCount = static_cast<int>(list.indices.size()) - list.batches.back().firstIndex;
}

void Painter::DrawSolid(std::span<const MeshVertex> vertices, std::span<const int> indices) {
  // Staying on the current page avoids a new batch. It rests on the white texel being at the same
  // place on every page; the zero scale sends all vertices there.
  const int page = list.batches.empty() ? 0 : list.batches.back().page;
  Emit(page, Vec2(TextureAtlas::kWhite), Vec2(0), false, vertices, indices);
  if (HasLight(state.look)) Emit(page, Vec2(TextureAtlas::kWhite), Vec2(0), true, vertices, indices);
}

void Painter::DrawTextured(const Picture& picture, float pixelsPerUnit, std::span<const MeshVertex> vertices,
                           std::span<const int> indices) {
  using enum TextureAtlas::Variant;
  const TextureAtlas::Region& region = atlas.Place(picture, pixelsPerUnit, state.look.grey ? Grey : Plain);
  if (region.area.IsEmpty()) return;
  Emit(region.page, region.uvOrigin, region.uvScale, false, vertices, indices);
  if (!HasLight(state.look)) return;
  // The silhouette has a place of its own, perhaps on another page, so it brings its own origin
  // and scale. The vertices serve both passes, as their uv is in the picture's units.
  const TextureAtlas::Region& shape = atlas.Place(picture, pixelsPerUnit, Silhouette);
  if (shape.area.IsEmpty()) return;
  Emit(shape.page, shape.uvOrigin, shape.uvScale, true, vertices, indices);
}

void Painter::DrawPicture(const Picture& picture, float pixelsPerUnit, const Affine& placement, const Paint& paint,
                          float paintBottom, float paintTop) {
  const TextureAtlas::Region& region = atlas.Place(picture, pixelsPerUnit);
  if (region.area.IsEmpty()) return;
  const float left = region.area.x - region.margin.x, right = region.area.XMax() + region.margin.x;
  const float bottom = region.area.y - region.margin.y, top = region.area.YMax() + region.margin.y;
  // The quad is wider than the picture by the atlas margin, so the paint is read a little outside
  // its range: a picture from 0 to 10 with a margin of 1 reads at -0.1 and 1.1.
  const Color low = paint.At((bottom - paintBottom) / (paintTop - paintBottom));
  const Color high = paint.At((top - paintBottom) / (paintTop - paintBottom));
  const auto corner = [&](Vec2 point, Color color) { return MeshVertex{placement * point, point, color}; };
  const MeshVertex quad[] = {corner({left, bottom}, low), corner({right, bottom}, low), corner({right, top}, high),
                             corner({left, top}, high)};
  DrawTextured(picture, pixelsPerUnit, quad, kQuad);
}

void Painter::DrawSprite(const Sprite& sprite, const Paint& paint) { DrawSprite(sprite, sprite.WorldBounds(), paint); }

void Painter::DrawSprite(const Sprite& sprite, const Rect& rect, const Paint& paint) {
  if (!sprite || rect.width == 0 || rect.height == 0 || !IsVisible(rect)) return;
  const Rect bounds = sprite.Bounds();
  const Affine placement = Stretching(bounds, rect);
  DrawPicture(*sprite.Picture(), Detail(screenToTarget * state.transform * placement), placement, paint, bounds.y,
              bounds.YMax());
}

void Painter::DrawSliced(const Sprite& sprite, const Rect& rect, float borderScale, const Paint& paint) {
  const Vec2 border = sprite.Border();
  if (border == Vec2(0) || borderScale <= 0) return DrawSprite(sprite, rect, paint);
  if (rect.IsEmpty() || !IsVisible(rect)) return;

  const Rect bounds = sprite.Bounds();
  const float pixelsPerUnit = PixelsPerUnit() * borderScale;
  const Vec2 margin = atlas.Place(*sprite.Picture(), pixelsPerUnit).margin;
  // Opposite borders meet in the middle of a small rect instead of crossing: a border of 10 in a
  // rect 12 wide is squeezed to 6.
  const Vec2 edge = glm::min(border * borderScale, rect.Size() / 2.0f);
  const Vec2 outside = margin * borderScale;
  const Vec2 places[] = {rect.Min() - outside, rect.Min() + edge, rect.Max() - edge, rect.Max() + outside};
  const Vec2 points[] = {bounds.Min() - margin, bounds.Min() + border, bounds.Max() - border, bounds.Max() + margin};
  std::vector<MeshVertex> grid;
  for (int row = 0; row < 4; ++row) {
    const Color color = paint.At((places[row].y - rect.y) / rect.height);
    for (int column = 0; column < 4; ++column) {
      grid.push_back({{places[column].x, places[row].y}, {points[column].x, points[row].y}, color});
    }
  }
  static const std::vector<int> indices = GridIndices(4, 4);
  DrawTextured(*sprite.Picture(), pixelsPerUnit, grid, indices);
}

void Painter::DrawTiled(const Sprite& sprite, const Rect& rect, Vec2 tileSize, Color color) {
  if (!sprite || !IsVisible(rect) || std::min(tileSize.x, tileSize.y) * PixelsPerUnit() < 2) return;
  const Rect bounds = sprite.Bounds(), shown = rect.Intersection(VisibleRect());
  const float pixelsPerUnit = PixelsPerUnit() * tileSize.x / bounds.width;
  // Half a texel in from each side, so that filtering never reaches the clear texels around the picture.
  const Vec2 inset = atlas.Place(*sprite.Picture(), pixelsPerUnit).margin / 3.0f;
  const Rect inner = Rect::FromMinMax(bounds.Min() + inset, bounds.Max() - inset);
  // Only tiles that can be seen are drawn: with tiles of 10 and a visible part from 25 to 42,
  // these are 2, 3 and 4.
  const glm::ivec2 first((shown.Min() - rect.Min()) / tileSize), last(glm::ceil((shown.Max() - rect.Min()) / tileSize));
  for (int row = first.y; row < last.y; ++row) {
    for (int column = first.x; column < last.x; ++column) {
      const Vec2 low = rect.Min() + Vec2(column, row) * tileSize;
      const Vec2 high = glm::min(rect.Min() + Vec2(column + 1, row + 1) * tileSize, rect.Max());
      const auto corner = [&](Vec2 at) { return MeshVertex{at, inner.PointAt((at - low) / tileSize), color}; };
      const MeshVertex quad[] = {corner(low), corner({high.x, low.y}), corner(high), corner({low.x, high.y})};
      DrawTextured(*sprite.Picture(), pixelsPerUnit, quad, kQuad);
    }
  }
}

void Painter::DrawCut(const Rect& rect, FillMethod method, float amount, const std::function<void()>& draw) {
  if (amount <= 0) return;
  if (amount >= 1) return draw();
  const auto drawWithin = [&](std::vector<HalfPlane> planes) {
    // There is one set of planes, so `draw` must not call DrawCut itself. It may be called twice,
    // for the two halves of a long sweep.
    cuts = std::move(planes);
    const auto clear = [](std::vector<HalfPlane>* used) { used->clear(); };
    const std::unique_ptr<std::vector<HalfPlane>, decltype(clear)> evenOnError(&cuts);
    draw();
  };
  switch (method) {
    case FillMethod::LeftToRight:
      return drawWithin({{rect.PointAt({amount, 0}), {-1, 0}}});
    case FillMethod::RightToLeft:
      return drawWithin({{rect.PointAt({1 - amount, 0}), {1, 0}}});
    case FillMethod::BottomToTop:
      return drawWithin({{rect.PointAt({0, amount}), {0, -1}}});
    case FillMethod::TopToBottom:
      return drawWithin({{rect.PointAt({0, 1 - amount}), {0, 1}}});
    case FillMethod::Clockwise:
    case FillMethod::CounterClockwise:
      // Two planes keep a wedge of at most half a turn, hence the second draw beyond 0.5.
      // Clockwise at 0.25, `swept` faces up and leaves the top right quarter; at 0.75 the whole
      // right half is drawn, then the lower left quarter.
      const float side = method == FillMethod::Clockwise ? 1 : -1, angle = amount * glm::two_pi<float>();
      const HalfPlane firstHalf{rect.Center(), {side, 0}}, secondHalf{rect.Center(), {-side, 0}};
      const HalfPlane swept{rect.Center(), {-side * std::cos(angle), std::sin(angle)}};
      if (amount <= 0.5f) return drawWithin({firstHalf, swept});
      drawWithin({firstHalf});
      drawWithin({secondHalf, swept});
  }
}

void Painter::DrawFilled(const Sprite& sprite, const Rect& rect, FillMethod method, float amount, const Paint& paint) {
  DrawCut(rect, method, amount, [&] { DrawSprite(sprite, rect, paint); });
}

void Painter::DrawFilledBox(const Rect& rect, const BoxStyle& style, FillMethod method, float amount) {
  DrawCut(rect, method, amount, [&] { DrawBox(rect, style); });
}

void Painter::DrawMesh(const Sprite& sprite, std::span<const MeshVertex> vertices, std::span<const int> indices) {
  // A negative index turns into a huge unsigned one and is caught too. Once this has passed and
  // there are indices, there is at least one vertex, which `mapped[0]` needs.
  if (indices.size() % 3 != 0 || std::ranges::any_of(indices, [&](int i) { return size_t(i) >= vertices.size(); })) {
    throw std::out_of_range("A mesh's indices do not make triangles of its vertices");
  }
  if (!sprite) return DrawSolid(vertices, indices);
  if (indices.empty()) return;

  const Rect bounds = sprite.Bounds();
  std::vector<MeshVertex> mapped(vertices.begin(), vertices.end());
  Rect drawn{mapped[0].position.x, mapped[0].position.y, 0, 0};
  for (MeshVertex& vertex : mapped) {
    vertex.uv = bounds.PointAt(glm::clamp(vertex.uv, 0.0f, 1.0f));
    drawn = drawn.Union({vertex.position.x, vertex.position.y, 0, 0});
  }
  if (!IsVisible(drawn)) return;
  DrawTextured(*sprite.Picture(), PixelsPerUnit() * glm::length(drawn.Size()) / glm::length(bounds.Size()), mapped,
               indices);
}

void Painter::FillRect(const Rect& rect, const Paint& paint) {
  if (!IsVisible(rect)) return;
  const auto [a, b, c, d] = Corners(rect);
  const MeshVertex quad[] = {{a, {}, paint.bottom}, {b, {}, paint.bottom}, {c, {}, paint.top}, {d, {}, paint.top}};
  DrawSolid(quad, kQuad);
}

void Painter::DrawOutlines(std::span<const Outline> outlines, bool filled) {
  const int count = static_cast<int>(outlines.front().points.size());
  std::vector<MeshVertex> vertices;
  vertices.reserve(outlines.size() * (count + 1));
  for (const auto& [points, paint, rect] : outlines) {
    const bool flat = paint.top == paint.bottom;
    // The first point is repeated at the end, which closes the ring. GridIndices treats each
    // outline as a row, so all of them need as many points as the first.
    for (int i = 0; i <= count; ++i) {
      const Vec2 point = points[i % count];
      vertices.push_back({point, point, flat ? paint.top : paint.At((point.y - rect.y) / rect.height)});
    }
  }
  std::vector<int> indices = GridIndices(count + 1, static_cast<int>(outlines.size()));
  if (filled) {
    // In strips from side to side, which the rasteriser fills faster than the slivers of a fan.
    const int first = static_cast<int>(vertices.size()) - count - 1;
    // Eight points give 0 1 7, 1 6 7, 1 2 6, 2 5 6, 2 3 5 and 3 4 5. This needs the mirrored order
    // of RoundedCorners, and leaves out the repeated point.
    for (int low = first, high = first + count - 1; high - low > 1; ++low, --high) {
      indices.insert(indices.end(), {low, low + 1, high});
      if (high - low > 2) indices.insert(indices.end(), {low + 1, high - 1, high});
    }
  }
  DrawSolid(vertices, indices);
}

void Painter::DrawBox(const Rect& rect, const BoxStyle& style) {
  if (rect.IsEmpty() || !IsVisible(rect.Expanded(style.glowWidth))) return;
  const float halfPixel = 0.5f / PixelsPerUnit();
  const float radius = std::min({style.radius, rect.width / 2, rect.height / 2});
  const int steps = StepsPerQuarterTurn((radius + style.glowWidth / 2) * PixelsPerUnit());
  const auto at = [&](float inset, const Paint& paint) {
    return Outline{RoundedCorners(rect, radius, inset, steps), paint, rect};
  };

  // The glow is strongest at the box's edge and drops to clear one pixel further in, so it does
  // not show through a translucent fill.
  if (style.glow.a > 0 && style.glowWidth > 0) {
    const auto glow = [&](float share) { return style.glow.WithAlpha(style.glow.a * share); };
    DrawOutlines(
        std::array{at(-style.glowWidth, Color::kClear), at(-style.glowWidth * 0.66f, glow(0.12f)),
                   at(-style.glowWidth * 0.33f, glow(0.45f)), at(-halfPixel, style.glow), at(halfPixel, Color::kClear)},
        false);
  }
  const bool outlined = style.outline.a > 0 && style.outlineWidth > 0;
  if (style.fill.top.a > 0 || style.fill.bottom.a > 0) {
    // A fill that ends under a solid outline cannot fringe it.
    const float inset = outlined && style.outline.a >= 1 ? style.outlineWidth / 2 : 0;
    // A negative inset lies outside the box. The step from clear to the fill is one pixel wide and
    // smooths the edge.
    DrawOutlines(std::array{at(inset - halfPixel, Color::kClear), at(inset + halfPixel, style.fill)}, true);
  }
  if (outlined) {
    const float width = std::max(style.outlineWidth, 2 * halfPixel);
    DrawOutlines(std::array{at(-halfPixel, Color::kClear), at(halfPixel, style.outline),
                            at(width - halfPixel, style.outline), at(width + halfPixel, Color::kClear)},
                 false);
  }
}

void Painter::FillCircle(Vec2 centre, float radius, const Paint& paint) {
  DrawBox(Rect::FromCenter(centre, Vec2(2 * radius)), {.fill = paint, .radius = radius});
}

void Painter::FillRings(Vec2 centre, std::span<const RingStop> stops) {
  if (stops.size() < 2) return;
  // The first stop sets the rect, the steps and what counts as visible, so it should be the
  // widest. Later radii become insets: 10 and then 4 give 0 and 6.
  const float outer = stops.front().radius;
  const Rect rect = Rect::FromCenter(centre, Vec2(2 * outer));
  if (rect.IsEmpty() || !IsVisible(rect)) return;
  const int steps = StepsPerQuarterTurn(outer * PixelsPerUnit());
  std::vector<Outline> outlines;
  for (const auto& [radius, color] : stops)
    outlines.push_back({RoundedCorners(rect, outer, outer - radius, steps), color});
  DrawOutlines(outlines, false);
}

void Painter::DrawRibbon(std::span<const RibbonPoint> points, float softness) {
  const int count = static_cast<int>(points.size());
  if (count < 2) return;
  const float halfPixel = 0.5f / PixelsPerUnit();
  std::vector<MeshVertex> grid;
  for (int i = 0; i < count; ++i) {
    const auto& [position, width, color] = points[i];
    const Vec2 side = Mitre(points[std::max(i - 1, 0)].position, position, points[std::min(i + 1, count - 1)].position);
    // A softness of 0 leaves just a pixel of fade at each side; 1 shrinks the core to nothing, so
    // the colour fades from the middle.
    const float outer = width / 2 + halfPixel, core = std::max(width / 2 * (1 - softness) - halfPixel, 0.0f);
    // A line a quarter of a pixel wide is drawn with a quarter of its alpha, since the ribbon
    // itself never gets narrower than its fade.
    const Color thinned = color.WithAlpha(color.a * std::min(width / (2 * halfPixel), 1.0f));
    grid.insert(grid.end(), {{position - side * outer, {}, Color::kClear},
                             {position - side * core, {}, thinned},
                             {position + side * core, {}, thinned},
                             {position + side * outer, {}, Color::kClear}});
  }
  DrawSolid(grid, GridIndices(4, count));
}

void Painter::DrawText(const TextLayout& text, const Rect& rect) {
  const TextStyle& style = text.Style();
  const Vec2 origin = text.OriginIn(rect);
  const Rect box{origin.x, origin.y - text.Size().y, text.Size().x, text.Size().y};
  if (text.Glyphs().empty() || !IsVisible(box.Expanded(style.size))) return;

  const float pixelsPerUnit = PixelsPerUnit();
  const auto draw = [&](const TextLayout::PlacedGlyph& placed, const Glyph& glyph, const Paint& paint) {
    // Glyphs are measured in ems, so the font size is their scale. The paint runs from the
    // baseline at 0 to the height of the capitals.
    DrawPicture(glyph, placed.size * pixelsPerUnit, {{placed.size, 0}, {0, placed.size}, origin + placed.position},
                paint, 0, glyph.CapHeight());
  };
  // All outlines first, or each would bite into the letter before it.
  if (style.outlineWidth > 0 && style.outline.a > 0) {
    for (const auto& placed : text.Glyphs()) {
      draw(placed, placed.glyph->Outlined(style.outlineWidth / style.size), style.outline);
    }
  }
  for (const auto& placed : text.Glyphs()) {
    // A letter with a colour of its own still fades with the alpha of the style's top colour.
    draw(placed, *placed.glyph,
         placed.color ? placed.color->WithAlpha(placed.color->a * style.color.top.a) : style.color);
  }
}
