/*
 * Adapts the common summon box to the equipment and artifact banners: their guarantee texts, their
 * pity counts and what happens to the drawn items. The work hangs on overrides that call back into
 * UISummonBox or UIShopBoxBanner for the shared part. The event banner draws its ID, pity and
 * countdown from its set entity, so SetEntity has to come before Refresh. The artifact banner adds
 * rarity to its items and decomposes artifacts that are at their maximum star.
 */
#include "meta/summons/banners.h"

#include "combat/heroes/hero_controller.h"
#include "config/artifacts/artifact_table.h"
#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "domain/items/artifact_state.h"
#include "domain/player/player_data.h"
#include "domain/records/gacha_record.h"
#include "domain/records/mastery_record.h"
#include "meta/gacha/banner_controllers.h"
#include "meta/gacha/gacha_handler.h"
#include "meta/gacha/relic_summons.h"
#include "meta/game_data/game_data.h"
#include "meta/summons/ui_gacha_wishlist.h"
#include "platform/ui/label.h"
#include "ui/framework/utils/text_utils.h"
#include "ui/framework/widgets/time_remain.h"

// Hidden children are searched too, so a wishlist that is switched off is still found. A banner
// without one keeps an empty reference, which Refresh checks.
void UIShopBoxBanner::OnBind() { _uiWishlist = GetComponentInChildren<IUIGachaWishlist>(Inactive::Include); }

Task<> UIShopBoxBanner::Refresh() {
  if (_uiWishlist) _uiWishlist->SetWishlist(BannerType, GachaId(), Handler()->RollUser());
  return UISummonBox::Refresh();
}

void UIShopBoxBanner::SetDescription() {
  textNormalDesc->SetText(Describe(0));
  text50NormalDesc->SetText(Describe(1));
}

// Level 0 promises "1 Epic" in the item rarity's name, and a higher level "1 Epic S". The tries
// left are coloured white for level 0 alone.
std::string UIShopBoxBanner::Describe(int level) const {
  const std::string epic = LocalizeUtils::GetItemRarity(ItemRarity::Epic);
  const std::string what = Format(level == 0 ? "{0} {1}" : "{0} {1} S", Utils::ChangeColorYellow("1"), epic);
  const std::string when = level == 0 ? Utils::ChangeColor(AfterBox(0), Utils::ColorWhite) : AfterBox(level);
  return LocalizeUtils::GetLocalizeShop("gacha_equipment_banner_desc",
                                        {Utils::ChangeColor(what, ItemRarity::Epic), when});
}

// Only the key type is redirected. BannerType stays that of the event banner, so PityCount still
// looks under the event's own type.
UIShopBoxEquipmentEventBanner::UIShopBoxEquipmentEventBanner() : UIShopBoxBanner(GachaBoxType::EquipmentEventBanner) {
  KeySpentType = GachaBoxType::EquipmentBanner;
}

// The entity must be stored first, because GachaId reads it to build the title key: ID 3 gives
// "equipment_event_banner_rotate_3".
void UIShopBoxEquipmentEventBanner::SetEntity(std::shared_ptr<EquipmentBannerSetEntity> entity) {
  setEntity = std::move(entity);
  m_TitleTxt->SetKey({"shop", Format("equipment_event_banner_rotate_{0}", GachaId())});
}

int UIShopBoxEquipmentEventBanner::GachaId() const { return setEntity->SetCurrentId; }

// The count is kept by set ID as well as by level, so progress on one set is not shown for
// another.
int UIShopBoxEquipmentEventBanner::PityCount(int level) const {
  return PlayerData::Manager().GachaRoammingData->GetPitySeason(GachaId(), BannerType, level).QuantityPity;
}

Task<> UIShopBoxEquipmentEventBanner::Refresh() {
  co_await UIShopBoxBanner::Refresh();
  // The callback is set before the countdown starts, so it is in place when the time runs out.
  m_TimeRemainSeason->SetEndTimeCallback([this] { OnEndTime(); });
  m_TimeRemainSeason->SetTimeEndIn(setEntity->GetTimeRemain(), true, TimeRemainFormatType::Auto);
}

void UIShopBoxEquipmentEventBanner::OnEndTime() const {
  if (refresh) refresh->OnRefresh().Forget();
}

// The item pointers are shared with the returned list, so writing BranchType here reaches the
// caller. An item whose key has no entry in the artifact table keeps the BranchType it came with.
ItemList UIGachaShopBoxArtifact::GachaItem1(const std::string& source) {
  const auto artifacts = ConfigUtils::GetDatabase<ArtifactScriptableObject>();
  const ItemList won = UIShopBoxBanner::GachaItem1(source);
  for (const ItemPtr& item : won) {
    const ArtifactData* artifact = artifacts->GetArtifact(static_cast<ArtifactType>(item->DbKey));
    if (artifact) item->BranchType = static_cast<int>(artifact->Rarity);
  }
  return won;
}

// The caller's pity flag is ignored: this draw always counts. The pool ID is read after the draw
// from the handler beneath its decorators. The cast is to a reference, so a handler of another
// type throws std::bad_cast.
ItemList UIGachaShopBoxArtifact::GetGacha(bool, int& poolId) {
  const ItemList drawn = UISummonBox::GetGacha(true);
  poolId = dynamic_cast<const ArtifactBoxGacha&>(Handler()->Undecorated()).randomPoolId;
  return drawn;
}

// The artifact is looked up again for each reward, so a type drawn twice is judged the second time
// by the state that the first decomposition left.
void UIGachaShopBoxArtifact::OnAfterGacha(const std::string&) {
  for (const ItemPtr& item : Rewards()) {
    const auto artifact = PlayerData::Manager().MasteryRoamingData->GetArtifact(static_cast<ArtifactType>(item->DbKey));
    if (artifact && artifact->IsMaxStar()) gameData->heroController->ArtifactRuntimes.DecompositionArtifact(*artifact);
  }
}

std::string UIGachaShopBoxArtifact::Describe(int level) const {
  const std::string key = level > 0 ? "gacha_artifact_description_50" : "gacha_artifact_description_10";
  const std::string text = LocalizeUtils::GetLocalizeShop(key, {Utils::ChangeColorYellow(ToText(Left(level)))});
  return level > 0 ? text : Utils::ChangeColor(text, Utils::ColorWhite);
}

REGISTER_COMPONENT(UIShopBoxBanner)
REGISTER_COMPONENT(UIShopBoxEquipmentBanner)
REGISTER_COMPONENT(UIShopBoxEquipmentEventBanner)
REGISTER_COMPONENT(UIGachaShopBoxArtifact)
