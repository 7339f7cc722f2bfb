/*
 * Draws items that have a rarity and takes off their "new" mark when they are clicked.
 * UIRarityItem holds the shared flow: SetData fills the base view, ShowDefinition of the subclass
 * then settles the rarity and the pictures, and the background is painted with its effect. A click
 * on the holder goes to MarkSeen, and only an item that was new causes a redraw. The rarity field
 * is shared by all these steps, so it must be set before anything is drawn from it.
 */
#include "ui/framework/items/rarity_views.h"

#include "config/artifacts/artifact_table.h"
#include "config/core/config_utils.h"
#include "config/equipment/base_equipment.h"
#include "config/runes/rune_table.h"
#include "domain/items/artifact_state.h"
#include "domain/items/item_state.h"
#include "domain/items/rune_state.h"
#include "domain/messages/menu_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/seen_items_record.h"
#include "platform/assets/assets.h"
#include "platform/assets/instantiate.h"
#include "platform/core/bus.h"
#include "platform/ui/image.h"
#include "ui/framework/icons/item_icons.h"
#include "ui/framework/items/item_checks.h"
#include "ui/framework/items/item_slot.h"
#include "ui/framework/widgets/show.h"

namespace {

const char* EffectKey(ItemRarity rarity) {
  // The names go to the asset loader as they are, so they must match the assets letter for letter.
  // Null means that the rarity has no effect.
  switch (rarity) {
    case ItemRarity::Legendary:
      return "VFXItemLegendary";
    case ItemRarity::Mythic:
      return "VFXItemMythic";
    case ItemRarity::Divine:
      return "VFXItemDevine";
    case ItemRarity::Ascended:
      return "VFXItemAscended";
    default:
      return nullptr;
  }
}

template <class State>
bool MarkSeenIfNew(const BaseItem* item, bool (InventoryCacheNewRoammingData::*trigger)(int, ItemRarity)) {
  // The item must really be a State, with a unique key above 0, and still be new; otherwise the
  // record is not touched. The member pointer chooses which kind of item the record notes, so one
  // template serves both equipment and runes.
  const auto* state = dynamic_cast<const State*>(item);
  if (!state || state->uniqueKey <= 0 || !Utils::IsNewItem(*state)) return false;
  return PlayerData::Manager().InventoryCacheNewRoammingData.Update(
      [&](InventoryCacheNewRoammingData& seen) { return (seen.*trigger)(state->DbKey, state->rarity); });
}

}  // namespace

void UIRarityItem::SetData(ItemPtr item, const ItemPtr& userData, Ref<UIBaseItem> holder) {
  IBaseItem::SetData(std::move(item), userData, std::move(holder));
  // The base call above has already refreshed the view, but with the rarity left from the previous
  // item. ShowDefinition sets the new one, which is why the background is painted again. The owned
  // instance is preferred, as the rarity may come from it.
  if (ShowDefinition(userData ? *userData : *Data)) {
    SetBackground(rarity).Forget();
  } else {
    Log::Error("ItemConfig is null with key: {0}", Data->DbKey);
  }
}

void UIRarityItem::Refresh() {
  IBaseItem::Refresh();
  RefreshUI();
  // Must come last: the base refresh paints the rarity that the background table gives, and this
  // puts the view's own rarity over it.
  SetBackground(rarity).Forget();
}

void UIRarityItem::RefreshUI() {
  // Dropped even if there is no holder now, so that a view filled without one stops hearing the
  // clicks of its former holder. Refresh and OnEnable both come through here, and each leaves at
  // most one subscription.
  clicks.Dispose();
  if (uiBaseItem) clicks = uiBaseItem->OnClick2.Subscribe(this, &UIRarityItem::ClickBaseItem);
}

void UIRarityItem::SetIcon(Sprite sprite) { Utils::ShowSprite(icon, Completed(std::move(sprite))).Forget(); }

Task<> UIRarityItem::SetBackground(ItemRarity shown) {
  // The effect loads on its own, and the returned task covers the frame's picture alone.
  ShowFx(shown).Forget();
  return IBaseItem::SetBackground(shown);
}

Task<Ref<SceneObject>> UIRarityItem::ShowFx(ItemRarity shown) {
  // Noted before the wait, so that a later call can overrule this one. If Legendary is asked for
  // and then Mythic while the first still loads, the first finds Mythic here when it resumes and
  // creates nothing.
  fxWanted = shown;
  // Runs before the check of the key, so a change to a rarity without an effect still hides the
  // old one.
  for (const auto& [of, effect] : fxCaches) ShowPart(effect, of == shown);
  const char* key = EffectKey(shown);
  if (!key || !background) co_return nullptr;
  co_await Assets::Fetch(key).WithCancellation(DestroyToken());
  if (fxWanted != shown) co_return nullptr;

  // Looked up only after the wait. Two calls for the same rarity may both get here, and the second
  // then finds the effect that the first has made.
  Ref<SceneObject>& effect = fxCaches[shown];
  if (!effect) {
    effect = Instantiate(key, background->GetTransform());
    effect->name = EnumName(shown);
  }
  co_return effect;
}

