#pragma once

#include <limits>

#include "platform/data/fields.h"
#include "platform/scene/component.h"

class Character;

/// Counts the hero's hits in a row for the combo counter, and publishes each change as a ComboEvent.
class ComboEventProcessor : public Component {
 public:
  /// Hits closer together than this many seconds are one swing.
  static constexpr float TimeMinAllowComboNext = 0.1f;

  void OnBind() override;
  void OnEnable() override;
  void OnFrame() override;

 private:
  void OnDealDamageSuccess();
  void SetCombo(int combo);

  Ref<Character> m_Agent;
  int currentCombo = 0;
  double lastTimeResetCombo = 0;
  double lastTimeAttack = -std::numeric_limits<double>::infinity();
  FIELDS(ComboEventProcessor, m_Agent)
};
