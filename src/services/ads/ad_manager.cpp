/*
 * Runs a rewarded video from request to answer. A show stores the callback, the ad type and the
 * day, and the video's later events read them back to count the ad and answer the caller.
 * Impressions take a separate path, into analytics and the player's record. The stored fields
 * describe the latest show alone.
 */
#include "services/ads/ad_manager.h"

#include "domain/player/player_data.h"
#include "domain/records/analytics_record.h"
#include "platform/services/attribution_client.h"
#include "platform/text/format.h"
#include "services/ads/ad_service.h"
#include "services/ads/mega_ads.h"
#include "services/analytics/analytics_service.h"

REGISTER_COMPONENT(AdManager)

void AdManager::OnCreate() {
  Singleton::OnCreate();
  // A duplicate that is not the singleton's instance starts nothing.
  if (Instance() == this) Init();
}

void AdManager::Init() {
  if (_adServices) return;
  _adServices = std::make_shared<AdService>();
  // The placements are made before the first wait inside, so RewardVideo can be read straight
  // after this call.
  StartService().Forget();

  const Ref<IRewardVideoAdapter> video = _adServices->RewardVideo;
  if (!video) return;
  video->OnRewarded.Subscribe(this, &AdManager::RewardVideo_OnRewarded);
  video->OnShowFailed.Subscribe(this, &AdManager::RewardVideo_OnShowFailed);
  video->OnImpressionSuccess.Subscribe(this, &AdManager::RewardVideo_OnImpressionSuccess);
}

Task<> AdManager::StartService() {
  co_await _adServices->Start();
  // Initialized turns true even if the back end reports that it is not ready, so IsInit does not
  // promise an ad.
  IsInit = _adServices->Initialized;
}

void AdManager::ShowRewardedVideo(AdsType adsType, OnAdsComplete onComplete) {
  const Ref<IRewardVideoAdapter> video = _adServices ? _adServices->RewardVideo : nullptr;
  if (!video || !video->IsReady()) {
    if (onComplete) onComplete(false, adsType);
    return;
  }
  _onAdsComplete = std::move(onComplete);
  _adsType = adsType;
  // Stamped at the show, so a video rewarded after that day has ended is counted as fromBefore.
  day = PeriodBegun();
  video->Show(MakeAdPlacement(AdsTypeExtensions::Names::Get(adsType)));
}

void AdManager::HandleMegaAd(AdsType adsType) { MegaAds::Count(adsType); }

// Empties the stored callback, so one show answers at most once and a later event finds nothing to
// call.
void AdManager::Answer(bool watched, AdsType adsType) {
  // Taken first, because it may ask for the next ad.
  if (const OnAdsComplete callback = std::exchange(_onAdsComplete, nullptr)) callback(watched, adsType);
}

void AdManager::RewardVideo_OnRewarded(const AdPlacementPtr& placement) {
  // Counted before the answer, so the callback already sees the new counts.
  MegaAds::Count(_adsType, day.IsOver());
  // The location is the type's name, as ShowRewardedVideo wrote it. A name that matches no type
  // falls back to the latest show's type.
  if (placement) Answer(true, AdsTypeExtensions::Names::Find(placement->Location).value_or(_adsType));
}

void AdManager::RewardVideo_OnImpressionSuccess(const ImpressionData& impression) {
  using namespace ZQAnalyticsService;
  for (const auto report : {ad_revenue_sdk, ad_revenue_sdk_2}) {
    report(impression.AdPlacement, RewardedAdType, impression.AdNetwork, impression.Currency, impression.Revenue, {});
  }
  // An impression without revenue still raises adCount, but adds nothing to adRevenue and is not
  // sent to the attribution client.
  const bool paid = impression.Revenue > 0;
  if (paid && isEnableAnalytics()) AttributionClient().TrackAdRevenue(impression.AdNetwork, USD, impression.Revenue);

  auto& record = PlayerData::Manager().AnalyticsRoamingData;
  ++record->adCount;
  if (paid) record->adRevenue += impression.Revenue;
  record.Save();
  set_ad_count(ToText(record->adCount));
  set_ad_revenue(ToText(record->adRevenue));
}
