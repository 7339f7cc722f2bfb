#pragma once

#include <memory>
#include <string>
#include <vector>

#include "combat/passives/gameplay_passive.h"
#include "combat/units/team_modifiers.h"
#include "config/modes/tower_table.h"
#include "platform/data/asset_ref.h"
#include "platform/scene/transform.h"

/// A room's modifier with a behaviour: it gives each actor of a team a passive, and takes it away again. See
/// docs/passives.md.
class BaseMapMod : public Component, public IMapMod {
 public:
  void Attach(Ref<GameActor> agent) override;
  /// Also stops a passive that has not started yet.
  void Dettach(Ref<GameActor> agent) override;
  void Destroy() override;

 private:
  struct Attachment;
  Task<> Grant(std::shared_ptr<Attachment> attachment);

  AssetRef _passiveRef;
  FIELDS(BaseMapMod, Named("passive", _passiveRef))

  std::vector<std::shared_ptr<Attachment>> agentAttachs;
};

/// What a map modifier does to one actor. Its `Key` is the modifier's id, whose row gives its values. It is pooled, so
/// each use sets all of its state.
class BaseMapModBuffPassive : public BaseGameplayPassive {
 public:
  float GetValue(std::string_view valueName) const override { return buffConfig->GetConfig(valueName); }

 protected:
  void OnInitialize() override;

  const MapBuffModConfig* buffConfig = nullptr;
};

/// The part of a mode's controller whose hazards grow as its enemies do. Thunder falls only under such a controller.
class IEnemyDamageGrowth {
 public:
  virtual ~IEnemyDamageGrowth() = default;
  /// The change to the enemies' attack, as it now stands; null for none.
  virtual ModifierPtr DmgEnemyModifierMap() const = 0;
};

/// Lays the table's modifiers, of either kind, on their teams in this order, until the next room's setup. An unknown id
/// is logged and skipped.
Task<> AttachMapModifiers(std::shared_ptr<TeamManager> teamManager, std::vector<TeamBuffConfig> mods);
