/*
 * Translates between the mediation client and the placement interfaces. The constructors subscribe
 * to the client's callbacks through the Pass functions, which raise the matching event of the
 * placement. Loads and shows go the other way, by unit id. AdPlacement links the two directions: a
 * show stores it, and the callbacks that follow hand it to the listeners.
 */
#include "services/ads/mediation_adapter.h"

// Several client codes become Unexpected, so for those just the message tells an internal error, a
// network error and an unknown code apart.
AdError MaxApplovinExtensions::ToErrorCode(int code, AdPlacementPtr placement) {
  using enum AdErrorCode;
  switch (code) {
    case MediationError::kNoFill:
      return {placement, NoAdToShow, "No ads are currently eligible for your device."};
    case MediationError::kInternal:
      return {placement, Unexpected, "An internal state error occurred in the mediation client."};
    case MediationError::kNoNetwork:
      return {placement, NoInternet,
              "Indicates that the device is not connected to the internet (e.g. airplane mode)."};
    case MediationError::kTimeout:
      return {placement, ServerResponseFailed, "The ad request timed out (usually due to poor connectivity)."};
    case MediationError::kNetwork:
      return {placement, Unexpected, "The ad request failed due to a generic network error."};
    default:
      return {placement, Unexpected, "Unknown reason."};
  }
}

ImpressionData MaxApplovinExtensions::ToImpressionData(const MediatedAd& ad, AdFormat format) {
  // Formats other than these two come out as Banner.
  if (format != AdFormat::Interstitial && format != AdFormat::RewardedVideo) format = AdFormat::Banner;
  return {AdPlatform::Max, ad.networkName, ad.unitId, format, ad.placement, "USD", ad.revenue};
}

MediationPosition MaxApplovinExtensions::ToMaxApplovinBannerPosition(BannerPosition position) {
  return position == BannerPosition::Top ? MediationPosition::TopCenter : MediationPosition::BottomCenter;
}

void MaxApplovinAdapter::Initialize(std::function<void(bool)> onComplete) {
  // Subscribed before Initialize, so that an event raised during that call is not missed. The
  // callback is given true; no path here reports a failure.
  if (onComplete) MediationClient().initialized.Subscribe(this, [onComplete] { onComplete(true); });
  MediationClient().Initialize();
}

void MediatedPlacement::ShowUnder(AdPlacementPtr placement) {
  // Stored before the client shows the ad, because the callbacks of that show read it. A null
  // placement is shown under an empty name.
  AdPlacement = std::move(placement);
  MediationClient().Show(format, UnitId, AdPlacement ? AdPlacement->Location : "");
}

// The handler keeps the event by reference, so the event must outlive the subscription. The
// constructors here pass events of the placement itself.
void MediatedPlacement::Pass(Event<MediatedAd>& callback, const Event<>& event) {
  callback.Subscribe(this, [&event] { event(); });
}

void MediatedPlacement::Pass(Event<MediatedAd>& callback, const Event<AdPlacementPtr>& event) {
  // A copy, because a handler may show the next ad.
  callback.Subscribe(this, [this, &event] { event(AdPlacementPtr(AdPlacement)); });
}

// The client's own message is dropped for the fixed text of ToErrorCode. A failed load carries the
// placement of the latest show, having none of its own.
void MediatedPlacement::Pass(Event<int, std::string>& callback, const Event<AdError>& event) {
  callback.Subscribe(this, [this, &event](int code, const std::string&) {
    event(MaxApplovinExtensions::ToErrorCode(code, AdPlacement));
  });
}

// The placement name in these reports comes from the client's ad data, not from AdPlacement.
void MediatedPlacement::PassImpressions(AdFormat as, const Event<ImpressionData>& event) {
  Client().revenuePaid.Subscribe(
      this, [as, &event](const MediatedAd& ad) { event(MaxApplovinExtensions::ToImpressionData(ad, as)); });
}

// Takes the interface because MediatedPlacement has no such events itself; the constructors pass
// their own object.
void MediatedPlacement::PassShows(const IUnrewardedAd& ad) {
  Pass(Client().displayed, ad.OnShowSucceeded);
  Pass(Client().clicked, ad.OnClicked);
  Pass(Client().hidden, ad.OnClosed);
}

MaxApplovinBanner::MaxApplovinBanner(std::string unitId, BannerSize size, BannerPosition position)
    : MediatedPlacement(MediationFormat::Banner, std::move(unitId)), AdSize(size), AdPosition(position) {
  // Set once here, because a banner is not shown through ShowUnder, and Load dereferences the
  // placement.
  AdPlacement = MakeAdPlacement("Banner");
  Pass(Client().loaded, OnLoadSucceeded);
  Pass(Client().loadFailed, OnLoadFailed);
  PassImpressions(AdFormat::Banner, OnImpressionSuccess);
}

void MaxApplovinBanner::Load() {
  // Creating the banner is its load, so a retry also comes through here and sets the colour and
  // placement again.
  MediationClient().CreateBanner(UnitId, MaxApplovinExtensions::ToMaxApplovinBannerPosition(AdPosition));
  SetBackgroundColor({1, 1, 1, 1});
  MediationClient().SetBannerPlacement(UnitId, AdPlacement->Location);
}

MaxApplovinInterstitial::MaxApplovinInterstitial(std::string unitId)
    : MediatedFullScreenAd(MediationFormat::Interstitial, std::move(unitId)) {
  // The base constructor has already passed on loads and failed shows.
  PassShows(*this);
  PassImpressions(AdFormat::Interstitial, OnImpressionSuccess);
}

MaxApplovinRewardVideo::MaxApplovinRewardVideo(std::string unitId)
    : MediatedFullScreenAd(MediationFormat::Rewarded, std::move(unitId)) {
  Pass(Client().displayed, OnVideoOpened);
  Pass(Client().clicked, OnVideoClicked);
  Pass(Client().hidden, OnVideoClosed);
  Pass(Client().receivedReward, OnRewarded);
  PassImpressions(AdFormat::RewardedVideo, OnImpressionSuccess);
}

MaxApplovinAppOpen::MaxApplovinAppOpen(std::string unitId)
    : MediatedFullScreenAd(MediationFormat::AppOpen, std::move(unitId)) {
  // Show takes no placement for this format, so the events keep carrying this one.
  AdPlacement = MakeAdPlacement("AppOpen");
  PassShows(*this);
}
