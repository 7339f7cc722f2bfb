/*
 * Creates blessings and attaches them to a character. `GrantValkyrie` first looks for a held
 * blessing under a key made of name and rarity, and stacks that one if it finds it; otherwise it
 * goes through `Create`, as `AttachValkyrie` does without looking. An id that is not in the table
 * throws.
 */
#include "combat/valkyrie/base_valkyrie.h"

#include <stdexcept>

#include "combat/actors/character.h"
#include "combat/passives/passive_source_handler.h"
#include "config/core/config_utils.h"
#include "config/stage_events/stage_event_table.h"
#include "domain/run/game_progress.h"
#include "platform/assets/instantiate.h"
#include "platform/core/scope.h"

void BaseValkyrie::SetData(PassiveRarityConfig config) {
  _config = std::move(config);
  OnLoadSuccess();
}

namespace ValkyrieExtensions {
namespace {

const ValkyrieBoonConfig& Blessing(int id) {
  const auto* blessing = ConfigUtils::GetDatabase<GameEventStageScriptableObject>()->GetValkyrieBoonConfig(id);
  if (!blessing) throw std::out_of_range(fmt::format("There is no blessing {}", id));
  return *blessing;
}

Task<Ref<BaseValkyrie>> Create(int id, ItemRarity rarity, std::string key, std::shared_ptr<ValkyrieRuntime> runtime,
                               Ref<Character> target, Ref<Scope> resolver) {
  // Waiting on the target's token stops the creation if the target is destroyed while the asset
  // loads.
  co_await Assets::Fetch(Blessing(id).path).WithCancellation(target->DestroyToken());
  const auto blessing =
      Instantiate<BaseValkyrie>(Blessing(id).path, {.parent = target->GetTransform(), .scope = resolver.Get()});
  // Key, numbers and record all go in before `Attach`. A stat blessing attaches the modifier that
  // `SetData` makes it build, and Valhala's first entry goes to the record.
  blessing->Key = std::move(key);
  blessing->SetData(Blessing(id).GetRarity(rarity));
  blessing->SetRuntime(std::move(runtime));
  co_await target->HandlerPassive().Attach(blessing);
  co_return blessing;
}

}  // namespace

Task<Ref<BaseValkyrie>> GrantValkyrie(std::shared_ptr<ValkyrieRuntime> runtime, Ref<Character> target,
                                      Ref<Scope> resolver) {
  const std::string key = fmt::format("Valkyrie{}_{}", Blessing(runtime->id).name, runtime->rarity);
  if (const auto held = target->HandlerPassive().GetPassive<BaseValkyrie>(key)) {
    // The held blessing keeps the record that it was created with and does not take over this
    // `runtime`.
    held->OverwriteStack();
    co_return held;
  }
  co_return co_await Create(runtime->id, runtime->rarity, key, runtime, target, resolver);
}

Task<Ref<IPassive>> AttachValkyrie(int id, ItemRarity rarity, Ref<Character> target, Ref<Scope> resolver) {
  co_return co_await Create(id, rarity, "", nullptr, target, resolver);
}

}  // namespace ValkyrieExtensions
