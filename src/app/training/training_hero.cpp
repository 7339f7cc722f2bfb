/*
 * Moves a figure by the player's input and lets its clips decide when a blow lands. Each frame
 * works out the run and the fall, then picks a looping clip, while jump and attack come in as
 * events. An attack only starts a clip that plays once; that clip's "lock_action" event later
 * frees the next attack and hits the dummies in front. Track 0 therefore serves as state too: an
 * unfinished clip on it that does not loop holds back the run and the choice of clip.
 */
#include "app/training/training_hero.h"

#include "platform/assets/instantiate.h"
#include "platform/audio/audio.h"
#include "platform/core/clock.h"
#include "platform/core/wait.h"
#include "platform/draw/camera.h"

void TrainingHero::OnCreate() {
  actions = InputActionSet::Load("input/CharacterActions");
  actions->Enable();
  actions->FindAction("jump")->pressed.Subscribe(this, &TrainingHero::Jump);
  actions->FindAction("attack")->pressed.Subscribe(this, &TrainingHero::Strike);
  body->figure.event.Subscribe(this, [this](TrackEntry&, const AnimationEvent& event) { OnClipEvent(event); });
}

bool TrainingHero::IsStriking() const {
  const TrackEntry* entry = body->figure.GetCurrent(0);
  return entry && !entry->loop && !entry->IsComplete();
}

void TrainingHero::OnFrame() {
  const float seconds = Clock::DeltaTime();
  if (seconds == 0) return;
  const float run = IsStriking() ? 0 : actions->FindAction("move")->ReadVector().x;
  Vec3 position = GetTransform().Position();
  riseSpeed -= gravity * seconds;
  position.x = std::clamp(position.x + run * speed * seconds, -bounds, bounds);
  position.y = std::max(0.f, position.y + riseSpeed * seconds);
  GetTransform().SetPosition(position);
  // The clamp above gives exactly 0 on the ground, so the comparison is reliable, and gravity does
  // not pile up while he stands.
  if (position.y == 0) riseSpeed = 0;
  if (IsStriking()) return;

  // Reached only when no strike is playing, so a combo goes on only if the next attack starts
  // before the current clip is complete.
  comboStep = 0;
  if (run != 0) body->figure.scale.x = run > 0 ? 1 : -1;
  const std::string_view clip = position.y > 0 ? "jump_middle" : run != 0 ? "move" : "idle";
  if (body->figure.AnimationName() != clip) body->figure.SetAnimation(0, clip, true);
}

void TrainingHero::Jump() {
  if (Clock::TimeScale() == 0 || GetTransform().Position().y > 0) return;
  riseSpeed = jumpSpeed;
  Audio::PlaySound("leap");
}

void TrainingHero::Strike() {
  // The time scale is tested first, so a press during a pause does not commit him. A second press
  // before "lock_action" is dropped, not queued.
  if (Clock::TimeScale() == 0 || std::exchange(committed, true)) return;
  // With three clips the steps run 0, 1, 2 and then 0 again.
  body->figure.SetAnimation(0, combo.at(comboStep++ % combo.size()), false);
  Audio::PlaySound("slash");
}

void TrainingHero::OnClipEvent(const AnimationEvent& event) {
  if (event.name != "lock_action") return;
  committed = false;
  for (const Ref<FigureRenderer>& dummy : dummies) {
    const Vec3 offset = dummy->GetTransform().Position() - GetTransform().Position();
    // The product is positive only in front of him: facing left, -1, a dummy at offset -2 gives 2.
    // The reach is measured in all directions, height included.
    if (offset.x * body->figure.scale.x > 0 && glm::length(offset) < reach) StrikeDummy(*dummy);
  }
}

void TrainingHero::StrikeDummy(FigureRenderer& dummy) {
  dummy.figure.SetAnimation(0, "hurt", false);
  dummy.figure.AddAnimation(0, "idle", true);
  const Vec3 chest = dummy.GetTransform().TransformPoint(Vec3(dummy.figure.RestBounds().Center(), 0));
  const Ref<SceneObject> effect = Instantiate(impact, {.position = chest});
  // The effect's own token drops the call if the effect is gone before the second is over.
  CallAfter(1, effect->DestroyToken(), [effect] { effect->Destroy(); });
  Audio::PlaySound("hit");
  GetComponent<ImpulseSource>()->GenerateImpulse();
  hit();
}

REGISTER_COMPONENT(TrainingHero)
