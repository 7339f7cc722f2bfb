/*
 * Fills an item's view from its data: picture, amount, rarity frame and tags. SetData stores the
 * item first and then runs the virtual steps UpdateIcon, UpdateQuantity and Refresh, so a subclass
 * can replace one step and keep the order. The steps read the stored Data, and Refresh ends by
 * passing it on to the tags below the view.
 */
#include "ui/framework/items/item_view.h"

#include "config/artifacts/artifact_table.h"
#include "config/core/config_utils.h"
#include "config/tables/item_background_table.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "ui/framework/icons/item_icons.h"
#include "ui/framework/utils/text_utils.h"
#include "ui/framework/widgets/show.h"

namespace {

constexpr int kRandomItemWithoutQuantity = 25;

}  // namespace

void IBaseItem::SetData(ItemPtr item, const ItemPtr&, Ref<UIBaseItem> holder) {
  uiBaseItem = std::move(holder);
  Data = std::move(item);
  UpdateIcon().Forget();
  UpdateQuantity();
  Refresh();
}

Task<> IBaseItem::UpdateIcon() { return icon ? Utils::ShowSprite(icon, Utils::GetIcon(*Data)) : Task<>(); }

void IBaseItem::UpdateQuantity() {
  if (!textQuantity) return;
  textQuantity->SetText(Data->ItemType == ItemType::SkipAds ? Utils::GetTitle(*Data) : std::to_string(Data->Quantity));
  // Set both ways, since a view can be filled again: a Random item with key 25 hides the label,
  // and the next item brings it back.
  ShowPart(textQuantity, Data->ItemType != ItemType::Random || Data->DbKey != kRandomItemWithoutQuantity);
}

void IBaseItem::ShowQuantityFromTwo() {
  // Named with its class on purpose. The overrides of UpdateQuantity call this method, so a
  // virtual call here would never end. A quantity of 1 leaves the label empty, 2 shows "2".
  IBaseItem::UpdateQuantity();
  if (textQuantity && Data->Quantity < 2) textQuantity->SetText("");
}

void IBaseItem::SetTextQuantity(int64_t quantity) {
  if (textQuantity) textQuantity->SetText(std::to_string(quantity));
}

void IBaseItem::SetActiveQuantity(bool isActive) { ShowPart(textQuantity, isActive); }

void IBaseItem::SetBackground() {
  // The rarity overload is virtual too, so a subclass that overrides it also gets the calls that
  // start here.
  SetBackground(ConfigUtils::GetDatabase<UIScriptableObject>()->GetBackground(*Data)).Forget();
}

Task<> IBaseItem::SetBackground(ItemRarity rarity) {
  return Utils::ShowSprite(background, Utils::GetSpriteRarityITem(rarity));
}

void IBaseItem::Refresh() {
  if (!Data) return;
  if (background) SetBackground();
  // The tags are gathered once, inactive ones included. A tag added below the view after its first
  // refresh is not found.
  if (!std::exchange(isInit, true)) itemTagInfors = GetComponentsInChildren<UIBaseItemTag>(Inactive::Include);
  for (const Ref<UIBaseItemTag>& tag : itemTagInfors) {
    if (!tag) continue;
    tag->baseItem = this;
    Guarded("An item's tag", [&] { tag->SetData(Data); });
  }
}

void IBaseItem::InvokeRefresh() const {
  if (refreshPattern) refreshPattern->OnRefresh().Forget();
}

void UISkipAds::SetData(ItemPtr item, const ItemPtr& userData, Ref<UIBaseItem> holder) {
  IBaseItem::SetData(std::move(item), userData, std::move(holder));
  // Comes after the base call, which may have written the amount into the same label.
  textQuantity->SetText(Utils::GetTitle(*Data));
}

Task<> UIBaseArtifactShard::UpdateIcon() {
  return Utils::ShowSprite(icon, Utils::GetIcon(ItemType::ArtifactShard, Data->DbKey));
}

void UIBaseArtifactShard::SetBackground() {
  const ArtifactData* artifact =
      ConfigUtils::GetDatabase<ArtifactScriptableObject>()->GetArtifact(ArtifactType(Data->DbKey));
  // The shard's DbKey is read as its artifact's type; a key the table lacks gets the Common frame.
  SetBackground(artifact ? artifact->Rarity : ItemRarity::Common).Forget();
}

REGISTER_COMPONENT(UIBaseItemTag)
REGISTER_COMPONENT(IBaseItem)
REGISTER_COMPONENT(UIBaseItemSelect)
REGISTER_COMPONENT(UISkipAds)
REGISTER_COMPONENT(UIBaseEquipmentKit)
REGISTER_COMPONENT(UIBaseArtifactShard)
