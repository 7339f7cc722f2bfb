#pragma once

#include <optional>
#include <vector>

#include "platform/draw/drawable.h"
#include "platform/draw/sprite.h"

/// Something that moves by itself within the scenery, and repeats sideways with it. Its movements can be combined.
struct MovingPart {
  /// `spacing` is from one to the next, and `tint` its colour, unless the part has its own.
  void Draw(Painter& painter, float spacing, Color tint) const;

  Sprite sprite;
  Vec2 at{0, 0};
  float scale = 1;
  std::optional<Color> color;  // the layer's, unless given
  bool behind = false;         // the layer's silhouette, not in front of it
  float every = 0;             // its own distance to the next, if any
  float period = 4;            // seconds until it moves in the same way again
  float start = 0;             // the share of the period that it is ahead
  int waves = 1;               // how often it sways, swings and is squeezed in a period
  Vec2 sway{0, 0};             // so far to either side
  float swing = 0;             // so many degrees to either side
  Vec2 squeeze{0, 0};          // the share of its size that it loses and regains: at 2 it turns over
  float turns = 0;             // whole ones in a period, counter-clockwise
  Vec2 travel{0, 0};           // so far in a period. If that is as far as to the next, it never jumps back
  Vec2 shown{0, 1};            // the share of the period in which it is there. It opens and shuts like an eye
  FIELDS(MovingPart, sprite, at, scale, color, behind, every, period, start, waves, sway, swing, squeeze, turns, travel,
         shown)
};

/// A world's sky and the silhouettes in front of it, filling any view. Its object stands at ground level.
class Backdrop : public Drawable {
 public:
  /// A white silhouette that repeats sideways, its pivot at ground level. Its colour goes on below it.
  struct Layer {
    Sprite sprite;
    Color color;
    float parallax = 0.5f;          // 0 stays with the sky, 1 moves with the ground
    std::vector<MovingPart> parts;  // from the middle of the silhouette's foot
    FIELDS(Layer, sprite, color, parallax, parts)
  };

  Backdrop() { sortingLayer = SortingLayer::Backdrop; }

  std::vector<Color> sky;  // evenly from the top of the view to the horizon
  int stars = 0;           // on a 16:9 screen
  Color moon = Color::kClear;
  Color moonGlow = Color::kClear;
  Vec2 moonPosition{13, 5.6f};  // from the middle of the view
  float moonRadius = 3.75f;
  Layer far, middle, near;
  Layer hung;  // in front of the others, its pivot at the top of the view wherever that is
  FIELDS(Backdrop, sky, stars, moon, moonGlow, moonPosition, moonRadius, far, middle, near, hung)

  void Draw(Painter& painter) override;

 private:
  void DrawSky(Painter& painter, const Rect& view) const;
  static void DrawLayer(Painter& painter, const Rect& view, const Layer& layer, Vec2 foot, bool fillBelow);
};

/// The look of ground, a ledge or a wall. Its object is at the middle of the top edge.
class Terrain : public Drawable {
 public:
  Terrain() { sortingLayer = SortingLayer::Ground; }

  Vec2 size{12, 1.1f};
  BoxStyle body;
  Color turf = Color::kClear;  // the strip along the top
  float turfHeight = 0.38f;
  Sprite tufts;  // white, repeated along the top in the turf's colour
  Sprite face;   // repeated over the body below the turf, from the middle and the top
  Color faceColor;
  bool isDeep = false;  // the face goes on downwards: every second row hangs upside down, and darkness swallows it
  std::vector<MovingPart> parts;  // in front of the face, from the middle of the top
  Sprite hem;                     // white, hung along the lower edge
  Color hemColor;
  FIELDS(Terrain, size, body, turf, turfHeight, tufts, face, faceColor, isDeep, parts, hem, hemColor)

  void Draw(Painter& painter) override;

 private:
  void DrawFace(Painter& painter, const Rect& rect) const;
};
