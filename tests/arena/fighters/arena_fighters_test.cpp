#include <gmock/gmock.h>

#include "ai/arena/hero_brain.h"
#include "ai/enemy_test.h"
#include "arena/fighters/arena_agent_manager.h"
#include "arena/fighters/arena_hero_factory.h"
#include "arena/fighters/bot_powers.h"
#include "arena/fighters/hero_battle_data.h"
#include "combat/passives/passive_source_handler.h"
#include "combat/skills/active_skill_manager.h"
#include "combat/boons/boon_manager.h"
#include "domain/messages/boon_messages.h"
#include "config/equipment/base_equipment.h"
#include "domain/items/item_state.h"
#include "platform/assets/instantiate.h"
#include "platform/math/random.h"
#include "support/logged.h"

namespace {

constexpr int kFirstWeapon = 40000;

class ArenaFightersTest : public EnemyTest {
 protected:
  ArenaFightersTest() {
    AddWalls(-16, 16);
    units->teamManager = nullptr;
  }

  ArenaPvpBotProfileConfig& Bots() {
    Await(ConfigUtils::GetLoadTask<ArenaPvpBotProfileConfig>("Data-ArenaPvpBotProfileConfig.asset", nullptr));
    return Table<ArenaPvpBotProfileConfig>();
  }

  static UserModels Fighter(int weapon, int heroId = 1, int level = 20) {
    UserModels record{.UserId = "someone", .Hero = {.HeroId = heroId, .HeroLevel = level, .HeroStar = 1, .SkillTree = 5}};
    for (const auto& [slot, key] : {std::pair(EquipmentType::Weapon, weapon), {EquipmentType::Armor, 41007}}) {
      UserEquipmentModels item;
      item.DbKey = key;
      item.Rarity = ItemRarity::Rare;
      item.Level = level / 2;
      item.EquipmentType = slot;
      record.Inventory.Equipments.push_back(item);
    }
    return record;
  }

  Ref<Hero> Enter(bool isPlayer, const UserModels& record) {
    return Await(Bring(agents, factory, isPlayer, std::make_shared<HeroBattleData>(record)));
  }
  /// In one go, because a hero must have his weapon before his first frame.
  static Task<Ref<Hero>> Bring(Ref<ArenaAgentManager> agents, ArenaHeroFactory factory, bool isPlayer,
                               std::shared_ptr<HeroBattleData> build) {
    const WeaponType weapon = build->Weapon()->Definition().weaponType;
    const Ref<Hero> hero = isPlayer ? co_await agents->SpawnPlayer(weapon, {-8, 0, 0})
                                    : co_await agents->SpawnOpponent(weapon, {8, 0, 0});
    const auto stats = factory.InitAgent(build, hero->attributes->GetPreset());
    co_await agents->Initialize(hero, build, stats, build->EquippedItems());
    co_await factory.InitRunePassive(build, &hero->HandlerPassive());
    co_await factory.InitEquipmentPassive(build, &hero->HandlerPassive());
    co_return hero;
  }

  void Begin() {
    for (const auto& [hero, other] : {std::pair(agents->Player, agents->Opponent), {agents->Opponent, agents->Player}}) {
      hero->GetComponent<HeroBrain>()->Initialize();
      hero->GetComponent<HeroBrain>()->SetTarget(other);
    }
    Run(0.5);
    SetFighting(true);
  }
  void SetFighting(bool on) {
    for (const Ref<Hero>& hero : {agents->Player, agents->Opponent}) {
      hero->GetComponent<BlackBoard>()->SetBool(GameWorldIds::BattleStarted, on);
    }
  }
  bool IsOver() const { return agents->Player->vitals->IsDead || agents->Opponent->vitals->IsDead; }

