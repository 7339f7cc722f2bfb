#pragma once

#include "meta/gacha/gacha_handler.h"

/// The rune summon: one rune, sometimes two, and no guarantees.
class RuneBoxGacha : public BaseGachaHandler {
 public:
  RuneBoxGacha() : BaseGachaHandler(GachaBoxType::Rune, 0) {}

 private:
  ItemList Draw(const GachaContext&) override;
};

/// The artifact summon, which draws a pool and then one of its items. With pity, the tenth opening is Epic at the
/// latest, and the fiftieth Legendary or Mythic.
class ArtifactBoxGacha : public BaseGachaHandler {
 public:
  ArtifactBoxGacha() : BaseGachaHandler(GachaBoxType::Artifact, 0) {}

  int randomPoolId = 0;  // of the last opening

 private:
  ItemList Draw(const GachaContext& gachaContext) override;
};
