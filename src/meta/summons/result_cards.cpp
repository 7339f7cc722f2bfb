/*
 * Fills the cards that show what a summon brought and reveals them one after the other. The grid
 * chooses a card for each result and gives it a delay; the card hides itself, waits, shows its
 * background and effects, and raises OnOpen, on which the grid plays a sound. Whether a card is
 * active doubles as the mark that it has turned over, which IsShowAll reads. Filling the grid
 * again restarts the reveal of the cards it uses.
 */
#include "meta/summons/result_cards.h"

#include <algorithm>

#include "config/core/config_utils.h"
#include "config/equipment/base_equipment.h"
#include "config/heroes/hero_collection.h"
#include "config/runes/rune_table.h"
#include "config/sound/sound_fx_wrapper.h"
#include "domain/items/item_state.h"
#include "domain/items/rune_state.h"
#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"
#include "domain/records/hero_record.h"
#include "domain/records/inventory_record.h"
#include "foundation/datalab/data_lab.h"
#include "platform/animation/animator.h"
#include "platform/core/wait.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "ui/framework/icons/item_icons.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/items/item_tags.h"
#include "ui/framework/utils/text_utils.h"
#include "ui/framework/widgets/show.h"

namespace {

// The smallest lucky pack: 5 shards count, 4 do not.
constexpr int kLuckyShards = 5;

// The item must belong to a hero, since its DbKey is taken as the hero's key.
const HeroCollectionItem& HeroOf(const BaseItem& item) {
  return ConfigUtils::GetDatabase<HeroCollection>()->heroes.at(item.DbKey);
}

/// Null for equipment that the player no longer owns.
std::shared_ptr<ItemState> OwnedEquipment(const BaseItem& item) {
  return PlayerData::Manager().InventoryRoammingData->GetItem(item.uniqueKey);
}

// Does not know hero shards, which fall through to Common. Callers that want the rarity of a hero
// must take it from HeroOf.
ItemRarity CardRarity(const BaseItem& item) {
  switch (item.ItemType) {
    case ItemType::Coin:
      return ItemRarity::Legendary;
    case ItemType::Equipment: {
      const auto owned = OwnedEquipment(item);
      // The owned piece decides. The rarity in BranchType stands in for it once the piece is gone
      // from the inventory.
      return owned ? owned->rarity : static_cast<ItemRarity>(item.BranchType);
    }
    case ItemType::Rune: {
      const auto* rune = dynamic_cast<const RuneState*>(&item);
      return rune ? rune->rarity : static_cast<ItemRarity>(item.BranchType);
    }
    case ItemType::Artifact:
    case ItemType::ArtifactShard:
      return static_cast<ItemRarity>(item.BranchType);
    default:
      return ItemRarity::Common;
  }
}

}  // namespace

bool IsLuckyResult(const BaseItem& item) {
  // Shards are judged by the size of the pack alone, whatever the hero's rarity.
  if (item.ItemType == ItemType::HeroShard) return item.Quantity >= kLuckyShards;
  return item.ItemType == ItemType::Equipment && CardRarity(item) > ItemRarity::Rare;
}

Color GlowOf(const BaseItem& item) {
  return Utils::GetColorRarity(item.ItemType == ItemType::HeroShard ? HeroOf(item).rarity : CardRarity(item));
}

// Returns the loading of the main picture, so that a caller can wait for it; the small icon loads
// on its own.
Task<> UIHeroShard::SetData(ItemPtr item) {
  const HeroCollectionItem& hero = HeroOf(*item);
  const PlayerData& player = PlayerData::Manager();
  const bool isLocked = !player.HeroRoammingData->GetHeroUserData(hero.id).IsUnlock;
  ShardProgression->GetTransform().Parent()->Owner().SetActive(isLocked);
  const auto held = static_cast<float>(player.CurrencyRoammingData->GetQuantityCurrency(*item));
  // Holding 30 of 60 shards fills half of the bar, and 90 of 60 is capped at 1. The cast to float
  // keeps the division from dropping the fraction.
  ShardProgression->fillAmount = std::min(held / static_cast<float>(hero.shardUnlock), 1.0f);
  Utils::ShowSprite(iconProgression, Utils::GetIcon(*item)).Forget();
  return Utils::ShowSprite(icon, Utils::GetIcon(*item));
}