  ArenaHeroFactory factory{scope};
  const Ref<ArenaAgentManager> agents = Instantiate<ArenaAgentManager>("ArenaAgentManager", {.scope = scope.get(), .active = true});
};

TEST_F(ArenaFightersTest, BotsShowTheirTruePower) {
  ArenaPvpBotProfileConfig fixed;
  const auto& shipped = Bots();
  std::string powers;
  bool areTrue = true;
  for (const auto list : {&ArenaPvpBotProfileConfig::m_SilverBot, &ArenaPvpBotProfileConfig::m_GoldBot,
                          &ArenaPvpBotProfileConfig::m_DiamonBot, &ArenaPvpBotProfileConfig::m_ChallengeBot}) {
    fixed.*list = shipped.*list;
  }
  BotPowers::FixPower(fixed);
  for (const auto list : {&ArenaPvpBotProfileConfig::m_SilverBot, &ArenaPvpBotProfileConfig::m_GoldBot,
                          &ArenaPvpBotProfileConfig::m_DiamonBot, &ArenaPvpBotProfileConfig::m_ChallengeBot}) {
    for (size_t bot = 0; bot < (fixed.*list).size(); ++bot) {
      const UserPowerModels& power = (fixed.*list)[bot].Power;
      const UserPowerModels& shown = (shipped.*list)[bot].Power;
      areTrue &= power.Attack == shown.Attack && power.Health == shown.Health;
      powers += fmt::format("[{}, {}], ", power.Attack, power.Health);
    }
  }
  EXPECT_TRUE(areTrue) << "The table of bot profiles should have these \"powers\": " << powers;
}

class Measure : public ArenaFightersTest, public testing::WithParamInterface<int> {};
TEST_P(Measure, Duel) {
  const int a = GetParam() / 100 % 10, b = GetParam() / 10 % 10, seed = GetParam() % 10;
  const int heroA = (a + b + seed * 3) % 10, heroB = heroA;
  const std::vector<SerializeUserBotModels>* tiers[] = {&Bots().m_SilverBot, &Bots().m_GoldBot, &Bots().m_DiamonBot, &Bots().m_ChallengeBot};
  const SerializeUserBotModels& bot = (*tiers[seed % 4])[(a + b) % 4];
  const auto fighter = [&](int weapon) {
    UserModels record = bot.ToUserModels();
    record.Hero.HeroId = heroA;
    record.Inventory.Equipments[0].DbKey = kFirstWeapon + weapon;
    return record;
  };
  Enter(true, fighter(a));
  Enter(false, fighter(b));
  Random::Reseed(seed * 977 + 13 + a * 7 + b);
  const int boons = getenv("BOONS") ? atoi(getenv("BOONS")) : 3;
  agents->Player->boonManager->Init(ElementalTag::Normal);
  for (int i = 0; i < boons; ++i) {
    const auto list = agents->Player->boonManager->GetBoonCanRandomNormal({29, 35, 42, 37, 51, 52, 55, 56,57,58, 62, 66, 68, 69, 73, 78, 80, 85, 90, 93});
    const int id = Random::Pick(list)->DbKey();
    printf("BOON %d ", id);
    for (const auto& h : {agents->Player, agents->Opponent}) h->boonManager->OnBoonSelected({.BoonId = id, .IsLevelUp = true});
  }
  int skills[2] = {}, weaponHits[2] = {};
  Bus::Subscribe<Damage>(this->scope.get(), [&](const Damage& hit) {
    const int side = hit.Source == agents->Opponent;
    (hit.SourceDamage.sourceType == SourceDamageType::Weapon ? weaponHits : skills)[side]++;
  });
  int casts[2] = {};
  agents->Player->activeSkillManager->OnActiveSkill.Subscribe([&](bool on) { casts[0] += on; });
  agents->Opponent->activeSkillManager->OnActiveSkill.Subscribe([&](bool on) { casts[1] += on; });
  for (auto h : {agents->Player, agents->Opponent}) agents->ResetAll(h, false);
  Begin();
  const float start = Clock::Time();
  RunUntil([&] { return IsOver(); }, 120);
  const float time = Clock::Time() - start;
  const float p = agents->Player->vitals->GetHealthPercent(), o = agents->Opponent->vitals->GetHealthPercent();
  printf("\nMEASURE %d %d %d %d %d %.1f %.2f %.2f hits %d %d casts %d %d\n", a, b, seed, heroA, heroB, time, p, o, weaponHits[0], weaponHits[1], casts[0], casts[1]);
}
std::vector<int> All() { std::vector<int> v; for (int a=0;a<8;++a) for (int b=0;b<8;++b) for (int s=0;s<3;++s) v.push_back(a*100+b*10+s); return v; }
INSTANTIATE_TEST_SUITE_P(All, Measure, testing::ValuesIn(All()));

}  // namespace
