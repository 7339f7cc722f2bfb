#pragma once

#include "platform/data/fields.h"
#include "platform/scene/component.h"

ENUM(MapObjectType, Bomb, Lightning)

/// Something in a room that the battle looks up by its type.
class IMapObject {
 public:
  virtual ~IMapObject() = default;
  virtual MapObjectType Type() const = 0;
  virtual void Init() = 0;
};

/// Marks a place where a map modifier may put a bomb or let lightning strike.
class MapObjectBase : public Component, public IMapObject {
 public:
  MapObjectType Type() const override { return _type; }
  void Init() override {}

 private:
  MapObjectType _type = MapObjectType::Bomb;
  FIELDS(MapObjectBase, Named("kind", _type))
};
