#pragma once

#include <functional>
#include <memory>
#include <optional>

#include "config/ads/ads_type.h"
#include "ui/framework/windows/music_controller.h"

class IAdsRuntime;

/// What the common windows need of `GameData`, the root of the menus' state, which lies in a higher layer. Its scope
/// registers it under this type too.
class IGameData {
 public:
  struct HeroPower {
    float attack = 0;
    float maxHealth = 0;
  };

  virtual ~IGameData() = default;

  /// Sets up the features' controllers, unless that has been done and it is not forced.
  virtual void Initialize(bool force) {}
  /// Of the selected hero, with everything that he wears.
  virtual HeroPower GetHeroPower() = 0;
  /// None while no star event runs.
  virtual std::optional<int> RunningStarEventId() { return std::nullopt; }

  /// Whether the player has bought their way out of ads, for good or for a time that has not run out.
  virtual bool HasSkipedAds() { return false; }
  /// Null before the boot has set the game up. A reload replaces them all, so ask anew each time.
  virtual std::shared_ptr<IAdsRuntime> GetAdsRuntime(AdsType adsType) const { return nullptr; }
  /// Shows an ad of that placement. Calls back only for one that was watched, or that the player may skip.
  void ShowAds(AdsType adsType, std::function<void()> onComplete);

  /// Whether everything outside a battle is set up.
  bool IsInitialized = false;
  double TimeSessionGame = 0;  // the real time at which this started
  MusicController Music;
};
