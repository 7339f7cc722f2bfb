/*
 * Decides whether a menu button is hidden, grey or in colour. Init has to come first: it stores
 * the service, finds the rule and settles which object is shown or hidden. Validate then reads the
 * unlock record, asks the service if the feature is still locked, and hands both answers to
 * SetActiveParent, which changes the scene.
 */
#include "ui/framework/features/ui_button_feature.h"

#include "config/core/config_utils.h"
#include "config/tables/feature_unlock_table.h"
#include "domain/messages/menu_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/feature_unlock_record.h"
#include "platform/core/bus.h"
#include "platform/ui/graphic.h"

void UIButtonFeature::OnBind() {
  // This early, because a button that is hidden from the start must still hear that its feature has opened.
  Bus::Subscribe<OnNofityFeatureOnly>(this, [this](const OnNofityFeatureOnly& message) {
    if (message.feature == feature) Validate();
  });
}

Task<> UIButtonFeature::Init(Ref<IFeatureRequirementCheck> service) {
  unlockFunctionService = std::move(service);
  if (!parentGO) parentGO = GetTransform().Parent()->Owner();
  m_Requirement = ConfigUtils::GetDatabase<FeatureUnlockScriptableObject>()->GetFeatureRequirement(feature);
  parentGO->SetActive(MayShow());
  return {};
}

bool UIButtonFeature::MayShow() const {
  return !m_Requirement || m_Requirement->is_active || m_Requirement->is_show_menu_not_unlock;
}

void UIButtonFeature::Validate() {
  // The rule is also null before Init, so a message that comes too early stops here, before the
  // service and parentGO are needed.
  if (!m_Requirement) return;
  if (!unlockFunctionService) return Log::Error("Service not Injected");
  const bool isUnlocked = PlayerData::Manager().FeatureUnlockRoamingData->FeatureIsUnlocked(feature);
  isActived = isUnlocked || unlockFunctionService->Validate(*m_Requirement);
  SetActiveParent(isUnlocked, isActived);
}

// When the requirement is met but the unlock is not yet recorded, `active` is false and `child`
// true: the graphics are in colour while _objectsOnNotActive still show.
void UIButtonFeature::SetActiveParent(bool active, bool child) {
  if (!MayShow()) return parentGO->SetActive(false);
  if (!m_Requirement) {
    parentGO->SetActive(true);
  } else {
    // An inactive rule gets past MayShow by is_show_menu_not_unlock alone, and parentGO then stays
    // shown as Init left it.
    if (m_Requirement->is_active) parentGO->SetActive(active || m_Requirement->is_show_menu_not_unlock);
    if (icon) icon->material.grey = !child;
    for (const Ref<Graphic>& other : otherIcon) other->material.grey = !child;
  }
  for (const Ref<SceneObject>& object : _objectsOnNotActive) object->SetActive(!active);
  for (const Ref<SceneObject>& object : _objectsOnActive) object->SetActive(active);
}

REGISTER_COMPONENT(UIButtonFeature)
