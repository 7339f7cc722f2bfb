#pragma once

#include <string>
#include <vector>

#include "platform/core/event.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class Label;
class UIGameplaySurvivalTreasure;
class WorldText;
struct SurvivalTreasureConfig;

/// Lies over the battle screen in a survival room: the treasures, the clock and the warning of a boss.
class UICampaignSurvivalGameplayView : public Component {
 public:
  static std::string FormatSecondsToMMSS(int64_t duration);

  void Init(const std::vector<SurvivalTreasureConfig>& survivalTreasureConfigs);
  /// The room's seconds so far.
  void OnUpdate(float time);
  void DisplayBossBanner(bool isActive) { bannerHolder->SetActive(isActive); }

 private:
  Ref<UIGameplaySurvivalTreasure> survivalTreasure;
  Ref<Label> battleTime;
  Ref<SceneObject> bannerHolder;
  FIELDS(UICampaignSurvivalGameplayView, survivalTreasure, battleTime, bannerHolder)

  Subscription warnings;
};

/// The time that a visitor will still wait, over its head. Whoever spawned it takes it away.
class UINpcTimer : public Component {
 public:
  static std::string FormatSecondsToMMSS(int64_t duration);

  void Init(float seconds);

  void OnFrame() override;

 private:
  Ref<WorldText> timerText;
  FIELDS(UINpcTimer, timerText)

  float timeCountDown = 0;
};
