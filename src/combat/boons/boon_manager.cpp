/*
 * Keeps the boons that a hero holds and the pool from which new ones are offered. Init fills the
 * pool from the database. Picks arrive as bus messages and pass through AddAndActive into the held
 * list, and a level-up pick then takes kinds that are full out of the pool. The offer methods
 * filter the pool, or a list given to them, by what is held. A record's activationCount is its
 * level, and its passiveCount is the part of it that the player did not pick, which a saved run
 * leaves out.
 */
#include "combat/boons/boon_manager.h"

#include <algorithm>

#include "combat/actors/hero.h"
#include "combat/boons/boon_handlers.h"
#include "combat/boons/boon_ids.h"
#include "combat/valkyrie/valkyrie_service_interface.h"
#include "config/core/config_utils.h"
#include "config/tables/game_config_table.h"
#include "domain/player/player_data.h"
#include "domain/records/analytics_record.h"
#include "domain/records/campaign_record.h"
#include "domain/run/battle_data.h"
#include "foundation/logging/debug.h"
#include "platform/core/bus.h"
#include "platform/core/scope.h"
#include "platform/math/random.h"

REGISTER_COMPONENT(BoonManager)

namespace {

constexpr int kOnboardingRuns = 3;

/// How many boons of a kind a hero may hold.
struct KindLimit {
  BoonTypeTag kind;
  int count;
};
// Kinds that are not listed have no limit. The count is of boons, not levels, so one spirit at
// level 3 still leaves room for a second.
constexpr KindLimit kLimits[] = {{BoonTypeTag::Dash, 1}, {BoonTypeTag::Spirit, 2}, {BoonTypeTag::Strike, 1}};

bool Has(const auto& list, const auto& value) { return std::ranges::find(list, value) != std::ranges::end(list); }

bool OpensARun(BoonTypeTag kind) {
  using enum BoonTypeTag;
  return kind == Early || kind == Dash || kind == Strike || kind == Spirit;
}

/// The elements that a new player has yet to meet.
bool IsHeldBack(ElementalTag element, int runCount) {
  // Run 0 lacks poison and cold, run 1 lacks only poison, and from run 2 on nothing is held back.
  return (element == ElementalTag::Poison && runCount <= 1) || (element == ElementalTag::Cold && runCount == 0);
}

template <class Tag>
int CountTagged(const std::vector<BoonRuntimePtr>& boons, Tag Boon::* field, Tag tag) {
  // The member pointer binds last, so this reads the field of the definition that the record
  // points to.
  return static_cast<int>(std::ranges::count(boons, tag, [&](const auto& held) { return *held->boonPreset.*field; }));
}

template <class Tag>
int SumLevels(const std::vector<BoonRuntimePtr>& boons, Tag Boon::* field, const std::vector<Tag>& tags) {
  int levels = 0;
  for (const BoonRuntimePtr& held : boons) {
    // Counts levels where CountTagged counts boons: a dash at level 3 adds 3 here and 1 there.
    if (Has(tags, *held->boonPreset.*field)) levels += held->activationCount;
  }
  return levels;
}

}  // namespace

void BoonManager::Inject(Scope& scope) {
  objectResolver = &scope;
  // May be null. Init then takes the mode to be Campaign and does not reseed.
  battleData = scope.TryResolve<BattleData>();
}

void BoonManager::OnBind() {
  if (!agent) agent = GetComponentInParent<Hero>();
  // The hero may sit above or below this object. One that was set beforehand is kept.
  if (!agent) agent = GetComponentInChildren<Hero>();
  if (!agent && GetTransform().Parent()) Debug::LogError("Boon Manager must be attached to a Hero");
}

void BoonManager::OnCreate() {
  // From here, so that passives that count boons hear of a pick after it has been applied.
  Bus::Subscribe<BoonSelected>(this, &BoonManager::HandleBoonSelected);
  Bus::Subscribe<BoonPerk>(this, &BoonManager::HandleBoonPerk);
}

