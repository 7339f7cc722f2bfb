#pragma once

#include <memory>

class ItemState;
struct UserModels;

/// Which hero fights this run, and with what.
struct HeroDataConfiguration {
  explicit HeroDataConfiguration(int heroId = 0) : HeroId(heroId) {}

  int HeroId;
  std::shared_ptr<ItemState> EquippedWeapon;
  /// What an arena fighter was built from. Null for the player's own hero, who goes by the player's data.
  std::shared_ptr<const UserModels> Record;
};

/// An actor that is a hero; weapons and skills read their set-up from it.
class IHeroDataConfiguration {
 public:
  virtual ~IHeroDataConfiguration() = default;
  virtual HeroDataConfiguration& GetHeroDataConfiguration() = 0;
};
