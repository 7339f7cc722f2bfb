#include "meta/heroes/ui_button_unlock_hero.h"

#include <algorithm>

#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/heroes/hero_collection.h"
#include "domain/messages/item_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/feature_tutorial_record.h"
#include "domain/records/hero_record.h"
#include "domain/rewards/rewards.h"
#include "foundation/helpers/number_extensions.h"
#include "meta/heroes/hero_report.h"
#include "meta/heroes/hero_shards.h"
#include "platform/core/bus.h"
#include "platform/ui/label.h"
#include "services/analytics/analytics_service.h"
#include "ui/framework/icons/item_icons.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/utils/text_utils.h"

namespace {

constexpr int kTutorialHero = 2;

}  // namespace

Task<> UIButtonUnlockHero::SetData(int heroId, const HeroCollectionItem& config, UnlockAction onUnlockHero) {
  _heroId = heroId;
  _onUnlockHero = std::move(onUnlockHero);
  const int64_t need = config.shardUnlock;
  const int64_t own = HeldHeroShards(heroId);
  const int64_t held = own + HeldHeroShards(kAnyHeroShard);
  _canUnlockHero = held >= need;
  _itemSpent = MakeItem(ItemType::HeroShard, std::min(own, need), heroId);
  _itemSpentAll = MakeItem(ItemType::HeroShard, std::max<int64_t>(need - own, 0), kAnyHeroShard);

  textUnlockHero->SetText(Utils::GetProgresion(Utils::ChangeColorOrange(NumberExtensions::FormatNumber(held)),
                                               NumberExtensions::FormatNumber(need)));
  SetActiveButton(_canUnlockHero, true);
  SetTick(_canUnlockHero);
  return Utils::ShowSprite(iconHeroShard, Utils::GetIcon(*_itemSpent));
}

void UIButtonUnlockHero::SetActiveButton(bool isActive, bool canClick, bool isColorDefault) {
  BaseButton::SetActiveButton(isActive, canClick, isColorDefault);
  // The lock picture is optional, and it is tinted here so that it follows each change of the
  // button's state.
  if (ImageLock) ImageLock->color = isActive ? colorUnlock : colorLock;
}

void UIButtonUnlockHero::HandleOnClick() {
  BaseButton::HandleOnClick();
  // A copy, because the owner may fill the button anew.
  const UnlockAction tellOwner = _onUnlockHero;
  // `_canUnlockHero` says whether the shards suffice, while the similar `CanUnlockHero` is a
  // setting that says whether this button may do the unlocking itself.
  if (!_canUnlockHero) {
    PopupUtility::ShowToastMaterialNotEnough();
    if (tellOwner) tellOwner(false);
  } else if (!CanUnlockHero) {
    if (tellOwner) tellOwner(true);
  } else if (_itemSpentAll->Quantity < 1) {
    OnUnlockHero();
  } else {
    const auto unlock = [self = Ref(this)] {
      if (self) self->OnUnlockHero();
    };
    const std::string question = LocalizeUtils::GetLocalizeHero("unlock_hero_desc");
    PopupUtility::ShowPopupUseItem({_itemSpentAll}, unlock, {}, question, /*isPrice=*/true);
  }
}

void UIButtonUnlockHero::OnUnlockHero() {
  // Hero and callback are copied, because the calls below may make the owner fill the button with
  // another hero.
  const int hero = _heroId;
  const UnlockAction tellOwner = _onUnlockHero;
  ItemList price{_itemSpent};
  if (_itemSpentAll->Quantity >= 1) price.push_back(_itemSpentAll);
  PlayerData& player = PlayerData::Manager();
  // Must come before the payment: a hero who was unlocked while the question was open would
  // otherwise be paid for again.
  if (player.HeroRoammingData->GetHeroUserData(hero).IsUnlock) return;
  if (!Utils::SpentRewards(price, "unlock_hero")) return PopupUtility::ShowToastMaterialNotEnough();

  // Unlocking and selecting the hero go into one update. It precedes the analytics calls, so the
  // count they send includes him.
  player.HeroRoammingData.Update([hero](HeroRoammingData& heroes) {
    heroes.GetHeroUserData(hero).UnlockHero();
    heroes.HeroSelected = hero;
  });
  ReportHeroProgress(hero, CharacterProgressionAction::Acquire, -1, -1, "unlock_button");
  ZQAnalyticsService::set_hero_count(ToText(player.HeroRoammingData->GetUnlockedHeroCount()));

  if (const HeroCollectionItem* config = ConfigUtils::GetDatabase<HeroCollection>()->GetHero(hero)) {
    // Holds the id alone and calls a static method, so the reward still shows if the button is
    // gone when the popup closes.
    const std::function<void()> onClosed = [hero] { OnFinishShowPopupNewHero(hero); };
    ScreenNavigator::ContainerManager()->LoadModalAsync("PopupNewHero", {config, onClosed}).Forget();
    if (hero == kTutorialHero) player.FeatureTutorialRoamingData->TickDone(ETutorialCategory::Hero_Upgrade, 0);
  }
  if (tellOwner) tellOwner(true);
  Bus::Publish(ChangeHero{hero});
}

void UIButtonUnlockHero::OnFinishShowPopupNewHero(int heroId) {
  PlayerData::Manager().HeroRoammingData->GetHeroUserData(heroId).UnTriggerNew();
  PopupUtility::ShowPopupReward(MakeItem(ItemType::Hero, 1, heroId));
}

REGISTER_COMPONENT(UIButtonUnlockHero)
