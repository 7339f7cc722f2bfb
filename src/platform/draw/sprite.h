#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/data/fields.h"
#include "platform/math/rect.h"
#include "platform/math/vector.h"

class SvgPicture;

/// Replaces colours in a sprite's SVG: {"#3a4a8c": "#8c3a3a"}.
using Palette = std::map<std::string, std::string>;

/// A named picture, or none. Cheap to copy, and nothing is rasterised until it is drawn. In data it is its name:
///
///     "effects/ring"        the element with id "ring" of assets/sprites/effects.svg
///     "Item/sword"          the entry "sword" of assets/sprites/Item.json
///     "icon:broadsword"     an icon of the icon set, in white
///     "icon:flame|fire"     the same with a paint of assets/draw/paints.json, or "|#ffd36b,#ff5a2b"
class Sprite {
 public:
  Sprite() = default;
  Sprite(std::string name, std::shared_ptr<const SvgPicture> picture);

  /// Throws when nothing has that name. The empty name gives none.
  static Sprite Get(std::string_view name);
  /// None when nothing has that name.
  static Sprite Find(std::string_view name);

  explicit operator bool() const { return picture != nullptr; }
  bool operator==(const Sprite& other) const { return picture == other.picture; }

  const std::string& Name() const { return name; }
  Sprite Recoloured(const Palette& palette) const;

  /// The picture's box around its pivot, y up, in the units of its SVG (canvas units for UI art).
  Rect Bounds() const;
  Vec2 Size() const;
  /// SVG units to one world unit.
  float PixelsPerUnit() const;
  /// `Bounds` in world units.
  Rect WorldBounds() const;
  /// The edge that nine-slice drawing leaves unstretched, across and down, in SVG units.
  Vec2 Border() const;

  const SvgPicture* Picture() const { return picture.get(); }

 private:
  std::string name;
  std::shared_ptr<const SvgPicture> picture;
};

void ReadJson(const Json& json, Sprite& sprite, JsonReader& reader);
Json WriteJson(const Sprite& sprite, JsonWriter& writer);

/// The sprites that share the first part of their name: those of one SVG file and of the JSON sheets beside it.
/// As an asset in assets/atlases/ it is `{"name": "Item"}`.
class SpriteAtlas {
 public:
  SpriteAtlas() = default;
  /// Takes "Item", or that name with any extension. Throws when there is no such atlas.
  explicit SpriteAtlas(std::string_view key);

  /// None when the atlas has no sprite of that name.
  Sprite GetSprite(std::string_view spriteName) const;
  std::vector<std::string> SpriteNames() const;

 private:
  void AfterLoad() const;

  std::string name;
  FIELDS(SpriteAtlas, name)
};
