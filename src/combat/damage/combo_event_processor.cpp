/*
 * Each counted hit raises the combo and restarts its time limit, and `OnFrame` sets it back to
 * zero once that has run out.
 */
#include "combat/damage/combo_event_processor.h"

#include "combat/actors/character.h"
#include "config/core/config_constants.h"
#include "domain/messages/combat_messages.h"
#include "platform/core/bus.h"
#include "platform/core/clock.h"

REGISTER_COMPONENT(ComboEventProcessor)

void ComboEventProcessor::OnBind() {
  if (!m_Agent) m_Agent = GetComponent<Character>();
}

void ComboEventProcessor::OnEnable() {
  m_Agent->OnDealDamageSuccess.Subscribe(this, &ComboEventProcessor::OnDealDamageSuccess).Until(DisableToken());
}

void ComboEventProcessor::OnFrame() {
  // The test for zero keeps an ended combo from being published again and again.
  if (currentCombo > 0 && Clock::Time() - lastTimeResetCombo > ConfigConstants::TimeResetCombo()) SetCombo(0);
}

void ComboEventProcessor::OnDealDamageSuccess() {
  // Rounded, or hits exactly that far apart would count as one.
  if (static_cast<float>(Clock::Time() - lastTimeAttack) < TimeMinAllowComboNext) return;
  // Skipped hits do not move this: of hits at 1.00, 1.06 and 1.12 the first and the third count.
  lastTimeAttack = Clock::Time();
  SetCombo(currentCombo + 1);
}

void ComboEventProcessor::SetCombo(int combo) {
  currentCombo = combo;
  lastTimeResetCombo = Clock::Time();
  Bus::Publish(ComboEvent{currentCombo, m_Agent});
}
