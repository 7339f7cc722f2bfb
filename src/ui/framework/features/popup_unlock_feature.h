#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "ui/framework/features/feature_icon.h"
#include "ui/framework/windows/base_popup.h"

/// Open the popup with a shared_ptr to it to see `feature` emptied when the popup closes.
struct PopupUnlockFeatureData {
  std::vector<FeatureIconData> feature;
  std::function<void()> callback;  // after the close
  bool flyToMenu = true;           // for the opener's own use
};

/// A fixed row of feature icons.
class UIUnlockFeatureGroup : public Component {
 public:
  /// Features beyond the last icon are not shown.
  Task<> Set(const std::vector<FeatureIconData>& features);

 private:
  std::vector<Ref<UIFeatureIcon>> featureIconsCache;
  FIELDS(UIUnlockFeatureGroup, featureIconsCache)
};

/// Announces features that have just opened; the battle pass has a panel of its own. Its argument is a
/// `PopupUnlockFeatureData`.
class PopupUnlockFeature : public BasePopup {
 public:
  Task<> Initialize(Args args) override;
  void DidPopExit(Args args) override;

 private:
  Task<> SetupUI();

  Ref<UIUnlockFeatureGroup> m_Features;
  Ref<SceneObject> m_BattlePass;
  FIELDS(PopupUnlockFeature, m_Features, m_BattlePass)

  std::shared_ptr<PopupUnlockFeatureData> data;
};
