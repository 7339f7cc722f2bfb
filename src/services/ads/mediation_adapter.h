/*
 * Implements the placement interfaces on top of the mediation client. MediatedPlacement holds the
 * unit, the format and the event wiring; MediatedFullScreenAd adds the loading, readiness and
 * failures that full-screen formats have in common; the concrete classes add their own show call
 * and events. Calls go to the client by unit id, but its callbacks are grouped by format.
 */
#pragma once

#include <string>
#include <vector>

#include "platform/services/mediation_client.h"
#include "services/ads/ad_placements.h"

/// From the mediation client's terms to ours, and back.
namespace MaxApplovinExtensions {

AdError ToErrorCode(int code, AdPlacementPtr placement);
ImpressionData ToImpressionData(const MediatedAd& ad, AdFormat format);
MediationPosition ToMaxApplovinBannerPosition(BannerPosition position);

}  // namespace MaxApplovinExtensions

/// The back end that talks to the mediation client.
class MaxApplovinAdapter : public Object, public IAdAdapter {
 public:
  // Setting the key on construction puts it ahead of Initialize.
  explicit MaxApplovinAdapter(const std::string& appKey) { MediationClient().SetAppKey(appKey); }

  void Initialize(std::function<void(bool)> onComplete) override;
  void SetUserId(const std::string& userId) { MediationClient().SetUserId(userId); }
  void SetVerboseLogging(bool verbose) { MediationClient().SetVerboseLogging(verbose); }
  void SetTestDeviceIds(const std::vector<std::string>& ids) { MediationClient().SetTestDeviceIds(ids); }
};

/// What its placements share: each turns the client's callbacks for its format, of whatever unit, into its own events.
class MediatedPlacement : public Object {
 public:
  std::string UnitId;
  AdPlacementPtr AdPlacement;  // of the latest show

 protected:
  MediatedPlacement(MediationFormat format, std::string unitId) : UnitId(std::move(unitId)), format(format) {}

  // Two placements of one format share these callbacks, so both would raise events for an ad of
  // either unit.
  MediationCallbacks& Client() const { return MediationClient().Callbacks(format); }
  void ShowUnder(AdPlacementPtr placement);

  // The two event types choose the overload. The same loaded callback raises a full-screen ad's
  // OnLoadSucceeded with no arguments, but a banner's with the current AdPlacement.
  void Pass(Event<MediatedAd>& callback, const Event<>& event);
  void Pass(Event<MediatedAd>& callback, const Event<AdPlacementPtr>& event);
  void Pass(Event<int, std::string>& callback, const Event<AdError>& event);
  void PassImpressions(AdFormat as, const Event<ImpressionData>& event);
  void PassShows(const IUnrewardedAd& ad);

  // Selects the callbacks as well as the client's load and show calls, so it must not change after
  // the constructor has subscribed.
  const MediationFormat format;
};

// Interface must offer the events of IFullScreenAd. Show is left to the subclasses, because an
// app-open ad takes no placement and the others do.
template <class Interface>
class MediatedFullScreenAd : public MediatedPlacement, public Interface {
 public:
  bool IsReady() const override { return MediationClient().IsReady(format, UnitId); }
  void Load() override { MediationClient().Load(format, UnitId); }

 protected:
  // The events belong to a base that depends on the template parameter, so they are found only
  // through `this->`.
  MediatedFullScreenAd(MediationFormat format, std::string unitId) : MediatedPlacement(format, std::move(unitId)) {
    Pass(Client().loaded, this->OnLoadSucceeded);
    Pass(Client().loadFailed, this->OnLoadFailed);
    Pass(Client().displayFailed, this->OnShowFailed);
  }
};

// Built directly on MediatedPlacement, since a banner has no readiness check or failed show, and
// the client has separate calls for it.
class MaxApplovinBanner : public MediatedPlacement, public IBannerAdapter {
 public:
  MaxApplovinBanner(std::string unitId, BannerSize size, BannerPosition position);

  void Load() override;
  void SetBackgroundColor(Color color) { MediationClient().SetBannerBackgroundColor(UnitId, color); }
  void Show() override { MediationClient().ShowBanner(UnitId); }
  void Hide() override { MediationClient().HideBanner(UnitId); }
  void Destroy() override { MediationClient().DestroyBanner(UnitId); }

  BannerSize AdSize;  // the client chooses for itself
  // Read by Load, so a change takes effect at the next load.
  BannerPosition AdPosition;
};

class MaxApplovinInterstitial : public MediatedFullScreenAd<IInterstitialAdapter> {
 public:
  explicit MaxApplovinInterstitial(std::string unitId);

  // Goes through ShowUnder, so the events of this show carry its placement.
  void Show(AdPlacementPtr placement) override { ShowUnder(std::move(placement)); }
};

class MaxApplovinRewardVideo : public MediatedFullScreenAd<IRewardVideoAdapter> {
 public:
  explicit MaxApplovinRewardVideo(std::string unitId);

  void Show(AdPlacementPtr placement) override { ShowUnder(std::move(placement)); }
};

/// It reports no impressions.
class MaxApplovinAppOpen : public MediatedFullScreenAd<IAppOpenAdapter> {
 public:
  explicit MaxApplovinAppOpen(std::string unitId);

  // The client gets an empty name, while the events carry the placement set in the constructor.
  void Show() override { MediationClient().Show(format, UnitId, ""); }
};
