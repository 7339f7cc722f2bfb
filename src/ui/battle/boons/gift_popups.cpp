/*
 * Draws weighted boons from a seed of the run and offers them as cards, either next to a heal card
 * or as one boon that an ad grants. Both popups draw first, then announce the seed on the bus and
 * show the offer. The lucky popup keeps its draw after Initialize: an empty one closes the window
 * on entry, and otherwise the finished ad grants the first entry and swaps the ad button for the
 * receive button.
 */
#include "ui/battle/boons/gift_popups.h"

#include "combat/actors/hero.h"
#include "combat/boons/boon_ids.h"
#include "combat/boons/boon_manager.h"
#include "domain/run/battle_data.h"
#include "domain/run/stored_run.h"
#include "foundation/math/random_utils.h"
#include "platform/core/bus.h"
#include "platform/ui/button.h"
#include "ui/battle/battle_ads.h"
#include "ui/battle/boons/boon_cards.h"
#include "ui/battle/current_battle.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/widgets/show.h"

REGISTER_COMPONENT(PopupAngleRoom)
REGISTER_COMPONENT(PopupLuckyBoon)

BoonList GiftBoonPopup::RandomBoons(BoonList candidates, int count) {
  CurrentBattle::Data()->GetNextSeed(currentSeed);
  // The generator is shared, so the reseed comes right before the draws. It takes the low 32 bits,
  // while RollBoon carries the whole seed.
  Random::Reseed(static_cast<uint32_t>(currentSeed));
  BoonList drawn;
  while (std::ssize(drawn) < count) {
    const BoonPtr* boon = MathUtils::RandomRate(candidates, [](const BoonPtr& each) { return each->rate; });
    if (!boon) break;
    drawn.push_back(*boon);
    // Erasing by the copy in `drawn` matters: `boon` points into `candidates`, whose elements
    // shift during the erase. It also keeps a boon from being drawn twice.
    std::erase(candidates, drawn.back());
  }
  return drawn;
}

void GiftBoonPopup::ShowGift(const BoonList& offer) {
  ShowOffer(offer, [this] { ScreenNavigator::ContainerManager()->FadePopup(this).Forget(); });
}

Task<> PopupAngleRoom::Initialize(Args args) {
  BoonList offer = RandomBoons(CurrentBattle::GetHero()->boonManager->GetBoonCanRandomAngle(), 1);
  Bus::Publish(RollBoon{currentSeed});
  // Added after the draw, so healing is offered even when no boon could be drawn.
  offer.push_back(FindBoon(BoonIds::_8_Heal));
  ShowGift(offer);
  return BasePopup::Initialize(args);
}

void PopupLuckyBoon::OnStart() {
  buttonAds->onClick.Subscribe(this, &PopupLuckyBoon::HandleOnClickButtonAds);
  buttonRecieve->onClick.Subscribe(this, &PopupLuckyBoon::HandleOnClickButtonRecieve);
}

Task<> PopupLuckyBoon::Initialize(Args args) {
  _onClose = args.GetOr<std::function<void()>>(0, {});
  BoonList candidates = CurrentBattle::GetHero()->boonManager->GetBoonCanRandomNormal();
  std::erase_if(candidates, [](const BoonPtr& boon) { return boon->elementalTag != ElementalTag::Normal; });
  boons = RandomBoons(std::move(candidates), 1);
  ShowGift(boons);
  ShowGranted(false);
  Bus::Publish(RollBoon{currentSeed});
  return BasePopup::Initialize(args);
}

void PopupLuckyBoon::DidPushEnter(Args) {
  if (boons.empty()) Close();
}

void PopupLuckyBoon::ShowGranted(bool granted) {
  goRandom->SetActive(!granted);
  ShowPart(buttonAds, !granted);
  ShowPart(buttonRecieve, granted);
}

void PopupLuckyBoon::HandleOnClickButtonAds() {
  // The popup may be gone by the time the ad ends.
  ShowBattleAds(gameData, AdsType::BoonLucky, [self = Ref(this)] {
    if (self) self->ShowAdsComplete();
  });
}

void PopupLuckyBoon::ShowAdsComplete() {
  const Boon& boon = *boons.at(0);
  StoredRun::Buy(*CurrentBattle::Data(), RunPurchase::Boon, nullptr, boon.DbKey());
  CurrentBattle::GetHero()->boonManager->AddPreselected(1);
  ShowGranted(true);
  UISelectBoon::ShowTaken(boon);
  Bus::PublishAsync(BoonSelected{.BoonId = boon.DbKey(), .boonIncomeSource = BoonIncomeSource::UserSelected}).Forget();
}

void PopupLuckyBoon::HandleOnClickButtonRecieve() {
  Close();
  if (_onClose) _onClose();
}
