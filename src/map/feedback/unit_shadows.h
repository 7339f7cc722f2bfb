#pragma once

#include "platform/draw/drawable.h"

class Character;
class UnitManager;

/// The shadows of all fighters, each on the ground below it. One shrinks and fades as its fighter rises, which shows
/// where he will land.
class UnitShadows : public Drawable {
 public:
  UnitShadows();

  void Inject(Scope& scope) override;
  void Draw(Painter& painter) override;

 private:
  void DrawShadow(Painter& painter, const Character& unit) const;

  float reach = 16;  // the height from which none is seen
  FIELDS(UnitShadows, reach)

  Ref<UnitManager> unitManager;
};
