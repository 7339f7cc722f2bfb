#pragma once

#include "platform/assets/string_tables.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"
#include "platform/tween/tween.h"

class IAgent;
class Label;
struct ComboEvent;

/// Counts the hero's unbroken run of hits.
class ComboView : public Component {
 public:
  void OnCombo(const ComboEvent& event);

  void OnStart() override;
  void OnEnable() override;
  void OnFrame() override;
  void OnDisable() override { StopAnimations(); }

 private:
  void StopAnimations();

  Ref<Label> m_HitTxt;
  LocalizedString m_LocalizeHit;  // {0} is the count
  FIELDS(ComboView, m_HitTxt, m_LocalizeHit)

  std::string format;
  Ref<IAgent> counted;  // whose hits they are
  Tween tween;
  Tween pop;
};
