/*
 * Shows an offer of boons as a row of cards and carries out the player's pick. UISelectBoon gives
 * each card its boon and a callback, and a click leads back to HandleOnClickBoon. That announces
 * the pick on the bus, runs the close callback, then plays the effects, asks for the toast and
 * reports the choice. The report reads the offered boons back from the cards, so they must still
 * hold them by then.
 */
#include "ui/battle/boons/boon_cards.h"

#include "combat/actors/hero.h"
#include "combat/boons/boon_ids.h"
#include "combat/effects/fx_wrapper.h"
#include "combat/vitals/agent_vitals.h"
#include "config/sound/sound_fx_wrapper.h"
#include "domain/messages/boon_messages.h"
#include "domain/run/battle_data.h"
#include "platform/core/bus.h"
#include "platform/core/wait.h"
#include "platform/draw/camera.h"
#include "platform/scene/transform.h"
#include "platform/text/utf8.h"
#include "platform/ui/button.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "services/analytics/analytics_enums.h"
#include "services/analytics/analytics_service.h"
#include "ui/battle/current_battle.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/utils/text_utils.h"
#include "ui/framework/widgets/show.h"

REGISTER_COMPONENT(UIBoon)
REGISTER_COMPONENT(UISelectBoon)

namespace {

constexpr size_t kLongestShortTitle = 12;

/// These boons show healing instead of the effect for a boon that is taken.
bool HasOwnEffect(const Boon& boon) {
  const int id = boon.DbKey();
  return id == BoonIds::_8_Heal || id == BoonIds::_10_HPIncrease || id == BoonIds::_14_FirstAid;
}

}  // namespace

void UIBoon::OnCreate() {
  // Subscribed once. The lambda reads onClick and config at the time of the click, so SetData can
  // refill the card without subscribing again.
  buttonClick->onClick.Subscribe(this, [this] {
    if (onClick) onClick(config);
  });
}

void UIBoon::SetData(BoonPtr boon, std::function<void(BoonPtr)> click) {
  config = std::move(boon);
  onClick = std::move(click);
  const std::string title = config->LocalizedTitle();
  // A title of 12 still goes to the short label and one of 13 to the long one. The size in bytes
  // would not do, since a letter outside ASCII takes more than one.
  const bool isShort = Utf8::Length(title) <= kLongestShortTitle;
  ShowPart(textName, isShort);
  ShowPart(textNameLong, !isShort);
  (isShort ? textName : textNameLong)->SetText(title);
  bgCover->sprite = config->cover;
  icon->sprite = config->icon;
  for (const Ref<Image>& image : iconElement) {
    Utils::ShowSprite(image, Utils::GetIconBoonElement2(config->elementalTag)).Forget();
  }
  textDetail->SetText(config->LocalizedDescription());

  const bool isDuo = config->boonTierTag == BoonTierTag::Duo;
  const bool isSuper = config->boonTypeTag == BoonTypeTag::Super;
  ShowParts<SceneObject>({goDuo, goFxDuo}, isDuo);
  ShowParts<SceneObject>({goSuper, goFxSuper}, isSuper);
  // Not awaited: the card is filled at once and the effect follows after its delay.
  PlayAppearance(isDuo || isSuper).Forget();
}

Task<> UIBoon::PlayAppearance(bool special) {
  // Unscaled time lets the effect run while game time is slowed or stopped.
  co_await DelayUnscaled(TimeDelayAppear, DestroyToken());
  // Both effects go off first, so a card that is refilled with another kind of boon doesn't show
  // two, and the chosen one starts from an inactive state.
  ShowParts<SceneObject>({goFxAppearNormal, goFxAppearSpecial}, false);
  (special ? goFxAppearSpecial : goFxAppearNormal)->SetActive(true);
  special ? SoundFXWrapper::PlaySFXBoonAppearSpecial() : SoundFXWrapper::PlaySFXBoonAppear();
  co_await DelayUnscaled(TimeDelayDisable, DestroyToken());
  ShowParts<SceneObject>({goFxAppearNormal, goFxAppearSpecial}, false);
}

void UISelectBoon::OnBind() {
  if (!impulseSource) impulseSource = GetComponent<ImpulseSource>();
}

void UISelectBoon::SetData(const BoonList& boons, std::function<void()> close) {
  onClose = std::move(close);
  isPicked = false;
  for (size_t slot = 0; slot < uiBoons.size(); ++slot) {
    // The parent is hidden, not just the card. With three cards and two boons, slot 2 is hidden
    // and its card isn't refilled; boons beyond the number of cards are not shown.
    ShowPart(uiBoons[slot]->GetTransform().Parent(), slot < boons.size());
    if (slot < boons.size()) uiBoons[slot]->SetData(boons[slot], [this](BoonPtr boon) { HandleOnClickBoon(boon); });
  }
}

void UISelectBoon::HandleOnClickBoon(BoonPtr boon) {
  // The exchange sets the flag and returns its old value, so a second click on the same offer ends
  // here. SetData clears the flag for the next offer.
  if (std::exchange(isPicked, true)) return;
  Bus::PublishAsync(
      BoonSelected{.BoonId = boon->DbKey(), .IsLevelUp = true, .boonIncomeSource = BoonIncomeSource::UserSelected})
      .Forget();
  // The boon pointer is held by value, so the steps below can still use it whatever the callback
  // does to the cards.
  if (onClose) onClose();
  ShowTaken(*boon);
  if (const Ref<Hero> hero = CurrentBattle::GetHero()) hero->vitals->OnHealthChanged();
  impulseSource->GenerateImpulse();
  ScreenNavigator::ContainerManager()->LoadToastGetBoon("ToastRewardBoon", boon).Forget();
  Report(*boon);
}

void UISelectBoon::ShowTaken(const Boon& boon) {
  const Ref<Hero> hero = CurrentBattle::GetHero();
  // The sound plays in any case; only the flash needs a hero and a boon without an effect of its
  // own.
  if (hero && !HasOwnEffect(boon)) FXWrapper::ShowVFXBoonTaken(boon.elementalTag, hero->GetTransform().Position());
  SoundFXWrapper::PlaySFXBoonTaken();
}

void UISelectBoon::Report(const Boon& picked) const {
  const auto idIn = [this](size_t slot) {
    // Analytics gets three ids however many cards there are, and -1 fills a slot without a card or
    // a boon. Two cards with the ids 5 and 9 are reported as 5, 9, -1.
    return slot < uiBoons.size() && uiBoons[slot]->Config() ? uiBoons[slot]->Config()->DbKey() : -1;
  };
  const Ref<BattleData> run = CurrentBattle::Data();
  ZQAnalyticsService::boon_activate(Utils::ToSnakeCase(run->gameMode), run->WorldId, run->RoomId, run->RunId,
                                    Utils::ToSnakeCase(BoonSource::LevelUp), idIn(0), idIn(1), idIn(2), picked.DbKey());
}
