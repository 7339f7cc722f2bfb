/*
 * Each constructor adds its own format's events to the load and impression events that the base
 * constructor has already relayed.
 */
#include "services/ads/ad_decorators.h"

InterstitialDecorator::InterstitialDecorator(Ref<IInterstitialAdapter> adapter) : AdDecorator(std::move(adapter)) {
  using Ad = IInterstitialAdapter;
  Relay(&Ad::OnShowFailed, &Ad::OnShowSucceeded, &Ad::OnClicked, &Ad::OnClosed);
}

RewardVideoDecorator::RewardVideoDecorator(Ref<IRewardVideoAdapter> adapter) : AdDecorator(std::move(adapter)) {
  using Ad = IRewardVideoAdapter;
  // An event left out of this list would not reach the decorator's listeners, though the adapter
  // raises it.
  Relay(&Ad::OnShowFailed, &Ad::OnVideoOpened, &Ad::OnVideoClosed, &Ad::OnRewarded, &Ad::OnVideoClicked);
}

AppOpenDecorator::AppOpenDecorator(Ref<IAppOpenAdapter> adapter) : AdDecorator(std::move(adapter)) {
  using Ad = IAppOpenAdapter;
  Relay(&Ad::OnShowFailed, &Ad::OnShowSucceeded, &Ad::OnClosed, &Ad::OnAppStateChanged);
}
