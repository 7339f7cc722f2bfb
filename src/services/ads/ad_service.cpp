/*
 * Builds the ad placements from the settings and starts the back end. Start wraps each configured
 * unit in an auto-requesting placement, gives it to the adapter, and then initializes the adapter.
 * When that reports ready, one request to the shared strategy sets off the first loads of all
 * formats.
 */
#include "services/ads/ad_service.h"

#include "platform/audio/audio.h"
#include "platform/core/wait.h"
#include "services/ads/ad_decorators.h"
#include "services/ads/ad_service_settings.h"
#include "services/ads/mediation_adapter.h"
#include "services/ads/null_placements.h"

REGISTER_TYPE(AdServiceSettings)

template <class Part, class... Arguments>
Ref<Part> AdService::Make(Arguments&&... arguments) {
  const auto part = std::make_shared<Part>(std::forward<Arguments>(arguments)...);
  // The list shares ownership, so a part lives at least as long as its entry here.
  parts.push_back(part);
  return part;
}

Task<> AdService::Start() {
  const AdServiceSettings& settings = AdServiceSettings::Instance();
  _adAdapter = Make<MaxApplovinAdapter>(settings.androidMaxApplovinAppKey);
  const auto strategy = Make<ExponentialCooldown>(settings.maxRetryAttemptRequest, settings.baseRetryDelay);

  if (const std::string& unit = settings.androidMaxApplovinBannerUnitId; !unit.empty()) {
    Banner =
        Make<AutoRequestBanner>(strategy, Make<MaxApplovinBanner>(unit, settings.bannerSize, settings.bannerPosition));
    _adAdapter->SetBanner(Banner);
  }
  if (const std::string& unit = settings.androidMaxApplovinInterstitialUnitId; !unit.empty()) {
    Interstitial = Make<AutoRequestInterstitial>(strategy, Make<MaxApplovinInterstitial>(unit));
    _adAdapter->SetInterstitial(Interstitial);
  }
  if (const std::string& unit = settings.androidMaxApplovinRewardedVideoUnitId; !unit.empty()) {
    RewardVideo = Make<AutoRequestRewardVideo>(strategy, Make<MaxApplovinRewardVideo>(unit));
    _adAdapter->SetRewardVideo(RewardVideo);
  }
  // Its loads always succeed, so the shared wait never grows past its first step.
  AppOpen = Make<AutoRequestAppOpen>(strategy, NullAppOpenAdapter::Instance());
  _adAdapter->SetAppOpen(AppOpen);

  _adAdapter->Initialize([this, strategy](bool ready) {
    // The first loads wait too: with the default base delay of 1, they start 1 second after the
    // back end is ready.
    if (ready) strategy->Request();
    // Set whether ready or not, so the loop below can end.
    Initialized = true;
  });
  // Taken from the adapter, because the service's own RewardVideo is empty when the format has no
  // unit id, while the adapter then holds the null placement.
  _adAdapter->RewardVideo->OnVideoClosed.Subscribe(this, &AdService::OnVideoAdsRewardClosed);
  // Waits at least one frame, even if the callback has already run inside Initialize.
  do {
    co_await NextFrame();
  } while (!Initialized);
}

void AdService::SetPause(bool pause) {
  // Before Start has made the adapter, a pause is dropped and not remembered.
  if (_adAdapter) _adAdapter->SetPause(pause);
}

// The delays are unscaled, so a game whose time is stopped still gets its sound back.
Task<> AdService::OnVideoAdsRewardClosed() {
  Audio::SetPaused(true);
  co_await DelayUnscaled(0.5f);  // A popup that stops the game may still be open.
  Audio::SetPaused(false);
  // A video player can hold on to the sound for a moment after it has gone.
  co_await DelayUnscaled(2);
  Audio::SetPaused(false);
}