void BoonManager::Init(ElementalTag elementalRemove) {
  // Has to come before the draw of an element below, so that the same GlobalSeed leaves out the
  // same element.
  if (battleData && battleData->AngleBoonRollSeed != 0) Random::Reseed(static_cast<uint32_t>(battleData->GlobalSeed));
  const int runCount = PlayerData::Manager().CampaignRoammingData->runCount;
  const int worldUnlock = PlayerData::Manager().CampaignRoammingData->WorldUnlock;
  OnboardingBoonEnabled = IsOnBoardingBoonEnabled(runCount, worldUnlock);

  // In the guided runs the element is still drawn, but the filter below does not use it.
  if (elementalRemove == ElementalTag::Normal) elementalRemove = static_cast<ElementalTag>(Random::Range(1, 5));
  Debug::Log(fmt::format("elemental remove {0}", elementalRemove));

  const auto config = ConfigUtils::GetDatabase<GameConfigScriptableObject>();
  const GameMode gameMode = battleData ? battleData->gameMode : GameMode::Campaign;
  boonsConfig.clear();
  for (const BoonPtr boon : DataLab::GetAll<Boon>()) {
    const bool lacksElement =
        OnboardingBoonEnabled ? IsHeldBack(boon->elementalTag, runCount) : boon->elementalTag == elementalRemove;
    if (lacksElement || boon->worldUnlock > worldUnlock || !config->IsBoonAvaible(gameMode, boon->DbKey())) continue;
    // Crafter stays out of the pool, but it can still be given by id or offered from a specific
    // list, as both look it up in the database.
    if (boon->DbKey() != BoonIds::_69Crafter) boonsConfig.push_back(boon);
  }
}

bool BoonManager::IsOnBoardingBoonEnabled(int runCount, int worldUnlock) {
  // Accounts from before the guided runs came in never get them.
  const auto created = DateTime::TryParse(PlayerData::Manager().AnalyticsRoamingData->createdDate);
  // A date that cannot be parsed does not rule the account out; the run count and the world then
  // decide alone.
  if (created && created->Date() < DateTime::Utc(2024, 12, 19)) return false;
  // With the limit of 3, the guided runs are those with a runCount of 0, 1 or 2, and only while
  // worldUnlock is 0.
  return runCount < kOnboardingRuns && worldUnlock < 1;
}

void BoonManager::RemoveBoon(int boonId) {
  std::erase_if(boons, [=](const BoonRuntimePtr& held) { return held->boonId == boonId; });
  std::erase_if(boonsConfig, [=](const BoonPtr& boon) { return boon->DbKey() == boonId; });
}

void BoonManager::RemoveBoonTypeTag(BoonTypeTag typeTag) {
  std::erase_if(boonsConfig, [=](const BoonPtr& boon) { return boon->boonTypeTag == typeTag; });
}

void BoonManager::HandleBoonSelected(const BoonSelected& message) {
  // A pick for a hero that has since been destroyed is still not a pick for everyone.
  if (message.agent == Ref<IAgent>() || message.agent.As<Hero>() == agent) OnBoonSelected(message);
}

void BoonManager::HandleBoonPerk(const BoonPerk& message) {
  // A perk is meant for a team, not for one hero. One that is already held is ignored, so a
  // repeated perk does not raise its level.
  if (agent->vitals->TeamId() != message.TeamId || HasBoonId(message.BoonId)) return;
  OnBoonSelected({.BoonId = message.BoonId, .boonIncomeSource = BoonIncomeSource::Passive});
}

void BoonManager::OnBoonSelected(const BoonSelected& boonSelected) {
  AddAndActive(boonSelected.BoonId, boonSelected.boonIncomeSource);
  if (boonSelected.IsLevelUp) {
    for (const auto [kind, count] : kLimits) {
      // Runs after the pick has been applied, so the new boon is counted. The whole kind leaves
      // the pool, including the boon just picked: after a first dash, the pool offers no dash
      // again, not even to raise that one.
      if (CountBoonTypeTag(kind) >= count) RemoveBoonTypeTag(kind);
    }
  }
  // Comes last, so that a handler finds the boon already held and at its new level.
  BoonHandlers::Attach(boonSelected.BoonId, objectResolver, agent);
}

bool BoonManager::Add(const BoonPtr& preset, BoonIncomeSource incomeSource) {
  if (!preset) return false;
  auto runtime = std::make_shared<BoonRuntime>(agent, preset, incomeSource);
  // Stands before the check for a held boon on purpose of order: it runs on every pick, while the
  // new record is kept only on the first. Later picks drop it, so the first record keeps its level
  // and its income source.
  runtime->AddToTarget(agent);
  if (HasBoonId(runtime->boonId)) return false;
  boons.push_back(std::move(runtime));
  return true;
}

void BoonManager::Activate(int boonId) {
  if (const BoonRuntimePtr held = GetBoonRuntime(boonId)) held->ApplyToTarget(agent);
}

void BoonManager::AddAndActive(const BoonPtr& preset, BoonIncomeSource incomeSource) {
  if (!preset) return;
  Add(preset, incomeSource);
  Activate(preset->DbKey());
  // Add has made sure that there is a record. The count lets GetUserSelectedBoons tell these
  // levels from the player's own.
  if (incomeSource == BoonIncomeSource::Passive) ++GetBoonRuntime(preset->DbKey())->passiveCount;
}

