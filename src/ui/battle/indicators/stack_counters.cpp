/*
 * Shows a character's stack counts as icons with numbers, and packs the visible ones into a row.
 * UIStackCharacter gives each item its character and a callback to Refresh; the items then listen
 * on the bus and answer only messages that carry their character's life id. The dagger and poison
 * counters go through Show, which ends in that callback. The shuriken counter writes its own
 * number and raises `OnNormal` or `OnEmpty` instead.
 */
#include "ui/battle/indicators/stack_counters.h"

#include "combat/actors/hero.h"
#include "combat/status/status_manager.h"
#include "combat/vitals/agent_vitals.h"
#include "domain/messages/combat_messages.h"
#include "foundation/logging/debug.h"
#include "platform/core/bus.h"
#include "platform/draw/sprite_renderer.h"
#include "platform/draw/world_text.h"
#include "platform/scene/transform.h"
#include "ui/framework/widgets/show.h"

REGISTER_COMPONENT(UIStackItemShuriken)
REGISTER_COMPONENT(UIStackItemDualDagger)
REGISTER_COMPONENT(UIStackItemPoison)
REGISTER_COMPONENT(UIStackCharacter)

void UIBaseStackItem::OnBind() {
  if (!textStack) textStack = GetComponentInChildren<WorldText>(Inactive::Include);
}

void UIBaseStackItem::Init(Ref<Character> character, std::function<void()> onChangeStack) {
  agent = std::move(character);
  _onChangeStack = std::move(onChangeStack);
}

bool UIBaseStackItem::IsMine(int lifeId) const { return agent && agent->vitals->IsMySelf(lifeId); }

// The icon is switched before the callback, because Refresh counts the icons that are active at
// that moment.
void UIBaseStackItem::Show(bool shown, int stack) {
  icon->SetActive(shown);
  textStack->text = std::to_string(stack);
  _onChangeStack();
}

void UIStackItemShuriken::Init(Ref<Character> character, std::function<void()> onChangeStack) {
  UIBaseStackItem::Init(std::move(character), std::move(onChangeStack));
  Bus::Subscribe<WeaponStackChanged>(this, &UIStackItemShuriken::OnStackChanged);
}

void UIStackItemShuriken::OnStackChanged(const WeaponStackChanged& message) {
  if (!IsMine(message.LifeId)) return;
  UpdateTextStack(message.Amount);
  ShowPart(whenEmpty, Stack < 1);
  // One of the two events goes out at every message, not just when the count crosses between 0 and
  // 1.
  Stack >= 1 ? OnNormal() : OnEmpty();
}

void UIStackItemShuriken::UpdateTextStack(int stack) {
  // Keeps the count as it came, while the text stops at 0: an amount of -1 is stored as -1 and
  // shown as "0".
  Stack = stack;
  textStack->text = std::to_string(std::max(stack, 0));
}

void UIStackItemShuriken::UpdateIcon(const Sprite& sprite) {
  if (!sprite) return Debug::LogError("Cannot update icon with null ! ");
  if (const Ref<SpriteRenderer> renderer = icon->GetComponent<SpriteRenderer>()) renderer->sprite = sprite;
}

void UIStackItemDualDagger::Init(Ref<Character> character, std::function<void()> onChangeStack) {
  UIBaseStackItem::Init(std::move(character), std::move(onChangeStack));
  if (!agent.Is<Hero>()) return;
  Bus::Subscribe<OnChangeStackDualDagger>(this, [this](const OnChangeStackDualDagger& message) {
    if (IsMine(message.LifeId)) Show(message.Stack > 0, message.Stack);
  });
}

void UIStackItemPoison::Init(Ref<Character> character, std::function<void()> onChangeStack) {
  UIBaseStackItem::Init(std::move(character), std::move(onChangeStack));
  if (!agent) return;
  Bus::Subscribe<OnStatusEffectChanged>(this, [this](const OnStatusEffectChanged& message) {
    if (message.identifier != StatusIdentifier::Poison || !message.onAgent) return;
    if (!IsMine(message.onAgent->Vitals()->LifeId())) return;
    // Death overrides the message: the icon goes off even if a dose was added.
    agent->vitals->IsDead ? icon->SetActive(false) : Show(message.added, message.stack);
  });
}

void UIStackCharacter::OnCreate() {
  if (!agent) agent = GetComponentInParent<Character>();
  for (const Ref<UIBaseStackItem>& item : StackItems) item->Init(agent, [this] { Refresh(); });
}

void UIStackCharacter::Refresh() {
  // A hidden item takes its place but does not use it up. With three items of which the second is
  // hidden, the places are 0, 1 and 1, so the third closes the gap.
  float place = 0;
  for (const Ref<UIBaseStackItem>& item : StackItems) {
    item->GetTransform().SetLocalPosition({place, 0, 0});
    if (item->icon->IsActive()) ++place;
  }
}
