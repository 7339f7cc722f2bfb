/*
 * Holds the texts for damage over time and for rewards, and a tester for hit numbers. The damage
 * text adds up hits until its fade ends, when OnComplete clears the sum and hides the object.
 */
#include "combat/texts/other_floating_texts.h"

#include "combat/texts/damage_text_manager.h"
#include "platform/draw/camera.h"
#include "platform/draw/sprite_renderer.h"
#include "platform/draw/world_text.h"
#include "platform/input/input.h"
#include "platform/scene/transform.h"

REGISTER_COMPONENT(DOTFloatingText)
REGISTER_COMPONENT(ReceiveRewardFloatingText)
REGISTER_COMPONENT(TestDamageTexts)

void DOTFloatingText::OnEnable() {
  // Apply only switches icons on, so those of the last use go off here.
  for (const Ref<SceneObject>& icon : iconElements) icon->SetActive(false);
}

void DOTFloatingText::Apply(float value, int damageType) {
  _totalDamage += value;
  ShowValue(value);
  // Type 3 takes icon 3 and type 250 takes icon 2. An index past the list throws.
  iconElements.at(damageType <= 100 ? damageType : damageType / 100)->SetActive(true);
  // Replaces the single hit that ShowValue wrote: after 5 and 7 it reads 12.
  valueText->text = fmt::format("{}", _totalDamage);
  WaitFadeOut().Forget();
}

void DOTFloatingText::OnComplete() {
  _totalDamage = 0;
  Owner().SetActive(false);
}

void ReceiveRewardFloatingText::Apply(Vec2 spawnPosition, const Sprite& sprite, int64_t number) {
  GetTransform().SetPosition({spawnPosition.x, spawnPosition.y + s_heightOffset, 0});
  _number->text = fmt::format("+{0}", number);
  _number->SetEnabled(true);
  _image->sprite = sprite;
}

void TestDamageTexts::OnFrame() {
  const auto pointers = Input::Pointers();
  // Only the first pointer counts, and only in the frame where its press begins.
  if (pointers.empty() || pointers.front().phase != PointerPhase::Began || !Camera::Main()) return;
  ShowAt(Camera::Main()->ScreenToWorld(pointers.front().position)).Forget();
}

Task<> TestDamageTexts::ShowAt(Vec2 point) {
  (co_await DamageTextManager::Spawn(DestroyToken()))->Apply(100, point, false, 0, false);
}