BoonRuntimePtr BoonManager::GetBoonRuntime(int boonId) const {
  // The first match is the only one, since Add refuses a second record for the same id.
  const auto found = std::ranges::find(boons, boonId, &BoonRuntime::boonId);
  return found == boons.end() ? nullptr : *found;
}

int BoonManager::GetActivationCount(int boonId) const {
  const BoonRuntimePtr held = GetBoonRuntime(boonId);
  return held ? held->activationCount : 0;
}

std::vector<BoonRuntimePtr> BoonManager::GetBoons(BoonIncomeSource incomeSource) const {
  std::vector<BoonRuntimePtr> found = boons;
  // The source is that of the first gain: a boon that came passively and was picked later is still
  // listed as Passive.
  std::erase_if(found, [=](const BoonRuntimePtr& held) { return held->incomeSource != incomeSource; });
  return found;
}

std::vector<int> BoonManager::GetBoonIds() const {
  std::vector<int> ids;
  for (const BoonRuntimePtr& held : boons) ids.push_back(held->boonId);
  return ids;
}

BoonPtr BoonManager::GetBoonConfig(int boonId) const {
  const auto found = std::ranges::find(boonsConfig, boonId, &Boon::DbKey);
  return found == boonsConfig.end() ? nullptr : *found;
}

int BoonManager::GetCurrentAgentLevel() const { return agent->attributes->GetLevel(); }

int BoonManager::GetBoonCount(const std::vector<BoonTypeTag>& tag) const {
  return SumLevels(boons, &Boon::boonTypeTag, tag);
}

int BoonManager::GetBoonCount(const std::vector<ElementalTag>& tag) const {
  return SumLevels(boons, &Boon::elementalTag, tag);
}

int BoonManager::CountBoonTypeTag(BoonTypeTag boonTypeTag) const {
  return CountTagged(boons, &Boon::boonTypeTag, boonTypeTag);
}

int BoonManager::CountBoonElementalTag(ElementalTag elementalTag) const {
  return CountTagged(boons, &Boon::elementalTag, elementalTag);
}

int BoonManager::CountBoonTierTag(BoonTierTag tierTag) const { return CountTagged(boons, &Boon::boonTierTag, tierTag); }

BoonList BoonManager::GetBoonCanRandomNormal(const std::vector<int>& excludeBoonIds) {
  // Changes the pool itself, not just this offer, which is why the method is not const.
  std::erase_if(boonsConfig, [&](const BoonPtr& boon) { return Has(excludeBoonIds, boon->DbKey()); });
  return LevelUpCandidates(boonsConfig);
}

BoonList BoonManager::GetBoonCanRandomNormalWithSpecificConfig(const std::vector<int>& boonIds) const {
  BoonList among;
  for (const int boonId : boonIds) {
    if (BoonPtr boon = FindBoon(boonId)) among.push_back(std::move(boon));
  }
  Debug::Log(fmt::format("boonsConfig: {0}", among.size()));
  BoonList candidates = LevelUpCandidates(std::move(among));
  // These boons come from the database and not from the pool, so the removal of full kinds at a
  // level-up has not touched them and the limits must be checked here.
  std::erase_if(candidates, [this](const BoonPtr& boon) { return IsNotAllowBoon(*boon); });
  return candidates;
}

BoonList BoonManager::GetBoonCanRandomAngle() const {
  BoonList candidates = boonsConfig;
  // Requirements, kind limits and the rule for the first offer are not applied here; beyond being
  // in the pool, only the room flag and the level count.
  std::erase_if(candidates, [this](const BoonPtr& boon) { return !boon->canShowAngleRoom || IsAtMaxLevel(*boon); });
  return candidates;
}

bool BoonManager::IsNotAllowBoon(const Boon& boon) const {
  const auto limit = std::ranges::find(kLimits, boon.boonTypeTag, &KindLimit::kind);
  return limit != std::end(kLimits) && CountBoonTypeTag(limit->kind) >= limit->count;
}

BoonList BoonManager::LevelUpCandidates(BoonList among) const {
  int levels = 0;
  for (const BoonRuntimePtr& held : boons) levels += held->activationCount;
  // Preselected boons are subtracted so that they do not end the opening: with 2 levels held and 2
  // preselected the result is 0, and only opening kinds are offered. After one more pick it is 1,
  // and the other kinds may follow.
  const bool early = levels - boonPreselected < 1;
  std::erase_if(among, [&](const BoonPtr& boon) {
    return !boon->canShowNormalRoom || IsAtMaxLevel(*boon) || !MeetsRequirements(*boon) ||
           (early && !OpensARun(boon->boonTypeTag));
  });
  return among;
}

