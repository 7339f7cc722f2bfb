#pragma once

#include <memory>

#include "movement/animation/animation_data.h"
#include "movement/animation/animation_handler.h"

/// Plays the steps of a hero's combo, and tells when one may give way to the next. An index must be that of a step.
class ComboAnimationHandler : public AnimationHandler {
 public:
  using AnimationHandler::PlayAnimation;

  ComboAnimationHandler();

  /// A failure is logged, and nothing plays.
  void PlayAnimation(int attackIndex) override;
  const AnimationClip* GetAnimation(int attackIndex) const override;
  float GetAnimationDurationFor(int index) const override;
  const std::string& GetAnimationNameFor(int index) const { return Step(index).animation; }
  virtual const AttackAnimationData& Step(int index) const = 0;

  Event<> OnChangePresetAnimation;
  /// With the step whose clip reached its cancel point, or -1 for a clip that is no step.
  Event<int> OnPlayNextAnimation;

 protected:
  virtual void StartClip(const AnimationClip& clip, bool loop);

 private:
  int IndexOf(const AnimationClip& clip) const;

  std::string cancelAnimationEventName = "cancel_attack";
  FIELDS(ComboAnimationHandler, cancelAnimationEventName)
};

/// A combo handler whose steps come from a preset that can be exchanged.
template <class Preset>
class PresetAnimationHandler : public ComboAnimationHandler {
 public:
  const std::shared_ptr<const Preset>& CurrentPreset() const { return currentPreset; }
  void SetCurrentPreset(std::shared_ptr<const Preset> preset) {
    currentPreset = std::move(preset);
    OnChangePresetAnimation();
  }

  int GetAnimationCount() const override { return currentPreset ? currentPreset->Count() : 0; }
  const AttackAnimationData& Step(int index) const override {
    if (!currentPreset) throw std::logic_error("The combo has no steps");
    return currentPreset->GetAnimationByIndex(index);
  }

  void OnCreate() override { SetCurrentPreset(attackAnimationData); }

 protected:
  /// To the variant, or back from it.
  void SwitchWith(const std::shared_ptr<const Preset>& variant) {
    SetUsedVariant(!IsUsedVariant());
    SetCurrentPreset(IsUsedVariant() ? variant : attackAnimationData);
  }

  std::shared_ptr<const Preset> attackAnimationData;

 private:
  std::shared_ptr<const Preset> currentPreset;
};

/// The combo on the ground.
class GroundAnimationHandler : public PresetAnimationHandler<GroundAnimationData> {
 public:
  GroundAnimationHandler();
  void OnBind() override;

  float GetAttackDistanceFor(int index) const { return Step(index).distance; }
  float GetAttackDurationFor(int index) const { return Step(index).duration; }

  Event<> OnMoveCombo;
  Event<> OnLockAction;
  Event<> OnCompleteAction;

 private:
  std::string lockAnimationEventName = "lock_action";
  std::string moveComboEventName = "move_combo";
  std::string completeEventName = "complete";
  std::string vibrationEventName = "vibranium";
  Ref<ImpulseSource> impulseSource;  // that of its own object, unless set
  FIELDS(GroundAnimationHandler, lockAnimationEventName, moveComboEventName, completeEventName, vibrationEventName,
         attackAnimationData, impulseSource)
};

/// The combo in the air.
class AirAnimationHandler : public PresetAnimationHandler<AirAnimationData> {
 public:
  AirAnimationHandler() { Route(bounchEventName, OnBounch); }

  /// The last step's, for an index that is no step.
  const AnimationClip* GetAnimation(int attackIndex) const override;
  const AirAttackAnimationData& GetAttackAnimationData(int index) const {
    return static_cast<const AirAttackAnimationData&>(Step(index));
  }

  Event<> OnBounch;

 private:
  void StartClip(const AnimationClip& clip, bool loop) override;

  std::string bounchEventName = "bounch";
  FIELDS(AirAnimationHandler, bounchEventName, attackAnimationData)
};

/// For a weapon with a second ground combo.
class VariantGroundAnimationHandler : public GroundAnimationHandler {
 public:
  void Switch() override { SwitchWith(attackAnimationDataVariant); }

 private:
  std::shared_ptr<const GroundAnimationData> attackAnimationDataVariant;
  FIELDS(VariantGroundAnimationHandler, attackAnimationDataVariant)
};

/// For a weapon with a second air combo.
class VariantAirAnimationHandler : public AirAnimationHandler {
 public:
  void Switch() override { SwitchWith(attackAnimationDataVariant); }

 private:
  std::shared_ptr<const AirAnimationData> attackAnimationDataVariant;
  FIELDS(VariantAirAnimationHandler, attackAnimationDataVariant)
};
