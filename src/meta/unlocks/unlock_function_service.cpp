/*
 * Compares the unlock table with the player's progress and opens what has become due. `SetUp`
 * loads the table and subscribes to the messages that start a new pass. A pass opens quiet
 * features at once and queues the others for a popup, with a set of pending features to keep an
 * announcement from being queued twice.
 */
#include "meta/unlocks/unlock_function_service.h"

#include "config/core/config_utils.h"
#include "config/tables/feature_unlock_table.h"
#include "domain/messages/app_messages.h"
#include "domain/messages/menu_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/feature_unlock_record.h"
#include "meta/notifications/notify_feature_unlock.h"
#include "platform/core/wait.h"

namespace {

/// A first purchase opens its gift, and the gift's popup the starter packs, however few rooms were cleared by then. Who
/// has bought a pack must find it again.
bool MayOpenEarly(EFeature feature) { return feature == EFeature::First_Purchase || feature == EFeature::Starter_Pack; }

}  // namespace

Task<> UnlockFunctionService::SetUp() {
  // The table can be fetched only after the preload; the token ends the wait if the component is
  // destroyed first.
  co_await WaitUntil(ConfigUtils::IsDonePreload, DestroyToken());
  _data = ConfigUtils::GetDatabase<FeatureUnlockScriptableObject>();
  disposable += Bus::Subscribe<OnNotifyFeature>(this, &UnlockFunctionService::OnNotifyFeatures);
  disposable += Bus::Subscribe<ReloadData>(this, &UnlockFunctionService::OnReloadData);
  // Messages sent before the subscription were missed, so one pass runs right away.
  OnNotifyFeatures();
}

// Looks at the feature's own condition alone, not at `is_active` or its owner. A feature without a
// row fails.
bool UnlockFunctionService::IsRuleMet(EFeature feature) {
  const auto* rule = ConfigUtils::GetDatabase<FeatureUnlockScriptableObject>()->GetFeatureRequirement(feature);
  return rule && Validate(rule->unlockFunction);
}

bool UnlockFunctionService::Validate(const FeatureRequirementUnlock& rule) {
  if (!_data || !rule.is_active) return false;
  // Goes one level up: the owner's condition counts, but not that of the owner's owner.
  return (rule.ownGroupFeature == EFeature::None || IsRuleMet(rule.ownGroupFeature)) && Validate(rule.unlockFunction);
}

bool UnlockFunctionService::LockUnmetFeatures() {
  return PlayerData::Manager().FeatureUnlockRoamingData->FixData(
      [this](EFeature open) { return MayOpenEarly(open) || IsRuleMet(open); });
}

void UnlockFunctionService::OnNotifyFeatures() {
  auto& record = PlayerData::Manager().FeatureUnlockRoamingData;
  if (!_data || !record) return;
  bool hasOpened = false;
  for (const FeatureUnlockGroup& group : _data->FeatureUnlocks) {
    // The first feature stands for its group: while it fails, the rest are not even looked at. A
    // group must not be empty, since `at(0)` would throw.
    if (!Validate(group.Features.at(0))) continue;
    for (const FeatureRequirementUnlock& rule : group.Features) {
      // A queued feature is not unlocked in the record yet, so the set has to be asked as well.
      if (!rule.is_active || _queueFeatureUnlock.contains(rule.feature)) continue;
      if (record->FeatureIsUnlocked(rule.feature) || !Validate(rule.unlockFunction)) continue;
      rule.show_popup ? EnQueue(rule.feature) : OpenSilently(rule.feature);
      hasOpened |= !rule.show_popup;
    }
  }
  // One save for the whole pass, as `OpenSilently` does not save.
  record.Save();
  // Its entry may still have a reason to hide, such as an event between its seasons.
  if (hasOpened) Bus::Publish(OnRefreshMainMenu{});
}

void UnlockFunctionService::OpenSilently(EFeature feature) {
  PlayerData::Manager().FeatureUnlockRoamingData->UnlockFeature(feature);
  Bus::Publish(OnNofityFeatureOnly{feature});  // A menu that is open shows its button.
}

void UnlockFunctionService::EnQueue(EFeature feature) {
  // The entry stays until the announcement reports its end, or a reload clears the set.
  if (!_queueFeatureUnlock.insert(feature).second) return;
  QueueNotify<NotifyFeatureUnlock>(feature, [self = Ref(this), feature] {
    if (self) self->_queueFeatureUnlock.erase(feature);
  });
}

REGISTER_COMPONENT(UnlockFunctionService)