bool BoonManager::MeetsRequirements(const Boon& boon) const {
  // A quantity of 0 is met by any count, so the tag requirements need no switch. The id does need
  // one, because idRequip is 0 when unset and the hero need not hold boon 0.
  return CountBoonTypeTag(boon.typeTagRequip) >= boon.quantityTypeTagRequip && MeetsElementRequirements(boon) &&
         CountBoonTierTag(boon.tierTagRequip) >= boon.quantityTierTagRequip &&
         (boon.quantityIdRequip < 1 || HasBoonId(boon.idRequip));
}

bool BoonManager::MeetsElementRequirements(const Boon& boon) const {
  using namespace BoonOnboardingConfig;
  const auto holds = [&](int first, int second) {
    // The boon's own quantities only switch each requirement on; the thresholds passed in decide
    // how many boons are needed.
    return (boon.quatityElementalTagRequip1 < 1 || CountBoonElementalTag(boon.elementalTagRequip1) >= first) &&
           (boon.quatityElementalTagRequip2 < 1 || CountBoonElementalTag(boon.elementalTagRequip2) >= second);
  };
  if (!OnboardingBoonEnabled) return holds(boon.quatityElementalTagRequip1, boon.quatityElementalTagRequip2);
  if (boon.boonTypeTag == BoonTypeTag::Duo) {
    return holds(OB_quatity_elemental_tag_requip1_duo, OB_quatity_elemental_tag_requip2_duo);
  }
  // In the guided runs fixed thresholds replace the boon's own for Duo and Super. A Super needs
  // only its first element, as a threshold of 0 is met by any count, and the other kinds need
  // none.
  return boon.boonTypeTag != BoonTypeTag::Super || holds(OB_quatity_elemental_tag_requip1_super, 0);
}

bool BoonManager::IsAtMaxLevel(const Boon& boon) const {
  const BoonRuntimePtr held = GetBoonRuntime(boon.DbKey());
  // With a maxLevel of 3, a boon held at level 2 may be offered once more and one at level 3 may
  // not. A boon that is not held passes.
  return held && held->activationCount >= boon.maxLevel;
}

std::vector<BoonViewItemData> BoonManager::GetBoonsView(BoonIncomeSource incomeSource) const {
  return GetBoonsView(GetBoons(incomeSource));
}

std::vector<BoonViewItemData> BoonManager::GetBoonsViewFromSelectUser() const {
  const std::vector<BoonSave> picks = GetUserSelectedBoons();
  std::vector<BoonRuntimePtr> picked;
  for (const BoonSave& pick : picks) picked.push_back(GetBoonRuntime(pick.boonId));
  std::vector<BoonViewItemData> views = GetBoonsView(picked);
  // Views come in the order of the picks with the blessings after them, so the index matches only
  // up to picks.size(). The stack is replaced because the view was made with the full level,
  // passive part included.
  for (size_t i = 0; i < picks.size(); ++i) views[i].stack = picks[i].boonLevel;
  return views;
}

std::vector<BoonViewItemData> BoonManager::GetBoonsView(const std::vector<BoonRuntimePtr>& boonRuntimes) const {
  std::vector<BoonViewItemData> views;
  for (const BoonRuntimePtr& held : boonRuntimes) views.push_back(held->boonPreset->GetView(held->activationCount));
  // Without a scope or the service, the list simply ends with the boons.
  if (const auto valkyrieService = objectResolver ? objectResolver->TryResolve<IValkyrieService>() : nullptr) {
    std::ranges::move(valkyrieService->GetCurrentValkyries(), std::back_inserter(views));
  }
  return views;
}

std::vector<BoonSave> BoonManager::GetUserSelectedBoons() const {
  std::vector<BoonSave> saves;
  for (const BoonRuntimePtr& held : boons) {
    // A boon gained once passively and picked twice has 3 activations and 1 passive, so 2 are
    // saved.
    const int picks = held->activationCount - held->passiveCount;
    // A boon first gained by the player's choice is saved even with 0 picks, as when it was added
    // but not yet activated.
    if (picks > 0 || held->incomeSource == BoonIncomeSource::UserSelected) saves.push_back({held->boonId, picks});
  }
  return saves;
}

Ref<BoonManager> BoonExtensions::GetBoonManager(const Ref<IAgent>& boonAgent) {
  const Ref<Hero> hero = boonAgent.As<Hero>();
  return hero ? hero->boonManager : nullptr;
}
