#include "combat/actors/character.h"
#include "combat/attributes/agent_attributes.h"
#include "combat/boons/orbs/orb_controller.h"
#include "combat/map_mods/base_map_mod.h"
#include "combat/vitals/agent_vitals.h"
#include "gameplay/health_bars/health_bars.h"
#include "movement/body/character_actor.h"
#include "movement/body/character_body.h"
#include "movement/graphics/character_graphics.h"
#include "platform/animation/figure_renderer.h"
#include "platform/tween/tween.h"

/// A hero is bigger and slower. It leaves alone whoever has no ring of orbs.
class GiantDebuff : public BaseMapModBuffPassive {
  static constexpr float kGrowTime = 0.2f;

  Task<> OnApplyPassive() override {
    _orbCtr = Agent->GetComponentInChildren<OrbController>();
    if (!_orbCtr) return {};
    _originOrbSize = _orbCtr->orbRadius;
    _originalSize = characterActor->DefaultBodySize();
    Agent->attributes->AttachModifier(
        MakeModifier(AttributeType::MovementSpeed, MathOperation::AddPercent, -GetValue("speed"), this));
    Resize(GetValue("scale"));
    return {};
  }

  void OnRemoved() override {
    if (_orbCtr) {
      Agent->attributes->DetachModifierFromSource(this);
      Resize(1);
    }
    BaseMapModBuffPassive::OnRemoved();
  }

  void Resize(float scale) {
    // The movement states keep the body at its default size, and the scaler keeps the figure in proportion to that.
    Agent->characterBody->bodySize = _originalSize * scale;
    characterActor->SetBodySize(_originalSize * scale);
    if (const auto scaler = Agent->GetComponentInChildren<CharacterGraphicsScaler>()) scaler->SetEnabled(scale == 1);
    _orbCtr->orbRadius = _originOrbSize * scale;
    const float rise = _originalSize.y * (scale - 1);
    if (const auto bar = Agent->GetComponentInChildren<BaseHealthBar>(Inactive::Include)) {
      bar->GetTransform().Translate({0, rise - barRise, 0});
    }
    barRise = rise;
    if (const auto model = Agent->skeletonAnimation) Tweens::Scale(model->GetTransform(), {scale, scale, 0}, kGrowTime);
  }

  Ref<OrbController> _orbCtr;
  Vec2 _originalSize{0};
  float _originOrbSize = 0;
  float barRise = 0;
};
REGISTER_COMPONENT(GiantDebuff)

/// The actor starts the room with a share of its health, even if it had less.
class InjuryDebuff : public BaseMapModBuffPassive {
  Task<> OnApplyPassive() override {
    Agent->vitals->SetHealth(Agent->vitals->GetHealthMax() * GetValue("hp_percent") / 100);
    return {};
  }
};
REGISTER_COMPONENT(InjuryDebuff)
