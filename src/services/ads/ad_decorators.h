/*
 * Forwards calls down to an ad placement, sends its events back up, and can reload it by itself.
 * The decorators do the forwarding, and AutoRequest sits on one of them and ties the adapter's
 * events to a request strategy. The wiring is all done in constructors, from the base outwards,
 * and that order decides who hears an event first.
 */
#pragma once

#include "services/ads/ad_placements.h"
#include "services/ads/request_strategy.h"

/// Wraps a placement: passes operations down to it, and raises its events as its own.
template <class Interface>
class AdDecorator : public Object, public Interface {
 public:
  void Load() override { Adapter->Load(); }

  const Ref<Interface> Adapter;

 protected:
  // The adapter must not be null, because Relay dereferences it right here.
  explicit AdDecorator(Ref<Interface> adapter) : Adapter(std::move(adapter)) {
    // OnLoadSucceeded carries a placement for a banner and nothing for a full-screen ad; RelayOne
    // deduces the arguments of each.
    Relay(&Interface::OnLoadFailed, &Interface::OnLoadSucceeded, &Interface::OnImpressionSuccess);
  }

  // Each member pointer picks the same event on two objects: the adapter's as the source, this
  // decorator's as the target.
  template <class... Events>
  void Relay(Events... events) {
    (RelayOne((*Adapter).*events, this->*events), ...);
  }

 private:
  template <class... Args>
  void RelayOne(Event<Args...>& from, Event<Args...>& to) {
    // The target is held by reference. It is a member of this decorator, so the handler must not
    // run once the decorator is gone.
    from.Subscribe(this, [&to](const Args&... args) { to(args...); });
  }
};

class BannerDecorator : public AdDecorator<IBannerAdapter> {
 public:
  explicit BannerDecorator(Ref<IBannerAdapter> adapter) : AdDecorator(std::move(adapter)) {}

  void Show() override { Adapter->Show(); }
  void Hide() override { Adapter->Hide(); }
  void Destroy() final { Adapter->Destroy(); }
};

class InterstitialDecorator : public AdDecorator<IInterstitialAdapter> {
 public:
  explicit InterstitialDecorator(Ref<IInterstitialAdapter> adapter);

  bool IsReady() const override { return Adapter->IsReady(); }
  void Show(AdPlacementPtr placement) override { Adapter->Show(std::move(placement)); }
};

class RewardVideoDecorator : public AdDecorator<IRewardVideoAdapter> {
 public:
  explicit RewardVideoDecorator(Ref<IRewardVideoAdapter> adapter);

  bool IsReady() const override { return Adapter->IsReady(); }
  void Show(AdPlacementPtr placement) override { Adapter->Show(std::move(placement)); }
};

/// It does not pass on clicks.
class AppOpenDecorator : public AdDecorator<IAppOpenAdapter> {
 public:
  explicit AppOpenDecorator(Ref<IAppOpenAdapter> adapter);

  bool IsReady() const override { return Adapter->IsReady(); }
  void Show() override { Adapter->Show(); }
};

/// Keeps a placement filled: it loads whenever the strategy says so, and at once when a show has used the ad up. Each
/// event reaches the listeners before it is acted on.
template <class Decorator>
class AutoRequest : public Decorator {
 public:
  // The adapter is copied into the base, not moved, because the subscriptions below still use it.
  // The base has subscribed its relays by then, which puts them ahead of these handlers.
  AutoRequest(Ref<IRequestStrategy> strategy, decltype(Decorator::Adapter) adapter)
      : Decorator(adapter), RequestStrategy(std::move(strategy)) {
    const auto load = [this] { this->Load(); };
    // A strategy may be shared. Its OnRequest then loads all the placements subscribed to it, not
    // just the one whose load failed.
    RequestStrategy->OnRequest.Subscribe(this, load);
    adapter->OnLoadSucceeded.Subscribe(this, [this] { RequestStrategy->MarkSuccess(); });
    // A failed load goes through the strategy and its wait, while the handlers below load
    // directly.
    adapter->OnLoadFailed.Subscribe(this, [this] { RequestStrategy->Request(); });
    // Tested at compile time, because a banner has none of these events.
    if constexpr (std::derived_from<Decorator, IFullScreenAd>) adapter->OnShowFailed.Subscribe(this, load);
    if constexpr (std::derived_from<Decorator, IUnrewardedAd>) adapter->OnClosed.Subscribe(this, load);
    if constexpr (std::derived_from<Decorator, IRewardVideoAdapter>) adapter->OnVideoClosed.Subscribe(this, load);
  }

  const Ref<IRequestStrategy> RequestStrategy;
};

using AutoRequestBanner = AutoRequest<BannerDecorator>;
using AutoRequestInterstitial = AutoRequest<InterstitialDecorator>;
using AutoRequestRewardVideo = AutoRequest<RewardVideoDecorator>;
using AutoRequestAppOpen = AutoRequest<AppOpenDecorator>;
