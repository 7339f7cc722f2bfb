/*
 * Draws a hero's boon offers by weight and shows them in a popup. Roll passes its draw to Show,
 * which keeps it in _lastBoons; Reroll draws again, without the boons just shown if there are more
 * than three candidates. BoonSelect raises PickCount and may add to _onBoardingRates, and both
 * steer later draws through Seed, IsFirstPickOfGuidedRun and GetWeight.
 */
#include "combat/boons/boon_roll.h"

#include <algorithm>

#include "combat/attributes/agent_attributes.h"
#include "combat/boons/boon_ids.h"
#include "combat/boons/boon_manager.h"
#include "config/setup/game_setup.h"
#include "domain/player/player_data.h"
#include "domain/records/campaign_record.h"
#include "domain/run/battle_data.h"
#include "foundation/logging/debug.h"
#include "foundation/math/random_utils.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/windows/base_popup.h"

namespace {

// Reroll's threshold and the duo's place in Show follow this number, but the element rule in
// RandomBoons has a fixed 2.
constexpr int kOfferSize = 3;
constexpr int kGuidedStrikes = 2;
constexpr int kLastLevelThatFavoursElements = 8;

bool IsStrike(const BoonPtr& boon) { return boon->boonTypeTag == BoonTypeTag::Strike; }

BoonPtr Take(BoonList& boons, int index) {
  BoonPtr taken = boons.at(index);
  boons.erase(boons.begin() + index);
  return taken;
}

/// Swaps other boons of the offer for strikes, until it has two or there are no more.
void FavourStrikes(BoonList& offer, BoonList candidates) {
  std::erase_if(candidates, std::not_fn(IsStrike));
  while (std::ranges::count_if(offer, IsStrike) < kGuidedStrikes && !candidates.empty()) {
    offer.push_back(Take(candidates, Random::Range(0, static_cast<int>(candidates.size()))));
    // The new strike goes to the end and the first other boon leaves, so fire, strike, cold
    // becomes strike, cold, strike. An offer without other boons grows instead.
    if (const auto other = std::ranges::find_if_not(offer, IsStrike); other != offer.end()) offer.erase(other);
  }
}

}  // namespace

void BoonRoll::Roll(const Ref<BattleData>& battleData, std::function<void()> handleOnClosePopupBoon) {
  _onClosePopupBoon = std::move(handleOnClosePopupBoon);
  BoonList offer = GetRandomBoons(battleData, OfferSize());
  if (GameSetup::IsInstanceValid() && GameSetup::Instance()->BoonIdTest >= 0) {
    if (BoonPtr forced = FindBoon(GameSetup::Instance()->BoonIdTest)) offer.at(0) = std::move(forced);
  }
  // The guided offer would come back unchanged.
  Show(std::move(offer), /*canReroll=*/!IsFirstPickOfGuidedRun(0));
}

Task<> BoonRoll::Reroll(Ref<BattleData> battleData, Ref<BasePopup> popup) {
  co_await popup->ForceClose();
  // The agent may be gone once the popup has closed, and Manager needs it.
  if (!_agent) co_return;
  BoonList candidates = Manager().GetBoonCanRandomNormal();
  // With three candidates or fewer, the shown boons stay in and can come up again. With five,
  // three of them shown, two remain and the fallback takes the third place.
  if (candidates.size() > kOfferSize) {
    for (const BoonPtr& shown : _lastBoons) std::erase(candidates, shown);
  }
  Show(RandomBoons(battleData, std::move(candidates), OfferSize()), false);
}

void BoonRoll::Show(BoonList offer, bool canReroll) {
  // The popup data carries this roller and not the boons, so the offer has to be stored before the
  // popup opens.
  _lastBoons = std::move(offer);
  const auto duo = std::ranges::find(_lastBoons, BoonTypeTag::Duo, &Boon::boonTypeTag);
  const bool hasDuo = duo != _lastBoons.end();
  if (hasDuo && _lastBoons.size() >= kOfferSize) {
    std::swap(*duo, _lastBoons.at(kOfferSize - 1));
  } else if (hasDuo) {
    Debug::LogWarning("The offer has no third place for its duo boon");
  }

  const auto onClose = [self = Ref<BoonRoll>(this)] {
    // A copy, because the callback may well roll again.
    if (const auto callback = self ? self->_onClosePopupBoon : nullptr) callback();
  };
  const PopupBoonData data{.rollHandler = this, .canReroll = canReroll, .callback = onClose};
  ScreenNavigator::ShowPopupBoon(hasDuo ? "PopupBoon_Duo_Timeline" : "PopupBoon", {data}).Forget();
}

void BoonRoll::BoonSelect(const BoonSelected& boonSelected) {
  // Counted before the lookup, so even a pick that the manager does not hold ends the guided first
  // offer.
  ++PickCount;
  const BoonRuntimePtr held = Manager().GetBoonRuntime(boonSelected.BoonId);
  if (!held) return Debug::LogWarning(fmt::format("The hero does not hold the picked boon {}", boonSelected.BoonId));

  const Boon& boon = *held->boonPreset;
  if (!boon.IsBoonTierTagBase() || !Manager().OnboardingBoonEnabled) return;
  // One entry per tier is enough: its Set with 0 makes GetWeight discard the rate and elemental
  // bonus of that tier's base boons.
  if (std::ranges::count(_onBoardingRates, boon.boonTierTag, &OnBoardingRate::boonTierTag) == 0) {
    _onBoardingRates.push_back({boon.elementalTag, boon.boonTierTag, 0, OnBoardingRateModifierType::Set});
  }
}

