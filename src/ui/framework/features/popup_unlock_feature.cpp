/*
 * Shows newly opened features in a popup. Initialize keeps the opener's data and starts SetupUI
 * without waiting for it, which picks either the battle pass panel or the row of icons. The data
 * is shared with the opener, who also sees what DidPopExit does to it.
 */
#include "ui/framework/features/popup_unlock_feature.h"

#include "platform/core/wait.h"

Task<> UIUnlockFeatureGroup::Set(const std::vector<FeatureIconData>& features) {
  std::vector<Task<>> loads;
  for (size_t i = 0; i < featureIconsCache.size(); ++i) {
    if (i < features.size()) loads.push_back(featureIconsCache[i]->Set(features[i]));
    featureIconsCache[i]->Owner().SetActive(i < features.size());
  }
  return WhenAll(loads);
}

Task<> PopupUnlockFeature::Initialize(Args args) {
  data = args.GetOr(0, std::make_shared<PopupUnlockFeatureData>());
  SetupUI().Forget();
  return BasePopup::Initialize(args);
}

Task<> PopupUnlockFeature::SetupUI() {
  // One battle pass in the list is enough to switch to its panel, and the other features are then
  // not shown.
  const bool isBattlePass = std::ranges::count(data->feature, EFeature::Battle_Pass, &FeatureIconData::feature) > 0;
  m_Features->Owner().SetActive(!isBattlePass);
  m_BattlePass->SetActive(isBattlePass);
  return isBattlePass ? Task<>() : m_Features->Set(data->feature);
}

void PopupUnlockFeature::DidPopExit(Args args) {
  BasePopup::DidPopExit(args);
  // The list is emptied first, so the callback already finds it clear.
  data->feature.clear();
  if (data->callback) data->callback();
}

REGISTER_COMPONENT(UIUnlockFeatureGroup)
REGISTER_COMPONENT(PopupUnlockFeature)