void UIRuneItem::SetData(const ItemPtr& item) {
  const ItemRarity rarity = CardRarity(*item);
  // The item is shared, so everyone who holds it sees the change. It has to happen before the
  // promote tag is given the item.
  item->BranchType = static_cast<int>(rarity);
  const auto* rune = ConfigUtils::GetDatabase<RunesScriptableObject>()->GetRune(item->DbKey);
  Utils::ShowSprite(m_RuneBG, Utils::GetSpriteAtlasRuneTypeIcon(rune->RuneType, rarity)).Forget();
  Utils::ShowSprite(m_RuneIcon, Utils::GetSpriteAtlasRuneIcon(item->DbKey)).Forget();
  if (m_RunePromoteTag) m_RunePromoteTag->SetData(item);
}

// The delay and the effect flag are ignored here. The callback runs after the picture has loaded,
// except for runes and the hero's own picture, which are not waited for.
Task<> UIGachaItem::SetData(ItemPtr item, float, bool, std::function<void()> callbackShow) {
  const ItemType type = item->ItemType;
  textName->SetText(Utils::GetName(*item));
  textQuantity->SetText(Format("x{0}", item->Quantity));
  ShowPart(RuneItem, type == ItemType::Rune);
  ShowPart(iconElement, type == ItemType::HeroShard);
  ShowPart(HeroShard, type == ItemType::HeroShard);
  ShowPart(icon, type != ItemType::Rune && type != ItemType::HeroShard);

  if (type == ItemType::HeroShard) {
    HeroShard->SetData(item).Forget();
    co_await Utils::ShowSprite(iconElement, Utils::GetSpriteAtlasHeroElement(HeroOf(*item).heroElementalType));
  } else if (type == ItemType::Rune) {
    RuneItem->SetData(item);
  } else {
    co_await Utils::ShowSprite(icon, Utils::GetIcon(*item));
  }
  icon->color = Color::kWhite;
  if (callbackShow) callbackShow();
}

Task<> UIGachaCard::SetData(ItemPtr item, float timeDelay, bool canShowFX, std::function<void()> callbackShow) {
  // Started without waiting, so that the pictures can load during the delay.
  UIGachaItem::SetData(item, timeDelay, canShowFX, std::move(callbackShow)).Forget();
  // Ends the waits below when the card is filled again or destroyed. ShowLater gets the same
  // token, so a late effect cannot turn up on the next result.
  const CancelToken token = _cancellationTokenSource.Renew() | Owner().DestroyToken();
  Owner().SetActive(false);
  // Cleared up front, because only equipment sets it again; otherwise a reused card could keep the
  // mark of an earlier piece.
  sTagEquipment->SetActive(false);
  co_await Delay(timeDelay, token);
  // From here on IsShowAll counts the card as turned over.
  Owner().SetActive(true);

  const bool isLucky = IsLuckyResult(*item);
  const bool isHero = item->ItemType == ItemType::HeroShard;
  const ItemRarity rarity = isHero ? HeroOf(*item).rarity : CardRarity(*item);
  Utils::ShowSprite(bg,
                    isHero ? Utils::GetIconBackgroundHeroGachaCard(rarity) : Utils::GetIconBackgroundGachaCard(rarity))
      .Forget();
  FXHeroRare->SetActive(isHero && rarity == ItemRarity::Rare);
  FXHeroUnCommon->SetActive(isHero && rarity == ItemRarity::Uncommon);
  GachaCardEpic->SetActive(isLucky && !isHero);
  if (item->ItemType == ItemType::Equipment) {
    const auto equipment = DataLab::Get<BaseEquipment>(item->DbKey);
    sTagEquipment->SetActive(equipment && equipment->tier == ItemTier::S);
  }
  ultraLucky->SetActive(isLucky);
  PurpleAnticipation->SetActive(canShowFX && isLucky);
  if (animator) animator->SetController(isLucky ? controller2 : controller1);
  // Both are switched off before one is chosen, since a reused card may still show the other.
  fxPurpleSuper->SetActive(false);
  fxPurpleNormal->SetActive(false);
  if (canShowFX) {
    isLucky ? ShowLater(fxPurpleSuper, delayDisableFXPurple, token).Forget()
            : ShowLater(fxPurpleNormal, delayDisableFXPurpleNormal, token).Forget();
  }
  TriggerOpen();
}

Task<> UIGachaCard::ShowLater(Ref<SceneObject> effect, float seconds, CancelToken token) {
  co_await Delay(seconds, token);
  effect->SetActive(true);
}

