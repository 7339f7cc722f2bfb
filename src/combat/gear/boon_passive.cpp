/*
 * Grants a boon by publishing the same kind of pick message for the wearer, marked as coming from
 * a passive, and shows the sound and toast once the handlers are done.
 */
#include "combat/actors/character.h"
#include "combat/boons/boon_manager.h"
#include "combat/gear/base_equipment_passive.h"
#include "combat/vitals/agent_vitals.h"
#include "config/sound/sound_fx_wrapper.h"
#include "domain/messages/boon_messages.h"
#include "platform/core/bus.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/navigation/window_container_manager.h"

/// The wearer starts the run with a boon, and keeps it.
class EquipmentPassiveActiveBoon : public BaseEquipmentPassive {
  Task<> OnApplyPassive() override {
    co_await BaseEquipmentPassive::OnApplyPassive();
    BoonExtensions::GetBoonManager(Agent)->AddPreselected(1);
    const int boonId = GetWhole("boon_id");
    const BoonSelected pick{.BoonId = boonId, .boonIncomeSource = BoonIncomeSource::Passive, .agent = Agent};
    // Taken before the wait, because this object may be gone when it ends. The check after it
    // throws in that case, before Agent is touched again.
    const CancelToken token = DestroyToken();
    co_await Bus::PublishAsync(pick, token);
    token.ThrowIfCancelled();

    SoundFXWrapper::PlaySFXBoonTaken();
    Agent->vitals->OnHealthChanged();
    // Without a window manager the boon still counts, and just the toast is left out.
    if (const auto windows = ScreenNavigator::ContainerManager()) {
      windows->LoadToastGetBoon("ToastRewardBoon", FindBoon(boonId)).Forget();
    }
  }
};
REGISTER_COMPONENT(EquipmentPassiveActiveBoon)
