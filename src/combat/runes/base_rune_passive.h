#pragma once

#include "combat/gear/affix_passive.h"

class RuneState;

/// The passive of a rune.
class IRunePassive : public virtual IPassive {
 public:
  /// Hands it the owned rune and the affix that grants it.
  virtual void Load(std::shared_ptr<RuneState> rune, const RarityAffixPreset& preset) = 0;
};

/// A rune's passive, on the root of a template of its own. As it is, it raises its template's `stats`.
class BaseRunePassive : public AffixPassive, public IRunePassive {
 public:
  void Load(std::shared_ptr<RuneState> rune, const RarityAffixPreset& preset) override;

 protected:
  std::shared_ptr<RuneState> itemState;
};