void UITotalGachaItem::OnBind() {
  // Inactive ones are included, because cards are hidden until their reveal.
  if (items.empty()) items = GetComponentsInChildren<UIGachaCard>(Inactive::Include);
}

void UITotalGachaItem::OnCreate() {
  for (const Ref<UIGachaCard>& card : items) card->OnOpen.Subscribe(this, &UITotalGachaItem::HandleOnOpen);
}

void UITotalGachaItem::SetData(ItemList newItems, bool canDelay, bool canShowFX) {
  // Stored before the cards are filled, as HandleOnOpen looks up the result of a card here.
  datas = std::move(newItems);
  itemCardSelects = SelectCards(static_cast<int>(datas.size()));
  for (size_t i = 0; i < itemCardSelects.size(); ++i) {
    UIGachaCard& card = *itemCardSelects[i];
    SetActive(card, i < datas.size());
    // With the default 0.5 seconds between cards, the third one waits for 1 second. Without a
    // delay they all wait for 0.
    if (i < datas.size()) card.SetData(datas[i], canDelay ? timeDelay * static_cast<float>(i) : 0, canShowFX).Forget();
  }
}

void UITotalGachaItem::HandleOnOpen(Ref<UIGachaCard> card) {
  if (!Owner().IsActive()) return;  // The player has skipped the rest of this page.
  // Results go by the order of selection, not by the card's place in items: in two rows, the sixth
  // card may hold the fourth result.
  const auto place = std::ranges::find(itemCardSelects, card) - itemCardSelects.begin();
  PlayOpenSound(IsLuckyResult(*datas.at(place))).Forget();
}

Task<> UITotalGachaItem::PlayOpenSound(bool isLucky) const {
  // Waits so that the sound of a lucky card comes later than its turning. The token drops it if
  // the grid is destroyed meanwhile.
  if (isLucky) co_await Delay(timeBonusSpecicalSFX, Owner().DestroyToken());
  isLucky ? SoundFXWrapper::PlaySFXGachaItemUltraLucky() : SoundFXWrapper::PlaySFXGachaItemNormal();
}

bool UITotalGachaItem::IsShowAll() const {
  // Either list may be longer: the plain grid selects all of its cards, even for a few results. A
  // page without results counts as shown.
  const size_t shown = std::min(datas.size(), itemCardSelects.size());
  return std::ranges::all_of(itemCardSelects.begin(), itemCardSelects.begin() + static_cast<ptrdiff_t>(shown),
                             [](const Ref<UIGachaCard>& card) { return card->Owner().IsActiveSelf(); });
}

// Runs the whole filling again with no delay, which replaces the reveals still waiting. The list
// is passed as a copy, since SetData moves its argument into the same field.
void UITotalGachaItem::ShowAll(bool canShowFX) { SetData(datas, false, canShowFX); }

// The place is switched with the result, while the card in it starts hidden and is turned on by
// its own reveal.
void UITotalGachaItemRows::SetActive(UIGachaCard& go, bool active) {
  go.GetTransform().Parent()->Owner().SetActive(active);
  go.Owner().SetActive(!active);
}

std::vector<Ref<UIGachaCard>> UITotalGachaItemRows::SelectCards(int count) {
  constexpr int kRow = 5;
  // SetData visits only the cards selected here, so those left over from a larger draw have to be
  // switched off first.
  for (const Ref<UIGachaCard>& card : items) SetActive(*card, false);
  // Up to 5 results fill the upper row. Beyond that it takes half, rounded down: 7 results use
  // cards 0 to 2, then 5 to 8 in the lower row, and 10 use all of both.
  const int upper = count <= kRow ? count : count / 2;
  std::vector<Ref<UIGachaCard>> cards(items.begin(), items.begin() + std::min<ptrdiff_t>(upper, std::ssize(items)));
  for (int i = std::max(kRow, upper); i < std::ssize(items) && std::ssize(cards) < count; ++i)
    cards.push_back(items[i]);
  return cards;
}

REGISTER_COMPONENT(UIHeroShard)
REGISTER_COMPONENT(UIRuneItem)
REGISTER_COMPONENT(UIGachaItem)
REGISTER_COMPONENT(UIGachaCard)
REGISTER_COMPONENT(UITotalGachaItem)
REGISTER_COMPONENT(UITotalGachaItemRows)
