#include <filesystem>
#include <set>

#include "ai/enemy_test.h"
#include "config/campaign/campaign_table.h"
#include "config/core/config_utils.h"
#include "map/rooms/base_map_configuration.h"
#include "map/rooms/room_plan.h"
#include "movement/physics/collider_component.h"
#include "platform/assets/assets.h"
#include "platform/core/paths.h"
#include "platform/draw/drawable.h"
#include "platform/math/random.h"
#include "platform/scene/scenes.h"
#include "platform/storage/files.h"

namespace {

namespace fs = std::filesystem;

/// How an enemy differs from the usual. Its file in cases/ is optional.
struct EnemyCase {
  float seconds = 40;  // for each thing that it must do
  float spawnHeight = 0;
  bool moves = true;
  bool hurtsHero = true;
  bool shoots = false;                  // although it is not of the type `Range`
  std::set<std::string> unusedActions;  // classes for which this room gives no occasion
  FIELDS(EnemyCase, seconds, spawnHeight, moves, hurtsHero, shoots, unusedActions)
};

// Whether these get a turn depends on the room.
const std::set<std::string> kOccasional{"AIFallAction", "AIDoNothingAction", "AIMoveAndPatrolAction", "AIGetHurtAction",
                                        "LeapAfterHeroAction"};

// The dummy of the test scenes, and what a boss wakes for one blow at a time.
const std::set<std::string> kNotInBattles{"TargetEnemy", "1203_Summon", "2106_Summon", "3019_Hat"};

std::vector<std::string> EnemyKeys() {
  std::vector<std::string> keys;
  for (const auto& file : fs::directory_iterator(Paths::Assets() / "templates/enemies")) {
    const std::string key = file.path().stem();
    if (file.is_regular_file() && !kNotInBattles.contains(key)) keys.push_back(key);
  }
  std::ranges::sort(keys);
  return keys;
}

class EveryEnemy : public EnemyTest, public testing::WithParamInterface<std::string> {
 protected:
  EveryEnemy() {
    AddWalls(-40, 40);
    AddWall({0, 42}, {88, 4});
    const auto room = SceneObject::Create("Room")->AddComponent<BaseMapConfiguration>();
    room->cornerMap = {{-40, 0, 0}, {40, 0, 0}, {-40, 40, 0}, {40, 40, 0}};
    const auto file = Files::Read(Paths::Assets() / "../tests/ai/enemies/cases" / (GetParam() + ".json"));
    if (file) FromJson(Json::Parse(*file), expected, JsonStyle::Asset);
  }

  /// The hero tries every distance in turn, so that each attack finds its range.
  bool FightUntil(const std::function<bool()>& condition) {
    for (float time = 0; time < expected.seconds; time += 4) {
      constexpr std::array kPlaces{0, 8, -14, -8, 20, 0};
      hero->characterActor->Teleport(Vec3(kPlaces[rounds++ % kPlaces.size()], 0, 0));
      const auto healedAndDone = [&] {
        hero->vitals->SetHealth(hero->vitals->GetHealthMax());
        Watch();
        return condition();
      };
      if (RunUntil(healedAndDone, 4)) return true;
    }
    return false;
  }

  void Watch() {
    for (const Ref<BaseEnemy>& enemy : units->enemiesLife) {
      const Vec3 feet = enemy->characterActor->Position();
      if (enemy->IsOffField()) continue;
      if (std::abs(feet.x) > 40 || feet.y < -0.5f || feet.y > 40) strayedTo = feet;
    }
    for (const Ref<Drawable>& drawable : Scenes::FindComponents<Drawable>()) {
      if (drawable->Owner().Path().find("arning") != std::string::npos) warnedAt = Clock::Time();
    }
    if (hitBoxes) WatchHitBoxes();
  }

  /// Each blow comes as its warning ends, also the second of a clip.
  void WatchHitBoxes() {
    for (const Ref<BaseEnemy>& enemy : units->enemiesLife) {
      for (const Ref<Collider2D>& box : enemy->GetComponentsInChildren<Collider2D>()) {
        const bool isOn = box->IsActiveAndEnabled() && box->Owner().Layer() == Layers::Damage;
        bool& wasOn = hitBoxes->try_emplace(box.Get(), isOn).first->second;
        if (std::exchange(wasOn, isOn) || !isOn) continue;
        EXPECT_LT(Clock::Time() - warnedAt, 0.4) << box->Owner().name << " strikes long after the warning";
      }
    }
  }

  /// What has left the pools and is showing.
  static std::vector<std::string> Showing() {
    std::vector<std::string> names;
    for (const Ref<SceneObject>& root : Scenes::Roots()) {
      if (!root->IsActive() || root->tag == "Player") continue;
      for (const Ref<Drawable>& drawable : root->GetComponentsInChildren<Drawable>()) {
        names.push_back(drawable->Owner().Path());
      }
    }
    return names;
  }

