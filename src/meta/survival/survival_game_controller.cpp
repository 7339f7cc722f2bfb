/*
 * Runs a survival battle on top of the timed mode: it narrows the boons to some elements, puts the
 * day's modifiers on the player's team and makes the enemies grow by the clock. Initialize creates
 * two enemy modifiers at zero, SetupTeamForRoom hands them to the enemy team, and FollowSchedules
 * later changes their values as OnExecute passes the rows of the tables. The day's buffs come from
 * SurvivalModeController, which also receives the record of the run when it ends. Practice runs
 * skip the treasures, the base's handling of kills and the record.
 */
#include "meta/survival/survival_game_controller.h"

#include "combat/actors/hero.h"
#include "combat/attributes/agent_attributes.h"
#include "combat/boons/boon_manager.h"
#include "combat/units/team_manager.h"
#include "combat/vitals/agent_vitals.h"
#include "config/core/config_constants.h"
#include "config/core/config_utils.h"
#include "config/core/game_config_value.h"
#include "config/modes/survival_tables.h"
#include "domain/run/battle_data.h"
#include "foundation/logging/debug.h"
#include "gameplay/modes/timed_rows.h"
#include "map/rooms/base_map_configuration.h"
#include "meta/survival/survival_mode_controller.h"
#include "platform/core/scope.h"
#include "platform/math/random.h"
#include "platform/math/scalar.h"
#include "platform/text/format.h"
#include "ui/framework/navigation/scene_loading.h"

REGISTER_COMPONENT(SurvivalGameController)

namespace {

constexpr const char* kView = "GameMode/View/Survival/UISurvivalGameView.prefab";
constexpr int kSurvivalTab = 2;
constexpr size_t kKindsOnOffer = 5;  // plain boons, duos and three elements

const SurvivalScriptableObject& Database() { return *ConfigUtils::GetDatabase<SurvivalScriptableObject>(); }

/// A divisor, so that a setting that is missing counts as 1.
float Balance(const char* setting) {
  const float value = GameConfigValue(setting).FloatValue();
  // Zero and negative settings also become 1, so the divisions in FollowSchedules can neither fail
  // nor turn a growth negative.
  return value > 0 ? value : 1;
}

// Damage and resistance of an element both lead to that element; an attribute without one gives
// nothing.
std::optional<ElementalTag> ElementOf(AttributeType buff) {
  using enum AttributeType;
  switch (buff) {
    case FireDamagePercentage:
    case FireDamageRes:
      return ElementalTag::Fire;
    case PoisonDamagePercentage:
    case PoisonDamageRes:
      return ElementalTag::Poison;
    case LightningDamagePercentage:
    case LightningDamageRes:
      return ElementalTag::Lightning;
    case ColdDamagePercentage:
    case ColdDamageRes:
      return ElementalTag::Cold;
    default:
      return std::nullopt;
  }
}

}  // namespace

void SurvivalGameController::Inject(Scope& scope) {
  TimedGameController::Inject(scope);
  _survivalMode = scope.Resolve<SurvivalModeController>();
}

const RoomLayoutTable& SurvivalGameController::Table() const { return Database(); }

// The last treasure's time is the length of the mode, so the table must have at least one row.
int SurvivalGameController::GameTimeDuration() const { return Database().SurvivalTreasures.back().time; }

Task<> SurvivalGameController::Initialize() {
  BalanceEnemyDamageConst = Balance("Survival_BalanceEnemyDamageConst");
  BalanceEnemyHpConst = Balance("Survival_BalanceEnemyHpConst");
  PopupUtility::ReturnToScreen("ScreenEvent", {kSurvivalTab});
  if (!battleData->IsPractice) SetupSurvivalTreasure(Database().SurvivalTreasures);
  // These must exist before SetupTeamForRoom passes them on. They start at 0, so enemies are
  // unchanged until a schedule's row is reached.
  _dmgEnemyModifierMap = MakeModifier(AttributeType::Attack, MathOperation::AddPercent, 0, this);
  _hpEnemyModifierMap = MakeModifier(AttributeType::HealthMax, MathOperation::AddPercent, 0, this);
  co_await TimedGameController::Initialize();
  co_await PreloadGameView(kView);
  // Read once, after the base has set up the battle. What the hero gains later therefore does not
  // raise the enemies' growth.
  originPlayerHp = hero->attributes->GetMaxHealth();
  originPlayerDamage = hero->attributes->GetAttack();
  hero->vitals->MaxLevelAgent = HeroMaxLevel;
}

void SurvivalGameController::SetupBoon() {
  std::vector<ElementalTag> left{ElementalTag::Fire, ElementalTag::Lightning, ElementalTag::Cold, ElementalTag::Poison};
  const std::vector<ElementalTag> included = SetupBoonRoller(left);
  // SetupBoonRoller takes the chosen elements out of `left`, so the manager is started with one
  // that is not on offer.
  GetBoonManager()->Init(left.front());
  for (const BoonPtr boon : DataLab::GetAll<Boon>()) {
    if (std::ranges::count(included, boon->elementalTag) == 0) GetBoonManager()->RemoveBoon(boon->DbKey());
  }
}