BoonList BoonRoll::RandomBoons(const Ref<BattleData>& battleData, BoonList booncanRandom, int count) {
  const BoonPtr fallback = DataLab::Require<Boon>(BoonIds::_1_DamageIncrement);
  if (battleData) Seed(*battleData);

  BoonList offer;
  for (int draw = 0; draw < count; ++draw) {
    // After two boons of one element, say fire and fire, the rest of that element leaves the list
    // before the third draw. If nothing is left, the fallback steps in.
    if (draw == 2 && offer[0]->elementalTag == offer[1]->elementalTag) {
      std::erase_if(booncanRandom, [&](const BoonPtr& boon) { return boon->elementalTag == offer[0]->elementalTag; });
    }
    std::vector<float> weights;
    // Rebuilt for each draw, because Take shortens the list and each weight must share its
    // candidate's index.
    for (const BoonPtr& boon : booncanRandom) weights.push_back(GetWeight(*boon));
    offer.push_back(weights.empty() ? fallback : Take(booncanRandom, MathUtils::RandomRate(weights)));
  }
  if (_gameMode != GameMode::Campaign) return offer;

  if (IsFirstPickOfGuidedRun(1)) FavourStrikes(offer, std::move(booncanRandom));
  if (IsFirstPickOfGuidedRun(0)) offer = {Manager().GetBoonConfig(BoonIds::_26_Lightning_Strike)};
  std::erase(offer, nullptr);
  // A campaign offer has at least one entry, even if the guided boon was null or the count was 0.
  return offer.empty() ? BoonList{fallback} : offer;
}

BoonList BoonRoll::GetRandomBoons(const Ref<BattleData>& battleData, int count) {
  return RandomBoons(battleData, Manager().GetBoonCanRandomNormal(), count);
}

BoonList BoonRoll::GetRandomBoonsExceptTypes(const Ref<BattleData>& battleData, int count,
                                             const std::vector<BoonTypeTag>& tags) {
  BoonList candidates = Manager().GetBoonCanRandomNormal();
  // This filters only the candidates; the fallback and the guided first offer go in whatever their
  // type.
  std::erase_if(candidates, [&](const BoonPtr& boon) { return std::ranges::count(tags, boon->boonTypeTag) > 0; });
  return RandomBoons(battleData, std::move(candidates), count);
}

// The order of steps matters. With onboarding on, a fire boon of rate 100 weighs 600 up to level
// 8; for a base tier, a Set entry then replaces that, while an Add entry of 50 makes it 650. Super
// and Duo boons drop all this for 2000, which a bonus of 100 doubles to 4000.
float BoonRoll::GetWeight(const Boon& boon) const {
  const bool isSuperOrDuo = boon.boonTypeTag == BoonTypeTag::Super || boon.boonTypeTag == BoonTypeTag::Duo;
  float weight = boon.rate;
  if (Manager().OnboardingBoonEnabled) {
    const bool isElemental = boon.elementalTag >= ElementalTag::Fire && boon.elementalTag <= ElementalTag::Poison;
    if (isElemental && Manager().GetCurrentAgentLevel() <= kLastLevelThatFavoursElements) {
      weight += BoonOnboardingConfig::ELEMENTAL_RATE_INCREASE;
    }
    const auto rate = std::ranges::find(_onBoardingRates, boon.boonTierTag, &OnBoardingRate::boonTierTag);
    if (boon.IsBoonTierTagBase() && rate != _onBoardingRates.end()) {
      weight = rate->rateModifier + (rate->rateModifierType == OnBoardingRateModifierType::Add ? weight : 0);
    }
    if (isSuperOrDuo) weight = BoonOnboardingConfig::SUPER_DUO_RATE;
  }
  if (isSuperOrDuo) weight *= 1 + _agent->Attributes()->GetModifiedValue(AttributeType::BonusBoonDuoSuper) / 100;

  if (GameSetup::IsInstanceValid() && GameSetup::Instance()->IsTest) {
    Debug::Log(fmt::format("<color=orange>Rate</color>{0} => {1}", boon.GetLog(), weight));
  }
  return weight;
}

BoonManager& BoonRoll::Manager() const { return *BoonExtensions::GetBoonManager(_agent); }

bool BoonRoll::IsFirstPickOfGuidedRun(int runCount) const {
  return Manager().OnboardingBoonEnabled && PickCount == 0 &&
         PlayerData::Manager().CampaignRoammingData->runCount == runCount;
}

int BoonRoll::OfferSize() const { return IsFirstPickOfGuidedRun(0) ? 1 : kOfferSize; }

void BoonRoll::Seed(BattleData& battleData) {
  if (!battleData.RunFromSaved) battleData.BoonRollNormalSeed = DateTime::Now().Ticks();
  // A resumed run repeats the offer at which it was left, however often that is tried. Each pick leads to another.
  CurrentSeed = battleData.BoonRollNormalSeed + (battleData.RunFromSaved ? PickCount : 0);
  // The cast keeps the low 32 bits, so 4294967298 seeds as 2. In a resumed run, a stored 1000 with
  // two picks gives 1002 until the next pick.
  Random::Reseed(static_cast<uint32_t>(CurrentSeed));
}