  /// The classes of those that it must get to.
  std::set<std::string> ActionsOf(const Ref<BaseEnemy>& enemy) const {
    std::set<std::string> types;
    for (const auto& set : enemy->brain->Behavior()->ActionSets()) {
      for (const auto& action : set->Actions()) types.insert(TypeNameOf(*action));
    }
    std::erase_if(types, [&](const std::string& type) {
      return kOccasional.contains(type) || expected.unusedActions.contains(type) || type.find("Death") != type.npos;
    });
    return types;
  }

  void LiveAndDie(const Ref<BaseEnemy>& enemy, const std::deque<Damage>& hits) {
    const Rental life(&enemy->Owner());
    std::set<std::string> unused = ActionsOf(enemy);
    unused.erase(Doing(enemy));
    hitBoxes.emplace();
    Subscriptions watching;
    watching += enemy->brain->OnCurrentActionChanged.Subscribe([&](Ref<ActionBase>, Ref<ActionBase> next) {
      if (next) unused.erase(TypeNameOf(*next));
    });
    // A shot takes its time to cross the room.
    const float lead = expected.shoots || HasFlag(enemy->enemyType, EnemyType::Range) ? 6 : 1;
    const bool hasOneAttack = !HasFlag(enemy->enemyType, EnemyType::Elite) && enemy->enemyType != EnemyType::Boss;
    watching += Bus::Subscribe<Damage>([&](const Damage& hit) {
      if (hit.Target != hero || hit.Value == 0 || hit.IsDOT) return;
      EXPECT_LT(Clock::Time() - warnedAt, lead) << "a hit without a warning";
      if (hasOneAttack && !enemy->vitals->IsDead) damages.insert(hit.Value);
    });
    const auto hitsOnHero = [&] {
      return std::ranges::count_if(hits, [&](const Damage& hit) { return hit.Target == hero && !hit.IsDOT; });
    };
    const auto hurtsHeroAgain = [&] {
      return !expected.hurtsHero || FightUntil([&, before = hitsOnHero()] { return hitsOnHero() > before; });
    };

    const Vec3 start = enemy->characterActor->Position();
    EXPECT_TRUE(hurtsHeroAgain());
    EXPECT_TRUE(FightUntil([&] { return unused.empty(); })) << "Never ran: " << testing::PrintToString(unused);
    if (expected.moves)
      EXPECT_TRUE(FightUntil([&] { return glm::distance(enemy->characterActor->Position(), start) > 1; }));

    // With the hero in a corner, charges and leaps end at the wall.
    RunUntil([&] { return hero->characterActor->Teleport(Vec3(39, 0, 0)), Watch(), !life; }, 15);

    // One that blows itself up is gone by now.
    if (life && expected.hurtsHero) {
      EXPECT_TRUE(
          FightUntil([&] { return enemy->brain->currentAction() && enemy->brain->currentAction()->_priority == 1; }));
      Run(0.2);
      Hit(hero, enemy, 1);
      EXPECT_TRUE(hurtsHeroAgain()) << "after a hit in mid-attack";
    }
    // Over and over, for shields, spells of immunity and offspring.
    EXPECT_TRUE(FightUntil([&] {
      for (const Ref<IAgent>& living : units->GetEnemies()) {
        if (living.As<Component>()->Owner().IsActive()) Kill(hero, living);
      }
      return !life && Showing().empty();
    })) << "Left behind: "
        << testing::PrintToString(Showing());
  }