std::vector<ElementalTag> SurvivalGameController::SetupBoonRoller(std::vector<ElementalTag>& left) const {
  // The plain and duo kinds fill two of the five places, which leaves three for elements. With
  // day's buffs for fire and cold, one of lightning and poison is drawn and the other stays in
  // `left`.
  std::vector<ElementalTag> included{ElementalTag::Normal, ElementalTag::Duo};
  const auto include = [&](ElementalTag element) {
    included.push_back(element);
    std::erase(left, element);
  };
  const auto modifiers = ConfigUtils::GetDatabase<MapModifierScriptableObject>();
  for (const std::string& id : _survivalMode->GetBuffPlayer()) {
    // A modifier of another kind, or an id without a config, casts to null and is passed over.
    const auto* buff = dynamic_cast<const MapBuffAttributeConfig*>(modifiers->GetMapModConfig(id));
    if (const auto element = buff ? ElementOf(buff->buffConfig.attribute) : std::nullopt) include(*element);
  }
  while (included.size() < kKindsOnOffer) include(Random::Pick(left));
  return included;
}

Task<> SurvivalGameController::SetupTeamForRoom(int roomIndex) {
  co_await TimedGameController::SetupTeamForRoom(roomIndex);
  co_await BuffPlayer();
  for (const auto& [name, growth] :
       {std::pair("enemy Damage Survival", _dmgEnemyModifierMap), {"enemy Hp Survival", _hpEnemyModifierMap}}) {
    // The pointers are shared, so a later SetValue works on the same modifiers that the team was
    // given.
    teamManager->AddTeamModifiers(std::make_shared<TeamModifier>(name, ConfigConstants::TeamEnemy, growth));
  }
}

Task<> SurvivalGameController::BuffPlayer() {
  std::vector<TeamBuffConfig> day;
  // A day without a debuff has an empty string here, which must not be attached as a modifier.
  if (const std::string& debuff = _survivalMode->GetDebuffPlayer(); !debuff.empty()) {
    day.push_back({ConfigConstants::TeamPlayer, debuff});
  }
  for (const std::string& buff : _survivalMode->GetBuffPlayer()) day.push_back({ConfigConstants::TeamPlayer, buff});
  return AttachMapModifiers(teamManager, std::move(day));
}

Task<> SurvivalGameController::LoadMap() {
  co_await TimedGameController::LoadMap();
  // Kept so that OnExecute need not look the map up in each frame.
  _currentMap = CurrentMap();
}

void SurvivalGameController::OnExecute() {
  TimedGameController::OnExecute();
  UpdateTreasures();
  FollowSchedules();
  if (_currentMap) _currentMap->OnUpdate(BattleTime);
}

void SurvivalGameController::FollowSchedules() {
  using TimedRows::TakeReached;
  // Enemies hit in proportion to the hero's health, and withstand in proportion to his attack.
  if (const auto* row = TakeReached(Database().DamageTimes, _cacheDmgTargetTimeIndex, BattleTime)) {
    // SetValue replaces the former growth instead of adding to it. A row of 2 with 500 health and
    // a divisor of 100 gives 2 * 500 / 100 = 10.
    _dmgEnemyModifierMap->SetValue(row->value * originPlayerHp / BalanceEnemyDamageConst);
    Debug::Log(Format("Enemy add damage modifier: {0}", _dmgEnemyModifierMap->Value()));
  }
  if (const auto* row = TakeReached(Database().HpTimes, _cacheHpTargetTimeIndex, BattleTime)) {
    _hpEnemyModifierMap->SetValue(row->value * originPlayerDamage / BalanceEnemyHpConst);
    Debug::Log(Format("Enemy add hp modifier: {0}", _hpEnemyModifierMap->Value()));
  }
  // Unlike the two growths above, this is experience handed over when the row is reached, not a
  // value that stays in force.
  if (const auto* row = TakeReached(Database().ExpTimes, _cacheExpTargetTimeIndex, BattleTime)) {
    Debug::Log("Hero add experience: " + ToText(row->value));
    LearnExp(Math::ToInt(row->value));
  }
}

void SurvivalGameController::OnEnemyKilled(const BaseEnemy& enemy) {
  if (!battleData->IsPractice) TimedGameController::OnEnemyKilled(enemy);
}

Task<> SurvivalGameController::OnBeforeEnd(BattleResultType battleResult) {
  RecordData.PlayerDamageDeal = DamageDealt();
  // The cast drops the fraction, so 125.9 seconds count as 125. This whole number later picks the
  // best-time chest.
  RecordData.Duration = static_cast<int>(BattleTime);
  // The record is stored before the base goes on with the end of the battle.
  if (!battleData->IsPractice) _survivalMode->AddRecord(RecordData);
  return TimedGameController::OnBeforeEnd(battleResult);
}

RoomReport SurvivalGameController::Report() const {
  RoomReport report = TimedGameController::Report();
  // The suffix keeps practice runs apart from scored ones in the reports.
  if (battleData->IsPractice) report.levelMode += "_practice";
  return report;
}
