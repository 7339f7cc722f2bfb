#pragma once

#include <optional>
#include <string>

#include "config/mastery/mastery_table.h"
#include "platform/core/task.h"
#include "platform/scene/component.h"

class Image;
class Label;
struct MasteryItemUserData;

/// One mastery, with its level, or a padlock until it has been learned.
class UIMasteryItem : public Component {
 public:
  using ClickAction = std::function<void(const MasteryItemData&)>;

  /// With `isConfig` it shows its face even before it has been learned.
  void SetData(const MasteryItemData& localData, const MasteryItemUserData& userData, ClickAction onClick,
               bool isConfig);
  Task<> ShowFxBoot();
  Task<> ShowFxUnlockUpgrade();

  void OnStart() override;

 private:
  Ref<SceneObject> goActive;
  Ref<SceneObject> goLock;
  Ref<Label> textName;
  Ref<Label> textHint;  // how many upgrades open it
  Ref<Image> icon;
  Ref<Label> textLevel;
  Ref<Label> textLevelBoots;
  Ref<SceneObject> FxBoost;
  Ref<SceneObject> FxBoostLoop;
  Ref<SceneObject> FxUnlockUpgrade;
  FIELDS(UIMasteryItem, goActive, goLock, textName, textHint, icon, textLevel, textLevelBoots, FxBoost, FxBoostLoop,
         FxUnlockUpgrade)

  const MasteryItemData* data = nullptr;
  ClickAction callback;
};

/// "Coins found: +5%", as the popups of the masteries show it, or with the value before it "Coins found: +4% >> +5%".
std::string DescribeMasteryBonus(const MasteryItemData& mastery, float value, std::optional<float> before = {});
