/*
 * Shows the hero's combo in a label that fades in and pops at each counted hit, fed by
 * `ComboEvent` from the bus. OnCombo remembers the event's source, and OnFrame clears the label
 * once that source is gone. Both tweens are kept in fields so that a new event, or disabling the
 * view, can stop them midway.
 */
#include "ui/battle/indicators/combo_view.h"

#include "combat/vitals/agent.h"
#include "domain/messages/combat_messages.h"
#include "platform/core/bus.h"
#include "platform/scene/transform.h"
#include "platform/text/format.h"
#include "platform/ui/label.h"

REGISTER_COMPONENT(ComboView)

namespace {

constexpr float kFadeIn = 0.1f;
constexpr float kFadeOut = 0.3f;
constexpr float kPopScale = 1.2f;
constexpr float kPopSeconds = 0.15f;

}  // namespace

void ComboView::OnStart() { Bus::Subscribe<ComboEvent>(this, &ComboView::OnCombo); }

void ComboView::OnEnable() {
  m_HitTxt->SetText("");
  format = m_LocalizeHit.Text();
}

// The screen outlasts a tutorial that starts again, but the count ends with its hero.
void ComboView::OnFrame() {
  if (!counted && !m_HitTxt->Text().empty()) OnCombo({});
}

void ComboView::OnCombo(const ComboEvent& event) {
  StopAnimations();
  counted = event.source;
  if (event.combo != 0) {
    tween = Tweens::Fade(m_HitTxt, 1, kFadeIn);
    m_HitTxt->SetText(Format(format, event.combo));
    // Each hit starts again from 1.2 times the size, and the tween shrinks the label back to 1.
    m_HitTxt->GetTransform().SetLocalScale(Vec3(kPopScale));
    pop = Tweens::Scale(m_HitTxt->GetTransform(), 1, kPopSeconds);
  } else if (!m_HitTxt->Text().empty()) {
    m_HitTxt->SetText("");
    tween = Tweens::Fade(m_HitTxt, 0, kFadeOut);
  }
}

void ComboView::StopAnimations() {
  tween.Kill();
  pop.Kill();
}
