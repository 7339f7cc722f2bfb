/*
 * Offers blessings of one drawn rarity and keeps records of those taken. The figure's Attach stops
 * the game and calls ShowPopup, which stores the hero and the answer callback and rolls the offer;
 * a pick then updates the record, grants the blessing and answers with its id, on which the figure
 * leaves and reports. The service holds a single hero and callback, so it serves one offer at a
 * time. Records are shared with the granted blessings, so they are updated in place.
 */
#include "map/events/valkyrie_stage.h"

#include "combat/actors/character.h"
#include "combat/valkyrie/base_valkyrie.h"
#include "config/core/config_utils.h"
#include "foundation/math/random_utils.h"
#include "platform/core/scope.h"
#include "ui/framework/navigation/screen_navigator.h"

REGISTER_COMPONENT(ValkyrieService)
REGISTER_COMPONENT(ValkyrieGameEventStage)

namespace {

/// The blessing that a run can hold only once, at whatever rarity.
constexpr int kUniqueBlessing = static_cast<int>(ValkyrieType::Valhala);

const GameEventStageScriptableObject& Table() { return *ConfigUtils::GetDatabase<GameEventStageScriptableObject>(); }

}  // namespace

std::vector<ValkyrieBoonConfig> ValkyrieService::Roll(int count, ItemRarity& rarity) {
  const RarityRateConfig* drawn = MathUtils::RandomWeight(Table().ValkyriteRateConfig, &RarityRateConfig::rate);
  // The caller's rarity is left untouched here, so it says nothing about an empty result.
  if (!drawn) return {};
  rarity = drawn->rarity;

  const bool holdsUnique = std::ranges::count(valkyrieRuntime, kUniqueBlessing, &ValkyrieRuntime::id) > 0;
  std::vector<ValkyrieBoonConfig> candidates;
  for (const ValkyrieBoonConfig& blessing : Table().ValkyrieBoon) {
    if (blessing.HasRarity(rarity) && !(holdsUnique && blessing.id == kUniqueBlessing)) candidates.push_back(blessing);
  }
  // The request is capped at what is there: a count of 3 with 2 candidates asks for 2. If Random
  // gives no value, all the candidates are returned.
  return MathUtils::Random(candidates, std::min<int>(count, candidates.size())).value_or(candidates);
}

Task<Ref<BaseValkyrie>> ValkyrieService::PickValkyrie(ValkyrieBoonConfig config, ItemRarity rarity,
                                                      Ref<GameActor> agent) {
  // A repeated pick of the same id and rarity finds its old record and adds to that stack, while
  // another rarity of the same blessing gets a record of its own. The stack is raised first, so
  // the grant already sees the new number.
  const std::shared_ptr<ValkyrieRuntime> record = RecordOf(config.id, rarity);
  ++record->stack;
  return ValkyrieExtensions::GrantValkyrie(record, agent.As<Character>(), resolver);
}

Task<> ValkyrieService::ShowPopup(Ref<GameActor> gameActor, std::function<void(int)> acceptConstract) {
  // Stored before the roll, because the empty offer below answers through it too.
  callbackfinish = std::move(acceptConstract);
  actor = std::move(gameActor);
  PopupValkyrieDataSource offer;
  offer.boons = Roll(Table().ValkyrieEventConfig.at(0).boonCount, offer.rarity);
  if (offer.boons.empty()) {
    if (callbackfinish) callbackfinish(-1);
    return {};
  }
  offer.onPick = [self = Ref(this)](const ValkyrieBoonConfig& config, ItemRarity rarity) {
    self->OnPickValkyrie(config, rarity);
  };
  return ScreenNavigator::ContainerManager()->LoadModalAsync("PopupValkyrieEventStage", {offer});
}

std::vector<BoonViewItemData> ValkyrieService::GetCurrentValkyries() const {
  std::vector<BoonViewItemData> views;
  for (const auto& record : valkyrieRuntime) {
    const ValkyrieBoonConfig* blessing = Table().GetValkyrieBoonConfig(record->id);
    // A record whose id is not in the table gets no view, but stays in the run.
    if (!blessing) continue;
    const PassiveRarityConfig texts = blessing->GetRarity(record->rarity);
    views.push_back({.icon = "Event_" + blessing->name,
                     .background = "CVIconValkyrie_bg",
                     .stack = record->stack,
                     .title = texts.GetTitle(),
                     .description = texts.GetDescription(),
                     .isRarity = true,
                     .rarity = record->rarity});
  }
  return views;
}

std::vector<ValkyrieRuntime> ValkyrieService::GetValkyrieRuntimes() const {
  std::vector<ValkyrieRuntime> records;
  // Copies go out, so changing the result does not change the live records.
  for (const auto& record : valkyrieRuntime) records.push_back(*record);
  return records;
}

void ValkyrieService::SetRuntimes(std::vector<ValkyrieRuntime> list) {
  std::vector<std::shared_ptr<ValkyrieRuntime>> records;
  // Saved values are written into the record that RecordOf finds, so a blessing that already
  // points to it sees them. Putting new objects in the list would cut that tie.
  for (const ValkyrieRuntime& saved : list) *records.emplace_back(RecordOf(saved.id, saved.rarity)) = saved;
  // Records that the saved list does not name drop out here.
  valkyrieRuntime = std::move(records);
}

void ValkyrieService::Inject(Scope& scope) { resolver = scope; }

void ValkyrieService::OnPickValkyrie(const ValkyrieBoonConfig& config, ItemRarity rarity) {
  // The record is updated before this call returns, so the callback below already finds the pick
  // among the run's blessings.
  PickValkyrie(config, rarity, actor).Forget();
  if (callbackfinish) callbackfinish(config.id);
}

std::shared_ptr<ValkyrieRuntime> ValkyrieService::RecordOf(int id, ItemRarity rarity) {
  for (const auto& record : valkyrieRuntime) {
    if (record->id == id && record->rarity == rarity) return record;
  }
  return valkyrieRuntime.emplace_back(std::make_shared<ValkyrieRuntime>(ValkyrieRuntime{.rarity = rarity, .id = id}));
}

Task<> ValkyrieGameEventStage::Attach(Ref<IAgent> agent) {
  co_await BaseEventStage::Attach(agent);
  co_await _valkyrie->ShowPopup(agent.As<GameActor>(), [self = Ref(this)](int id) { self->OnAcceptConstract(id); });
}

void ValkyrieGameEventStage::Inject(Scope& scope) {
  // The base needs its own services as well: Dettach uses the event service, and ReportChoice the
  // battle data.
  BaseEventStage::Inject(scope);
  _valkyrie = scope.Resolve<IValkyrieService>();
}

void ValkyrieGameEventStage::OnAcceptConstract(int id) {
  // Also runs with -1 when there was nothing to offer, which restarts the time that Attach
  // stopped.
  Dettach().Forget();
  ReportChoice("vakyrie_event", id);
}
