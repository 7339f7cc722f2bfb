#pragma once

#include "meta/gacha/gacha_handler.h"

// Heroes are summoned as shards. A big pack is one of 5 or 10.

/// The normal hero summon. Big packs grow likelier the longer the player goes without, and the tenth opening has one.
class HeroNormalBoxGacha : public BaseGachaHandler {
 public:
  static constexpr int softPity5 = 3;  // the count of small packs beyond which the odds rise

  HeroNormalBoxGacha() : BaseGachaHandler(GachaBoxType::HeroNormal, 0) {}

  const GachaMenuItemConfig& gachaConfig() const { return Menu(); }
  /// One item for each box, without scripted openings. It moves no count.
  ItemList GetRandomGacha(const GachaMenuItemConfig& gachaMenu, bool isShowLog, bool usePity) const;
  /// The weight of the pack of that size in that menu, or 0.
  static float GetRateHeroShard(int gachaId, int amount);

 private:
  ItemList Draw(const GachaContext&) override;
};

/// The hero banner: a big pack at every tenth opening, and one of a rare hero at every thirtieth. While a banner is up,
/// that hero is a featured one.
class HeroBannerBoxGacha : public BaseGachaHandler {
 public:
  HeroBannerBoxGacha() : BaseGachaHandler(GachaBoxType::HeroBanner, 0) {}

 private:
  ItemList Draw(const GachaContext& gachaContext) override;
  int64_t DrawBigPack() const;
};
