#pragma once

#include <algorithm>
#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "combat/actors/base_enemy.h"
#include "combat/actors/hero.h"
#include "combat/attributes/agent_attributes.h"
#include "combat/texts/damage_text_manager.h"
#include "combat/units/team_manager.h"
#include "combat/units/unit_manager.h"
#include "combat/vitals/agent_vitals.h"
#include "config/core/config_constants.h"
#include "foundation/pools/pool_manager.h"
#include "movement/body/character_actor.h"
#include "platform/audio/audio.h"
#include "platform/core/bus.h"
#include "platform/core/scope.h"
#include "platform/draw/world_text.h"
#include "platform/physics/collider_2d.h"
#include "support/add_template.h"
#include "support/player_test.h"
#include "support/tap_key.h"

/// A test in an empty battle: the shipped tables, a new player, a scope, the pools, the unit manager with both teams,
/// and a floor whose top is at y = 0. Register a service with `scope` before spawning what needs it.
class BattleTest : public PlayerTest {
 protected:
  BattleTest() {
    PoolManager::Initialize(scope, *SceneObject::Create("Pools"));
    scope->RegisterInstance(units);
    units->Inject(*scope);
    units->SetUp(TeamManager::ForBattle());
    AddWall({0, -2}, {400, 4});
  }

  static Ref<BoxCollider2D> AddWall(Vec2 center, Vec2 size) {
    const Ref<SceneObject> wall = SceneObject::Create("Wall");
    wall->SetLayer(Layers::Wall);
    wall->GetTransform().SetPosition(Vec3(center, 0));
    const Ref<BoxCollider2D> box = wall->AddComponent<BoxCollider2D>();
    box->size = size;
    return box;
  }

  /// On its feet, facing right and ready to react. It has an attack of 100 and 600 health, and lands no critical hits,
  /// so that its damage can be foretold.
  Ref<Hero> SpawnHero(float x = 0, std::string key = "Hero_Sword") {
    const Ref<Hero> hero = Await(units->SpawnPlayer(std::move(key), {x, 0, 0})).As<Hero>();
    hero->Initialize();
    hero->attributes->Initialize();
    SetStat(hero, AttributeType::Attack, 100);
    SetStat(hero, AttributeType::HealthMax, 600);
    SetStat(hero, AttributeType::CriticalChance, 0);
    hero->vitals->Initialize();
    units->teamManager->AddActor(ConfigConstants::TeamPlayer, hero);
    Run(0.1);
    return hero;
  }

  /// Its spawn protection is over when this returns.
  Ref<BaseEnemy> SpawnEnemy(float x = 5, std::string key = "TargetEnemy") {
    const Ref<BaseEnemy> enemy = Await(units->SpawnEnemy(std::move(key), {x, 0, 0})).As<BaseEnemy>();
    Run(0.25);
    return enemy;
  }

  Ref<BaseEnemy> SpawnSturdyEnemy(float x, float health = 1e6f, std::string key = "TargetEnemy") {
    const Ref<BaseEnemy> enemy = SpawnEnemy(x, std::move(key));
    SetStat(enemy, AttributeType::HealthMax, health);
    enemy->vitals->SetHealth(health);
    return enemy;
  }

  /// Presses the attack key, and waits `gap` seconds after each press.
  void PressAttack(int presses, double gap = 0.3) {
    for (int press = 0; press < presses; ++press) {
      TapKey(Control::J);
      Run(gap);
    }
  }

  static float Stat(const Ref<IAgent>& agent, AttributeType type) {
    return agent->Attributes()->GetModifiedValue(type);
  }
  static void SetStat(const Ref<IAgent>& agent, AttributeType type, float value) {
    agent->Attributes()->OverrideBase(type, value);
  }

  static CalculatedDamage Hit(const Ref<IAgent>& source, const Ref<IAgent>& target, float value,
                              DamageType element = DamageType::Kinetic, SourceDamage kind = SourceDamageType::Weapon) {
    return target->Vitals()->TakeDamage(Damage(value, element, source, target, kind));
  }
  static void Kill(const Ref<IAgent>& killer, const Ref<IAgent>& target) { Hit(killer, target, 1e8f); }

  /// How many of the hits are of that kind.
  static int CountHits(const auto& hits, SourceDamageType kind) {
    return std::ranges::count(hits, kind, [](const Damage& hit) { return hit.SourceDamage.sourceType; });
  }

  /// Every such message from now on.
  template <class Message>
  const std::deque<Message>& Listen() {
    const auto heard = std::make_shared<std::deque<Message>>();
    Bus::Subscribe<Message>([heard](const Message& message) { heard->push_back(message); });
    return *heard;
  }

  /// What the floating texts say, oldest first. Their pool takes a few frames to load.
  static std::vector<std::string> FloatingTexts() {
    std::vector<std::string> texts;
    for (const Ref<FloatingText>& text : DamageTextManager::LiveTexts()) texts.push_back(text->valueText->text);
    return texts;
  }
  /// How many of the recent sounds have a name that begins like this.
  static int Heard(std::string_view prefix) {
    return std::ranges::count_if(Audio::RecentSounds(), [&](const auto& name) { return name.starts_with(prefix); });
  }

  const std::shared_ptr<Scope> scope = std::make_shared<Scope>();
  const Ref<UnitManager> units = Make<UnitManager>();
};
