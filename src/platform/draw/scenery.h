#pragma once

#include <vector>

#include "platform/draw/drawable.h"
#include "platform/draw/sprite.h"

/// A world's sky and the silhouettes in front of it, filling any view. Its object stands at ground level.
class Backdrop : public Drawable {
 public:
  /// A white silhouette that repeats sideways, its pivot at ground level. Its colour goes on below it.
  struct Layer {
    Sprite sprite;
    Color color;
    float parallax = 0.5f;  // 0 stays with the sky, 1 moves with the ground
    FIELDS(Layer, sprite, color, parallax)
  };

  Backdrop() { sortingLayer = SortingLayer::Backdrop; }

  std::vector<Color> sky;  // evenly from the top of the view to the horizon
  int stars = 0;           // on a 16:9 screen
  Color moon = Color::kClear;
  Color moonGlow = Color::kClear;
  Vec2 moonPosition{13, 5.6f};  // from the middle of the view
  float moonRadius = 3.75f;
  Layer far, middle, near;
  FIELDS(Backdrop, sky, stars, moon, moonGlow, moonPosition, moonRadius, far, middle, near)

  void Draw(Painter& painter) override;

 private:
  void DrawSky(Painter& painter, const Rect& view) const;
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
  FIELDS(Terrain, size, body, turf, turfHeight, tufts)

  void Draw(Painter& painter) override;
};
