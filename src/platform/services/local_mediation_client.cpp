/*
 * Plays the part of an ad service with timers and cards. Fetch puts a format and unit into
 * `loaded` after the network's latency, and Show hands Play the verdict of IsReady, which uses
 * that entry up. Play then tells the listeners of displayed, revenuePaid, receivedReward if
 * earned, and hidden, in that order.
 */
#include "platform/services/local_mediation_client.h"

#include "platform/core/global.h"
#include "platform/core/log.h"
#include "platform/core/wait.h"
#include "platform/services/ad_card.h"

namespace {

/// A listener that throws must not cost the others the rest of the ad's story.
void Tell(const Event<MediatedAd>& event, const MediatedAd& ad) {
  Guarded("an ad's callback", [&] { event(ad); });
}

}  // namespace

IMediationClient& MediationClient() { return Global<LocalMediationClient>(); }

// Nothing is ready while an ad plays, even if it is loaded, so two cards cannot overlap.
bool LocalMediationClient::IsReady(MediationFormat format, const std::string& unitId) const {
  return !isPlaying && loaded.contains({format, unitId});
}

void LocalMediationClient::Show(MediationFormat format, const std::string& unitId, const std::string& placement) {
  Play(format, Describe(unitId, placement), IsReady(format, unitId)).Forget();
}

void LocalMediationClient::CreateBanner(const std::string& unitId, MediationPosition position) {
  banners[unitId].position = position;
  Load(MediationFormat::Banner, unitId);
}

void LocalMediationClient::SetBannerPlacement(const std::string& unitId, const std::string& placement) {
  banners[unitId].placement = placement;
}

void LocalMediationClient::ShowBanner(const std::string& unitId) {
  Banner& banner = banners[unitId];
  // Only the step from hidden to showing can pay: a second call without HideBanner between them
  // returns here. The banner counts as showing even if nothing is loaded.
  if (std::exchange(banner.showing, true) || !loaded.contains({MediationFormat::Banner, unitId})) return;
  CallAfter(
      0, DestroyToken(),
      [this, ad = Describe(unitId, banner.placement)] { Callbacks(MediationFormat::Banner).revenuePaid(ad); },
      TimeKind::Unscaled);
}

Task<> LocalMediationClient::Start() {
  co_await DelayUnscaled(Network::With(conditions).latency);
  initialized();
}

Task<> LocalMediationClient::Fetch(MediationFormat format, std::string unitId) {
  co_await DelayUnscaled(Network::With(conditions).latency);
  // Read again after the wait, so a connection lost meanwhile fails the load.
  const NetworkConditions now = Network::With(conditions);
  if (now.Delivers()) {
    loaded.emplace(format, unitId);
    Callbacks(format).loaded(Describe(unitId));
  } else {
    Callbacks(format).loadFailed(now.offline ? MediationError::kNoNetwork : MediationError::kNoFill, unitId);
  }
}

Task<> LocalMediationClient::Play(MediationFormat format, MediatedAd ad, bool ready) {
  const MediationCallbacks& listeners = Callbacks(format);
  // The ad is spent even if its card fails to open, so the unit must be loaded again.
  if (ready) loaded.erase({format, ad.unitId});
  Ref<AdCard> card;
  // The card is up before this returns, so that nothing beneath it can be tapped a second time.
  if (ready && !Network::With(conditions).failing) Guarded("an ad's card", [&] { card = AdCard::Open(views++); });
  if (!card) {
    // Keeps the failure from reaching the listener inside the call to Show.
    co_await NextFrame();
    listeners.displayFailed(ready ? MediationError::kInternal : MediationError::kNotReady, ad.unitId);
    co_return;
  }

  isPlaying = true;
  card->onClicked.Subscribe(this, [&listeners, ad] { listeners.clicked(ad); });
  // Taken before the wait for a frame, in which the player may already close the card.
  const Task<bool> closed = card->Closed();
  co_await NextFrame();
  Tell(listeners.displayed, ad);
  Tell(listeners.revenuePaid, ad);
  const bool finished = co_await closed;
  // Cleared before the last callbacks, so that a listener of `hidden` can show the next loaded ad
  // at once.
  isPlaying = false;
  if (finished && format == MediationFormat::Rewarded) Tell(listeners.receivedReward, ad);
  Tell(listeners.hidden, ad);
}

MediatedAd LocalMediationClient::Describe(std::string unitId, std::string placement) const {
  return {std::move(unitId), "Local", std::move(placement), revenuePerView};
}
