#pragma once

#include <memory>
#include <string>
#include <vector>

#include "domain/items/affixed_item.h"

struct ArtifactData;

/// What a set of artifacts adds to one of its members, in percent.
struct ArtifactSynergyBuffRuntime {
  bool active = false;
  int promote = 0;
  int setId = 0;
  int atkBuff = 0;
  int hpBuff = 0;
};

struct ListBuffArtifactSynergyRuntime {
  std::vector<ArtifactSynergyBuffRuntime> Runtime;
};

/// One artifact. Its rarity is its definition's and its level is `Promote`. Its stats throw for a key without a
/// definition.
class ArtifactState : public AffixedItem {
 public:
  static constexpr int kMaxPromote = 15;

  ArtifactState() : ArtifactState(0, 0) {}
  ArtifactState(int key, int64_t quantity, int uniqueKey = 0);
  /// One that nobody owns yet.
  static std::shared_ptr<ArtifactState> CreateItem(int key, int promote);

  /// Null for a key without a definition.
  const ArtifactData* Config() const;
  /// Like `Config`, but throws for a key without a definition.
  const ArtifactData& Definition() const;
  void SetConfig(const ArtifactData* config) { _config = config; }

  bool IsMaxStar() const { return Promote >= kMaxPromote; }
  std::string GetRarityAnalytics() const;

  /// Without `force` it works only the first time.
  void InitCache(bool force = false);
  /// Health, then attack; empty before the first `InitCache`.
  const ModifierPresets& MainAttribute() const { return _mainAttribute; }
  const ModifierPresets& GetAttributeBase() const { return _mainAttribute; }
  /// Index 0 is health, any other attack.
  float GetBaseStatLevel(int index = 0, bool isInit = true);

  bool isNew = false;
  ListBuffArtifactSynergyRuntime MainBuffAttribute;  // not saved

 private:
  ItemPtr CloneItem() const override { return std::make_shared<ArtifactState>(*this); }

  mutable const ArtifactData* _config = nullptr;
  ModifierPresets _mainAttribute;
  FIELDS(ArtifactState, isNew)
};
