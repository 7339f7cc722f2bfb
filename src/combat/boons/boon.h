#pragma once

#include <memory>
#include <string>
#include <vector>

#include "combat/boons/ability.h"
#include "combat/boons/boon_tags.h"
#include "combat/boons/boon_view.h"
#include "config/attributes/attribute_presets.h"
#include "foundation/datalab/data_entity.h"
#include "platform/assets/string_tables.h"
#include "platform/draw/sprite.h"

/// An upgrade that a hero gains for one run: its card, when it may be offered, and in a subclass its numbers and what a
/// pick does. All runs share the one definition. See docs/boons.md.
class Boon : public DataEntity {
 public:
  void Activate(const Ref<IAgent>& originator, const Ref<IAgent>& recipient) const {
    ActivateBoon(originator, recipient);
  }
  /// Runs before every activation.
  void Add(const Ref<IAgent>& recipient) const { AddToManager(recipient); }

  bool IsBoonTierTagBase() const;
  bool IsBoonTierTagUpgrade() const;
  std::string GetLog() const;

  /// The card's texts. The description has the boon's own numbers filled in.
  std::string LocalizedTitle() const { return localizedTitle.Text(); }
  std::string LocalizedDescription() const;
  /// The pictures' names within the atlas "Boon".
  std::string IconName() const;
  std::string CoverName() const;
  /// Its row in a list of held boons.
  BoonViewItemData GetView(int stack) const;

  BoonTypeTag boonTypeTag{};
  BoonTierTag boonTierTag{};
  int maxLevel = 0;  // at which it is no longer offered
  bool canShowAngleRoom = false;
  bool canShowNormalRoom = true;
  float rate = 0;  // its weight in a draw
  int worldUnlock = 0;
  ElementalTag elementalTag{};
  Sprite icon;
  Sprite background;
  Sprite cover;

  // What the hero must hold before a level-up offers it. Each counts boons, not levels, and is off below 1.
  BoonTypeTag typeTagRequip{};
  int quantityTypeTagRequip = 0;
  ElementalTag elementalTagRequip1{};
  int quatityElementalTagRequip1 = 0;
  ElementalTag elementalTagRequip2{};
  int quatityElementalTagRequip2 = 0;
  BoonTierTag tierTagRequip{};
  int quantityTierTagRequip = 0;
  int idRequip = 0;
  int quantityIdRequip = 0;

 protected:
  virtual void ActivateBoon(const Ref<IAgent>& originator, const Ref<IAgent>& recipient) const = 0;
  virtual void AddToManager(const Ref<IAgent>& recipient) const {}

  /// How most boons act: the first pick leaves a record made of these values, and gives true. Later picks keep it.
  template <class Ability, class... Values>
  static bool Grant(const Ref<IAgent>& recipient, const Values&... values) {
    const std::shared_ptr<Ability> held = FindAbility<Ability>(recipient);
    const std::shared_ptr<Ability> ability = held ? held : std::make_shared<Ability>(values...);
    ability->Activate();
    if (!held) recipient->Abilities()->AddAbility(Ability::kSlot, ability);
    return !held;
  }

 private:
  LocalizedString localizedTitle;
  LocalizedString localizedDescription;

  FIELDS(Boon, boonTypeTag, boonTierTag, maxLevel, canShowAngleRoom, canShowNormalRoom, localizedTitle,
         localizedDescription, rate, worldUnlock, elementalTag, icon, background, cover, typeTagRequip,
         quantityTypeTagRequip, elementalTagRequip1, quatityElementalTagRequip1, elementalTagRequip2,
         quatityElementalTagRequip2, tierTagRequip, quantityTierTagRequip, idRequip, quantityIdRequip)
};

using BoonPtr = std::shared_ptr<const Boon>;
using BoonList = std::vector<BoonPtr>;

/// Null, and an error in the log, for an id that is no boon's.
BoonPtr FindBoon(int boonId);

/// A boon whose record takes no values.
template <class Ability, class Base = Boon>
class PlainBoon : public Base {
  void ActivateBoon(const Ref<IAgent>&, const Ref<IAgent>& hero) const override { Boon::Grant<Ability>(hero); }
};

/// A boon that changes a stat with every pick.
class AttributeBoon : public Boon {
 public:
  std::shared_ptr<const AttributeModifierPreset> attributeModifierPreset;

 private:
  void ActivateBoon(const Ref<IAgent>& originator, const Ref<IAgent>& recipient) const override;
  FIELDS(AttributeBoon, attributeModifierPreset)
};

/// A boon that changes several stats with every pick.
class AttributesBoon : public Boon {
 public:
  std::vector<std::shared_ptr<const AttributeModifierPreset>> attributeModifierPresets;

 private:
  void ActivateBoon(const Ref<IAgent>& originator, const Ref<IAgent>& recipient) const override;
  FIELDS(AttributesBoon, attributeModifierPresets)
};
