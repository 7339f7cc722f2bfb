/*
 * Holds the state of the local ad service: what the game has set, which ads are loaded and whether
 * one is playing. Load and Show start coroutines that nobody waits for, so their results come back
 * only through the callbacks. Banner calls change an entry of `banners` by unit id, and most
 * create it if it is missing.
 */
#pragma once

#include <map>
#include <set>

#include "platform/core/task.h"
#include "platform/net/network.h"
#include "platform/services/mediation_client.h"

/// The stand-in for the mediation service, as `Global<LocalMediationClient>()`. An ad that fills the screen is an
/// `AdCard`; banners are only kept track of. It obeys the network's conditions and its own, in unscaled time.
class LocalMediationClient : public Object, public IMediationClient {
 public:
  struct Banner {
    MediationPosition position = MediationPosition::BottomCenter;
    Color background;
    std::string placement;
    bool showing = false;
  };

  void SetAppKey(const std::string& key) override { appKey = key; }
  void Initialize() override { Start().Forget(); }
  void SetUserId(const std::string& id) override { userId = id; }
  void SetVerboseLogging(bool verbose) override { verboseLogging = verbose; }
  void SetTestDeviceIds(const std::vector<std::string>& ids) override { testDeviceIds = ids; }

  // Fetch takes the unit id by value, since it runs on after the caller's string may be gone.
  void Load(MediationFormat format, const std::string& unitId) override { Fetch(format, unitId).Forget(); }
  bool IsReady(MediationFormat format, const std::string& unitId) const override;
  void Show(MediationFormat format, const std::string& unitId, const std::string& placement) override;

  void CreateBanner(const std::string& unitId, MediationPosition position) override;
  void SetBannerBackgroundColor(const std::string& unitId, Color color) override { banners[unitId].background = color; }
  void SetBannerPlacement(const std::string& unitId, const std::string& placement) override;
  void ShowBanner(const std::string& unitId) override;
  // The next ShowBanner then counts as a new view and can pay again.
  void HideBanner(const std::string& unitId) override { banners[unitId].showing = false; }
  void DestroyBanner(const std::string& unitId) override { banners.erase(unitId); }

  NetworkConditions conditions;
  // What each ad reports as its revenue, whatever its format.
  double revenuePerView = 0.002;

  // What it was told.
  std::string appKey;
  std::string userId;
  bool verboseLogging = false;
  std::vector<std::string> testDeviceIds;
  std::map<std::string, Banner> banners;

 private:
  Task<> Start();
  Task<> Fetch(MediationFormat format, std::string unitId);
  Task<> Play(MediationFormat format, MediatedAd ad, bool ready);
  MediatedAd Describe(std::string unitId, std::string placement = {}) const;

  // A set, so loading a unit twice before it is shown still gives one ad.
  std::set<std::pair<MediationFormat, std::string>> loaded;
  // True from the opening of a card until it closes; IsReady is false meanwhile.
  bool isPlaying = false;
  int views = 0;
};