void UIRarityItem::ClickBaseItem() {
  // An item that is not new ends here, so repeated clicks redraw nothing. Otherwise the view's own
  // tags are renewed first, then the holder is told.
  if (!MarkSeen()) return;
  Refresh();
  if (uiBaseItem) uiBaseItem->InvokeRefresh();
}

void UIRarityItem::RefreshTag() {
  if (Owner().IsActiveSelf()) Refresh();
}

void UIRarityItem::OnStart() { Bus::Subscribe<RefreshEquipmentTag>(this, &UIRarityItem::RefreshTag); }

// A screen that comes back from under another binds nothing anew, and its items must still lose their marks.
void UIRarityItem::OnEnable() { RefreshUI(); }

void UIRarityItem::OnDisable() { clicks.Dispose(); }

bool UIBaseEquipment::ShowDefinition(const BaseItem& state) {
  const auto definition = DataLab::Get<ItemDefinition>(Data->DbKey);
  if (!definition) return false;
  const auto* owned = dynamic_cast<const ItemState*>(&state);
  // The rarity is settled before the pictures, because the sign's backing below is chosen by it.
  // The higher of two counts: a Common piece whose Data has the BranchType of Legendary is drawn
  // as Legendary.
  SetRarityAtLeast(owned ? owned->rarity : definition->rarity);
  Utils::ShowSprite(icon, Utils::GetIcon(ItemType::Equipment, Data->DbKey)).Forget();
  Utils::ShowSprite(imageEquipmentType, Utils::GetIconEquipmentType(definition->equipmentType)).Forget();
  Utils::ShowSprite(imageEquipmentTypeRarity, Utils::GetIconEquipmentRarityType(rarity)).Forget();
  return true;
}

bool UIBaseEquipment::MarkSeen() {
  // Looks at Data alone. An owned instance passed only as userData is not kept by the view, so it
  // is not marked from here.
  return MarkSeenIfNew<ItemState>(Data.get(), &InventoryCacheNewRoammingData::TriggerEquipmentNew);
}

void UIBaseEquipment::SetIconEquipmentType(Sprite sprite) {
  Utils::ShowSprite(imageEquipmentType, Completed(std::move(sprite))).Forget();
}

EquipmentType UIBaseEquipment::GetEType() const {
  const auto* state = dynamic_cast<const ItemState*>(Data.get());
  return state ? state->Definition().equipmentType : EquipmentType::All;
}

bool UIBaseRune::ShowDefinition(const BaseItem& state) {
  const RuneData* rune = ConfigUtils::GetDatabase<RunesScriptableObject>()->GetRune(Data->DbKey);
  if (!rune) return false;
  const auto* owned = dynamic_cast<const RuneState*>(&state);
  // Without an owned state the rarity starts at Common, and only the BranchType of Data can raise
  // it. The stone's picture below depends on the result.
  SetRarityAtLeast(owned ? owned->rarity : ItemRarity::Common);
  Utils::ShowSprite(icon, Utils::GetSpriteAtlasRuneIcon(rune->RuneId)).Forget();
  Utils::ShowSprite(runeTypeImg, Utils::GetSpriteAtlasRuneTypeIcon(rune->RuneType, rarity)).Forget();
  return true;
}

bool UIBaseRune::MarkSeen() {
  return MarkSeenIfNew<RuneState>(Data.get(), &InventoryCacheNewRoammingData::TriggerRuneNew);
}

bool UIBaseArtifact::ShowDefinition(const BaseItem& state) {
  // The table only tells whether the artifact exists; its rarity is read through the owned state.
  // MarkSeen is not overridden for artifacts, so a click changes nothing in this view.
  if (!ConfigUtils::GetDatabase<ArtifactScriptableObject>()->GetArtifact(ArtifactType(Data->DbKey))) return false;
  const auto* owned = dynamic_cast<const ArtifactState*>(&state);
  SetRarityAtLeast(owned ? owned->Definition().Rarity : ItemRarity::Common);
  Utils::ShowSprite(icon, Utils::GetIcon(ItemType::Artifact, Data->DbKey)).Forget();
  return true;
}

REGISTER_COMPONENT(UIBaseEquipment)
REGISTER_COMPONENT(UIBaseRune)
REGISTER_COMPONENT(UIBaseArtifact)
