/*
 * Draws hero cards and the scrolling list that holds them. The list's SetData stores the
 * selection, the action and the sorted ids, and then either loads the scroller or redraws the
 * cards in view. Cards get their content through Fill, both when the scroller asks for one and on
 * a redraw. Scrolling to the selected hero is left to the next OnFrame, and it happens once per
 * opening, when the data has arrived.
 */
#include "ui/framework/figures/hero_list.h"

#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/heroes/hero_collection.h"
#include "config/setup/game_setup.h"
#include "config/tables/item_background_table.h"
#include "domain/player/player_data.h"
#include "domain/records/hero_record.h"
#include "platform/core/wait.h"
#include "platform/ui/button.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "ui/framework/badges/ui_noti.h"
#include "ui/framework/icons/item_icons.h"
#include "ui/framework/widgets/show.h"

namespace {

const HeroCollectionItem& HeroRow(int id) { return ConfigUtils::GetDatabase<HeroCollection>()->heroes.at(id); }

}  // namespace

void UIHero::OnStart() { buttonClick->onClick.Subscribe(this, &UIHero::HandleClick); }

void UIHero::SetData(int id, bool selected, HeroAction action, bool showNoti, PlayerData* playerData) {
  const HeroCollectionItem& hero = HeroRow(id);
  const HeroUserData& record = (playerData ? *playerData : PlayerData::Manager()).HeroRoammingData->GetHeroUserData(id);
  heroId = id;
  // Decides whether a click may clear the "new" mark in the record. Another player's record is
  // only displayed.
  isMine = !playerData || playerData == PlayerData::ManagerOrNull();
  onClick = std::move(action);

  icon->sprite = Utils::GetHeroIcon(id);
  const ItemRarity frame = ConfigUtils::GetDatabase<UIScriptableObject>()->GetBackground(ItemType::Hero, id);
  Utils::ShowSprite(rarity, Utils::GetSpriteAtlasHeroRarity(frame)).Forget();
  Utils::ShowSprite(element, Utils::GetSpriteAtlasHeroElement(hero.heroElementalType)).Forget();
  Utils::ShowSprite(rarityTier, Utils::GetSpriteAtlasHeroElement(hero.tier)).Forget();
  ShowPart(isSelect, selected);
  // Levels are stored from zero, so a record with Level 0 reads as level 1.
  textLevel->SetText(LocalizeUtils::GetLevel(std::to_string(record.Level + 1)));
  // The record may hold fewer stars than the hero starts with. With Star 0 and startingStar 2, two
  // stars are shown.
  ShowFirstParts(stars, std::max(record.Star, hero.startingStar));
  ShowPart(goLock, !record.IsUnlock);
  ShowPart(noti, showNoti);
  if (const Ref<UIListNoti> badges = noti->GetComponent<UIListNoti>()) badges->SetData(id);
  ShowPart(tagNotiNew, record.IsNew);
}

void UIHero::HandleClick() {
  // Copies, because the action may give this card another hero.
  const int clicked = heroId;
  if (const HeroAction action = onClick) action(clicked);
  if (isMine) PlayerData::Manager().HeroRoammingData->GetHeroUserData(clicked).UnTriggerNew();
  // If the action gave this card another hero, SetData has already set the mark for that one, and
  // it must stay.
  if (heroId == clicked) ShowPart(tagNotiNew, false);
}

void UIListHero::SetData(int heroIdSelect, UIHero::HeroAction action, bool showNoti) {
  heroIdSelected = heroIdSelect;
  onClick = std::move(action);
  _showNoti = showNoti;
  _lstHeroID = GameSetup::Instance()->ListHeroActive;
  // Sorts the list's own copy by ascending rarity. Stable, so heroes of equal rarity keep their
  // order from the setup: ids 7, 8, 9 with rarities 3, 1, 3 become 8, 7, 9.
  std::ranges::stable_sort(_lstHeroID, {}, [](int id) { return HeroRow(id).rarity; });
  Init();
  // Or-ed in, so that a second SetData before the next frame keeps a reveal that is still due.
  // Once the list has opened, new data leaves the scroll position alone.
  _isRevealDue |= _isOpening;
}

void UIListHero::Init() {
  // The exchange returns the old value, so the first call falls through to the load and later ones
  // only redraw.
  if (std::exchange(_isInit, true)) return RedrawCards();
  Reload(scrollRect->Delegate() ? scrollRect->NormalizedScrollPosition() : 0);
}

void UIListHero::Fill(const Ref<ListCell>& card, int dataIndex, bool showNoti) {
  const int id = _lstHeroID.at(dataIndex);
  const auto select = [this](int hero) {
    // Reads onClick at the time of the click, so a card drawn earlier still runs the latest
    // action. The copy survives if the action calls SetData and replaces onClick.
    if (const UIHero::HeroAction action = onClick) action(hero);
  };
  card.As<UIHero>()->SetData(id, id == heroIdSelected, select, showNoti);
}

void UIListHero::RedrawCards() {
  for (const Ref<ListCell>& card : scrollRect->ActiveCells()) Fill(card, card->DataIndex(), true);
}

void UIListHero::RevealSelected() {
  // Cleared before the early return too, so a list that is locked now does not jump later when it
  // can scroll again.
  _isRevealDue = _isOpening = false;
  if (!scrollRect->scrollable) return;  // A lesson has moved it.
  // With the next card beside him, where the sign is that more follow.
  const auto selected = std::ranges::find(_lstHeroID, heroIdSelected) - _lstHeroID.begin();
  scrollRect->JumpToDataIndex(static_cast<int>(selected) + 1, {.viewShare = 1, .cellShare = 1});
}

void UIListHero::OnFrame() {
  if (_isRevealDue) RevealSelected();
  // The sign disappears once half a card or less remains to the right. With the constructor's cell
  // size of 200, it shows while more than 100 is left.
  if (goNext) goNext->SetActive(scrollRect->MaxOffset().x - scrollRect->Offset().x > cellViewSize / 2);
}

Ref<SceneObject> UIListHero::GetHero(int id) const {
  for (const Ref<ListCell>& card : scrollRect->ActiveCells()) {
    if (card.As<UIHero>()->HeroId() == id) return card->Owner();
  }
  return {};
}

void UIListHero::SetZeroNormalizePos() { JumpToIndex(0).Forget(); }

Task<> UIListHero::JumpToIndex(int v) {
  // The jump and the redraw happen during the call itself. Only the returned delay has to be
  // awaited, so SetZeroNormalizePos can drop it.
  scrollRect->JumpToDataIndex(v);
  RedrawCards();
  return Delay(0.1f, DestroyToken());
}

REGISTER_COMPONENT(UIHero)
REGISTER_COMPONENT(UIListHero)
