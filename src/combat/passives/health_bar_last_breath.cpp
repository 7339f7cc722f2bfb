/*
 * Empties the bar over the given time, then hides it and restores the character's look.
 */
#include "combat/passives/health_bar_last_breath.h"

#include <algorithm>

#include "combat/actors/character.h"
#include "combat/effects/material_property_modifier.h"
#include "combat/vitals/agent_vitals.h"
#include "platform/core/clock.h"
#include "platform/core/wait.h"
#include "platform/scene/transform.h"

REGISTER_COMPONENT(HealthBarLastBreath)

void HealthBarLastBreath::UpdateProgress(float percent) { lastbreath->SetLocalScale({percent, 1, 0}); }

Task<> HealthBarLastBreath::RunLastBreath(Ref<Character> character, float duration) {
  const CancelToken token = running.Renew() | DestroyToken() | character->DestroyToken();
  // Held by a local, so the immunity ends with this coroutine even when the token cuts it short.
  const Immunity::Hold immune = character->vitals->takeNoDamage.Begin();
  Owner().SetActive(true);
  UpdateProgress(1);
  character->materialPropertyModifier->ApplyLastBreath();

  // A duration of 0 skips the loop, and with it the division.
  for (float elapsed = 0; duration > 0 && elapsed <= duration;) {
    co_await NextFrame(token);
    elapsed += Clock::DeltaTime();
    // Half a second into 2 gives 0.75; the last frame may overshoot, hence the floor.
    UpdateProgress(std::max(0.0f, 1 - elapsed / duration));
  }

  UpdateProgress(0);
  Owner().SetActive(false);
  character->materialPropertyModifier->RemoveLastBreath();
}
