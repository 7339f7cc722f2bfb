#pragma once

#include <array>
#include <string>
#include <vector>

#include "platform/core/event.h"
#include "platform/math/color.h"

enum class MediationFormat { Banner, Interstitial, Rewarded, AppOpen };
enum class MediationPosition { TopCenter, BottomCenter };

/// The codes with which a load or a show fails.
namespace MediationError {

constexpr int kNoFill = 204;
constexpr int kInternal = -5001;
constexpr int kNoNetwork = -1009;
constexpr int kTimeout = -1001;
constexpr int kNetwork = -1000;
constexpr int kNotReady = -24;

}  // namespace MediationError

/// The ad that a callback is about.
struct MediatedAd {
  std::string unitId;
  std::string networkName;
  std::string placement;
  double revenue = 0;
};

/// What happens to the ads of one format, whatever their unit.
struct MediationCallbacks {
  Event<MediatedAd> loaded, displayed, clicked, hidden, receivedReward, revenuePaid;
  /// With the code and the unit id.
  Event<int, std::string> loadFailed, displayFailed;
};

/// The client of a service that picks ads from several networks. It answers through callbacks, on a later frame.
class IMediationClient {
 public:
  virtual ~IMediationClient() = default;

  virtual void SetAppKey(const std::string& appKey) = 0;
  virtual void Initialize() = 0;
  virtual void SetUserId(const std::string& userId) = 0;
  virtual void SetVerboseLogging(bool verbose) = 0;
  virtual void SetTestDeviceIds(const std::vector<std::string>& ids) = 0;

  /// For the formats that fill the screen.
  virtual void Load(MediationFormat format, const std::string& unitId) = 0;
  virtual bool IsReady(MediationFormat format, const std::string& unitId) const = 0;
  virtual void Show(MediationFormat format, const std::string& unitId, const std::string& placement) = 0;

  virtual void CreateBanner(const std::string& unitId, MediationPosition position) = 0;
  virtual void SetBannerBackgroundColor(const std::string& unitId, Color color) = 0;
  virtual void SetBannerPlacement(const std::string& unitId, const std::string& placement) = 0;
  virtual void ShowBanner(const std::string& unitId) = 0;
  virtual void HideBanner(const std::string& unitId) = 0;
  virtual void DestroyBanner(const std::string& unitId) = 0;

  MediationCallbacks& Callbacks(MediationFormat format) { return callbacks.at(static_cast<size_t>(format)); }

  Event<> initialized;

 private:
  std::array<MediationCallbacks, 4> callbacks;
};

/// The client that the game talks to.
IMediationClient& MediationClient();