  EnemyCase expected;
  Ref<Hero> hero;
  size_t rounds = 0;
  double warnedAt = -100;
  std::optional<std::map<const Collider2D*, bool>> hitBoxes;  // whether each was on, while that is watched
  std::optional<Vec3> strayedTo;
  std::set<float> damages;
};

TEST_P(EveryEnemy, FightsAndDiesTwiceFromThePool) {
  hero = SpawnHero();
  SetStat(hero, AttributeType::HealthMax, 1e6f);
  const std::deque<Damage>& hits = Listen<Damage>();
  // A pool of one, so that the second life is the same object's.
  Await(PoolManager::PrePool(GetParam(), 1));

  Ref<BaseEnemy> first;
  // The second time it is wounded, since it may fight in another way below half its health.
  for (const float health : {1.f, 0.4f}) {
    SCOPED_TRACE(health);
    const Ref<BaseEnemy> enemy = Await(units->SpawnEnemy(GetParam(), {14, expected.spawnHeight, 0})).As<BaseEnemy>();
    ASSERT_TRUE(enemy && enemy->brain);
    if (!first) first = enemy;
    EXPECT_TRUE(enemy == first);
    enemy->vitals->SetHealth(enemy->vitals->GetHealthMax() * health);
    LiveAndDie(enemy, hits);
  }
  EXPECT_LE(damages.size(), 1u) << testing::PrintToString(damages);
  EXPECT_FALSE(strayedTo) << "It left the room for " << strayedTo->x << ", " << strayedTo->y;
}

/// As when the player abandons a run: the hero goes, and then all that was about to meet him.
TEST_P(EveryEnemy, LogsNoErrorWhicheverActionTheRunIsLeftIn) {
  constexpr int kTimes = 5;
  std::map<std::string, int> left{{"all", 0}};
  for (bool isFirst = true; !left.empty(); isFirst = false) {
    hero = SpawnHero();
    SetStat(hero, AttributeType::HealthMax, 1e6f);
    const Ref<BaseEnemy> enemy = Await(units->SpawnEnemy(GetParam(), {14, expected.spawnHeight, 0})).As<BaseEnemy>();
    if (isFirst) {
      left.clear();
      for (const std::string& action : ActionsOf(enemy)) left[action] = kTimes;
    }
    if (!FightUntil([&] { return left.contains(Doing(enemy)); })) break;  // The rest comes only once, or lasts a frame.
    const std::string action = Doing(enemy);
    SCOPED_TRACE(action);
    if (--left[action] == 0) left.erase(action);
    Run(Random::Range(0.f, 10.f));
    hero->Owner().DestroyNow();
    for (const Ref<BaseEnemy>& other : std::exchange(units->enemies, {})) {
      if (other && other->Owner().IsActive()) other->Owner().DestroyNow();
    }
    units->enemiesLife.clear();
    units->enemiesCanHitMark.clear();
    Step(2);
    PoolManager::DespawnAll();
    Step(2);
  }
}

INSTANTIATE_TEST_SUITE_P(Shipped, EveryEnemy, testing::ValuesIn(EnemyKeys()),
                         [](const auto& info) { return info.param; });

/// The bosses that play a script, whose moves spawn things and take away their weight.
std::vector<std::string> BossKeys() {
  std::vector<std::string> keys = EnemyKeys();
  std::erase_if(keys, [](const std::string& key) { return !key.starts_with('3') || key < "3004" || key == "3010"; });
  return keys;
}

class EveryBoss : public EveryEnemy {};

TEST_P(EveryBoss, LeavesNothingBehindWhicheverMoveItDiesIn) {
  hero = SpawnHero();
  SetStat(hero, AttributeType::HealthMax, 1e6f);
  Await(PoolManager::PrePool(GetParam(), 1));
  std::set<std::string> left{"all"};
  for (bool isFirst = true; !left.empty(); isFirst = false) {
    const Ref<BaseEnemy> boss = Await(units->SpawnEnemy(GetParam(), {14, expected.spawnHeight, 0})).As<BaseEnemy>();
    if (isFirst) left = ActionsOf(boss);
    Run(0.1);
    EXPECT_TRUE(boss->characterActor->GetColliderComponent().GetCollider().IsActiveAndEnabled());
    ASSERT_TRUE(FightUntil([&] { return left.contains(Doing(boss)); }))
        << "Never ran: " << testing::PrintToString(left);
    SCOPED_TRACE(Doing(boss));
    left.erase(Doing(boss));
    Run(Random::Range(0.1f, 1.5f));
    EXPECT_TRUE(FightUntil([&] {
      for (const Ref<IAgent>& living : units->GetEnemies()) {
        if (living.As<Component>()->Owner().IsActive()) Kill(hero, living);
      }
      return Showing().empty();
    })) << testing::PrintToString(Showing());
  }
}

INSTANTIATE_TEST_SUITE_P(Shipped, EveryBoss, testing::ValuesIn(BossKeys()),
                         [](const auto& info) { return info.param; });

TEST_F(EnemyTest, SomewhereThePlayerMeetsEveryEnemyAndEveryTrap) {
  const auto campaign = ConfigUtils::GetDatabase<CampaignScriptableObject>();
  std::string rooms;
  // The pools of the survival rooms and of the other modes, what enemies call up themselves, and each scenery's trap.
  for (const char* folder :
       {"tables/campaign", "tables/modes", "templates/enemies", "scenery", "templates/rooms/parts"}) {
    for (const auto& file : fs::directory_iterator(Paths::Assets() / folder)) {
      if (file.is_regular_file()) rooms += Files::Read(file.path()).value();
    }
  }
  for (int world = 0; world < campaign->WorldCount(); ++world) {
    for (const RoomConfigData& room : campaign->GetWorldRoomConfigData(world)->rooms) {
      rooms += FromJson<RoomPlan>(Assets::LoadJson(room.worldName)["room"], JsonStyle::Asset).Expand().Dump();
    }
  }
  const auto placed = [&](const std::string& key) { return rooms.find('"' + key + '"') != rooms.npos; };

  // The Mire Mother's brood comes from her split.
  for (const std::string& enemy : EnemyKeys()) {
    EXPECT_TRUE(placed(enemy == "3003" ? "3002" : enemy)) << enemy << " is in no room of a world and in no pool";
  }
  for (const auto& file : fs::directory_iterator(Paths::Assets() / "templates/rooms/parts")) {
    const std::string part = file.path().stem();
    EXPECT_TRUE(!part.starts_with("trap_") || placed(part)) << part;
  }
}

}  // namespace
