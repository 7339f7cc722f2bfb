#pragma once

#include "config/rewards/timed_treasures.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class Image;
class Label;

/// A chest on the time bar, which lights up when its second has come.
class UISurvivalTreasureItem : public Component {
 public:
  void Init(float configTime);
  void OnUpdateTime(float now) { SetActiveTreasure(now >= time); }
  void SetActiveTreasure(bool active) { activated->SetActive(active); }

 private:
  Ref<SceneObject> activated;
  Ref<Label> m_TimeMilestoneTxt;
  FIELDS(UISurvivalTreasureItem, activated, m_TimeMilestoneTxt)

  float time = 0;
};

/// A bar that fills as the hero holds out, with the treasures along it.
class UIGameplaySurvivalTreasure : public Component {
 public:
  /// It is full after so many seconds. Treasures beyond its last marker are not shown.
  void Init(int seconds, const std::vector<SurvivalTreasureConfig>& runtimes);
  void SetTime(float time);

 private:
  std::vector<Ref<UISurvivalTreasureItem>> m_Items;
  Ref<Image> m_FilledProgressImg;  // its parent is the bar's full length
  Ref<Label> m_TimeLeftTxt;
  FIELDS(UIGameplaySurvivalTreasure, m_Items, m_FilledProgressImg, m_TimeLeftTxt)

  int duration = 0;
};
