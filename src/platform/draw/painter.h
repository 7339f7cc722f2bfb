#pragma once

#include <functional>
#include <span>
#include <vector>

#include "platform/data/enum.h"
#include "platform/data/fields.h"
#include "platform/draw/affine.h"
#include "platform/draw/draw_list.h"
#include "platform/math/color.h"
#include "platform/math/rect.h"

class Picture;
class Sprite;
class TextLayout;
class TextureAtlas;

ENUM(Blend, Normal, Additive)
ENUM(FillMethod, LeftToRight, RightToLeft, BottomToTop, TopToBottom, Clockwise, CounterClockwise)

/// A colour that runs from the top of a shape to its bottom. In data: a colour, [top, bottom], or a paint's name.
struct Paint {
  Color top{1, 1, 1, 1};
  Color bottom{1, 1, 1, 1};

  Paint() = default;
  Paint(Color flat) : top(flat), bottom(flat) {}
  Paint(Color top, Color bottom) : top(top), bottom(bottom) {}
  /// "gold", "#ffe08a" or "#ffe08a,#f59e2b". Throws on anything else.
  static Paint Parse(std::string_view text);

  /// 0 is the bottom and 1 the top.
  Color At(float height) const;
  bool operator==(const Paint&) const = default;
};

void ReadJson(const Json& json, Paint& paint, JsonReader& reader);
Json WriteJson(const Paint& paint, JsonWriter& writer);

/// A change of colour that a tint cannot make: the hit flash, a status glow, the grey of something locked.
struct Look {
  Color wash{0, 0, 0, 0};  // covers the picture with this colour, by its alpha
  Color glow{0, 0, 0, 0};  // is added to the picture, by its alpha
  bool grey = false;
};

/// A panel, button, bar or disc. Lengths are in the units it is drawn in.
struct BoxStyle {
  Paint fill;
  float radius = 0;  // half the shorter side or more makes a pill or a circle
  Color outline{0, 0, 0, 0};
  float outlineWidth = 0;  // lies inside the box
  Color glow{0, 0, 0, 0};  // a dark one is a shadow
  float glowWidth = 0;     // lies outside the box
  FIELDS(BoxStyle, fill, radius, outline, outlineWidth, glow, glowWidth)
};

/// A corner of a textured triangle. `uv` runs from (0, 0) at the sprite's bottom left to (1, 1).
struct MeshVertex {
  Vec2 position;
  Vec2 uv;
  Color color{1, 1, 1, 1};
};

/// A point along a ribbon.
struct RibbonPoint {
  Vec2 position;
  float width = 1;
  Color color{1, 1, 1, 1};
};

/// The colour at one radius of a radial gradient.
struct RingStop {
  float radius;
  Color color;
};

/// Turns sprites, shapes and text into one frame's triangles. Everything is y up; with the identity transform,
/// coordinates are screen pixels from the bottom left. Later drawing covers earlier drawing.
class Painter {
 public:
  /// What applies to everything drawn. Change it freely inside a `Save`.
  struct State {
    Affine transform;
    Color tint{1, 1, 1, 1};
    Blend blend = Blend::Normal;
    Look look;
    Rect clip;  // screen pixels
  };

  /// Puts the state back when it goes out of scope: `const auto saved = painter.Save();`
  class [[nodiscard]] Saved {
   public:
    explicit Saved(Painter& painter) : painter(painter), state(painter.state) {}
    Saved(const Saved&) = delete;
    ~Saved() { painter.state = state; }

   private:
    Painter& painter;
    State state;
  };

  /// `list` may have fewer pixels than the screen (the render scale).
  Painter(DrawList& list, TextureAtlas& atlas, Vec2 screenSize);

  Saved Save() { return Saved(*this); }
  /// Makes `local` the space that is drawn in.
  void Apply(const Affine& local) { state.transform = state.transform * local; }
  void Tint(Color color);
  /// Narrows the clip to the upright screen box around `rect`.
  void Clip(const Rect& rect);
  /// False when nothing inside `rect` could show.
  bool IsVisible(const Rect& rect) const;
  /// The box around all that can show, in the space that is drawn in.
  Rect VisibleRect() const;

  /// With its pivot at the origin, at its size in world units.
  void DrawSprite(const Sprite& sprite, const Paint& paint = {});
  /// Stretched over `rect`.
  void DrawSprite(const Sprite& sprite, const Rect& rect, const Paint& paint = {});
  /// Stretched over `rect` except for the sprite's border, which is drawn `borderScale` units to an SVG unit.
  void DrawSliced(const Sprite& sprite, const Rect& rect, float borderScale = 1, const Paint& paint = {});
  /// Repeated over `rect` from its bottom left. Tiles meet without a seam, so their outer edges are hard.
  void DrawTiled(const Sprite& sprite, const Rect& rect, Vec2 tileSize, Color color = {});
  /// The share `amount` of a sprite stretched over `rect`. Radial fills start at the top.
  void DrawFilled(const Sprite& sprite, const Rect& rect, FillMethod method, float amount, const Paint& paint = {});
  /// Triangles, textured unless `sprite` is none.
  void DrawMesh(const Sprite& sprite, std::span<const MeshVertex> vertices, std::span<const int> indices);

  /// With hard edges: for skies and veils.
  void FillRect(const Rect& rect, const Paint& paint);
  void DrawBox(const Rect& rect, const BoxStyle& style);
  /// The share `amount` of a box, as for `DrawFilled`.
  void DrawFilledBox(const Rect& rect, const BoxStyle& style, FillMethod method, float amount);
  void FillCircle(Vec2 centre, float radius, const Paint& paint);
  /// A radial gradient between circles, the largest first.
  void FillRings(Vec2 centre, std::span<const RingStop> stops);
  /// A band through the points. `softness` is the share of its width that fades out; at 0 the edges are just smooth.
  void DrawRibbon(std::span<const RibbonPoint> points, float softness = 0);

  /// Aligned inside `rect`, which should have the size that the text was laid out for.
  void DrawText(const TextLayout& text, const Rect& rect);

  State state;

 private:
  struct Outline;
  /// Keeps what lies on the side of a line that `normal` points to.
  struct HalfPlane {
    Vec2 point, normal;
  };

  float PixelsPerUnit() const;
  void DrawPicture(const Picture& picture, float pixelsPerUnit, const Affine& placement, const Paint& paint,
                   float paintBottom, float paintTop);
  /// Here `uv` is a point of the picture, in its own units.
  void DrawTextured(const Picture& picture, float pixelsPerUnit, std::span<const MeshVertex> vertices,
                    std::span<const int> indices);
  void DrawSolid(std::span<const MeshVertex> vertices, std::span<const int> indices);
  /// Joins each outline to the next, and fills the last if `filled`.
  void DrawOutlines(std::span<const Outline> outlines, bool filled);
  void DrawCut(const Rect& rect, FillMethod method, float amount, const std::function<void()>& draw);
  /// `light` adds the look's wash and glow in place of the vertices' own colours.
  void Emit(int page, Vec2 uvOrigin, Vec2 uvScale, bool light, std::span<const MeshVertex> vertices,
            std::span<const int> indices);

  DrawList& list;
  TextureAtlas& atlas;
  Affine screenToTarget;
  std::vector<HalfPlane> cuts;  // while a fill is drawn
};
