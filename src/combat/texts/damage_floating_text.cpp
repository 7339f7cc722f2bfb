/*
 * Shows the outcome of a hit or a heal. Apply picks a style, scatters the number, and lets it rise
 * and pop before the hold. ApplyText, behind blocks, dodges and heals, goes straight to the hold.
 * Both end in the base's fade, after which OnComplete hands the text back to DamageTextManager.
 */
#include "combat/texts/damage_floating_text.h"

#include <array>
#include <cmath>

#include "combat/texts/damage_text_manager.h"
#include "config/core/localize_utils.h"
#include "foundation/helpers/number_extensions.h"
#include "platform/draw/sprite_renderer.h"
#include "platform/draw/world_text.h"
#include "platform/math/random.h"
#include "platform/scene/transform.h"

REGISTER_COMPONENT(DamageFloatingText)

namespace {

constexpr float kUnitsPerFontSize = 0.1f;
constexpr int kKinetic = 0;
constexpr int kIconInFront = 100;

}  // namespace

void DamageFloatingText::OnDisable() {
  FloatingText::OnDisable();
  // Its last step starts the hold, which must not happen on a text that is out of use.
  mySequence.Kill();
}

void DamageFloatingText::SetOrderLayer(int order) {
  FloatingText::SetOrderLayer(order);
  SortCritIcon();
}

void DamageFloatingText::SortCritIcon() {
  // With the group at order 7, the icon gets 107 for a kinetic hit and 7 for others.
  iconCrit->sortingOrder = sortingGroup->sortingOrder + (element == kKinetic ? kIconInFront : 0);
}

void DamageFloatingText::Apply(float value, Vec2 spawnPosition, bool isCrit, int element, bool damageDOT) {
  // Set before sorting, which reads it. SetOrderLayer ran at the spawn, when this still held the
  // element of an earlier use.
  this->element = element;
  SortCritIcon();
  // For elements other than kinetic, damage over time takes its own style even on a critical hit.
  // Kinetic damage over time looks like a plain hit.
  const DamageTextData& data =
      element != kKinetic && damageDOT ? DamageDOTData : (isCrit ? DamageCritData : DamageNormalData);
  Use(data);
  // The base's hold and fade read these fields, not the style.
  lifeTime = data.lifeTime;
  scaleTarget = data.scaleTarget;
  timeFadeOut = data.timeFadeOut;
  ShowValue(value);

  Transform& transform = GetTransform();
  const Vec2 scatter{Random::Range(-data.rangeX, data.rangeX), Random::Range(-data.rangeY, data.rangeY)};
  // The rise is relative, so the start must be in place before the tween is made.
  transform.SetLocalPosition(Vec3(spawnPosition + scatter + data.ofsetStartPosition, 0));
  tweenMove = Tweens::LocalMoveBy(transform, {0, data.rangeMoveY, 0}, data.timeMove);
  // The hold begins once the pop has settled. By default that makes 0.1 + 0.4 + 0.5 + 0.5 = 1.5
  // seconds in all, with the rise running alongside.
  mySequence = Tweens::Sequence(this)
                   .Append(Tweens::Scale(transform, data.scaleIn, data.timeScaleIn))
                   .Append(Tweens::Scale(transform, 1, data.timeScaleOut).SetEase(Ease::OutQuint))
                   .AppendCallback([this] { WaitFadeOut().Forget(); });

  // The order is that of the element numbers, so a new element needs its colour at its own index.
  const std::array byElement{colorDamagePhysic,    colorDamageFire, colorDamagePoison,
                             colorDamageLightning, colorDamageCold, colorDamageBleed};
  if (isCrit) {
    valueText->color = colorDamagePhysic;
  } else if (element >= 0 && element < std::ssize(byElement)) {
    valueText->color = byElement[element];
  }
  SetActiveCrit(isCrit);
}

void DamageFloatingText::ApplyBlock(Vec2 spawnPosition) {
  ApplyText(LocalizeUtils::GetLocalize(block), spawnPosition, colorDamageBlock);
}

void DamageFloatingText::ApplyDodge(Vec2 spawnPosition) {
  ApplyText(LocalizeUtils::GetLocalize(dodge), spawnPosition, colorDamageDodge);
}

void DamageFloatingText::ApplyRegenHealth(float value, Vec2 spawnPosition) {
  // Rounded up, so that a heal of 0.2 counts as 1 and not as nothing.
  ApplyText(NumberExtensions::FormatNumber(std::ceil(value)), spawnPosition, colorRegenHealth);
}

void DamageFloatingText::ApplyText(std::string text, Vec2 spawnPosition, Color color) {
  Use(DamageNormalData);
  SetActiveCrit(false);
  GetTransform().SetLocalPosition(Vec3(spawnPosition + DamageNormalData.ofsetStartPosition, 0));
  // Called for its reset of scale, strength and running fade. Its number is overwritten below, so
  // the text and colour must come after it.
  ShowValue(0);
  valueText->color = color;
  valueText->text = std::move(text);
  WaitFadeOut().Forget();
}

void DamageFloatingText::SetActiveCrit(bool active) {
  iconCrit->Owner().SetActive(active);
  // The icon stands before the number, however many digits that has.
  const float width = valueText->Size().x + iconCrit->LocalBounds().Size().x;
  // Half of both widths together: a number 3 wide and an icon 1 wide put the icon at -2. The
  // number must be set before, as its size is read here.
  if (active) iconCrit->GetTransform().SetLocalPosition({-width / 2, 0, 0});
}

void DamageFloatingText::Fade(float a) {
  FloatingText::Fade(a);
  iconCrit->color.a = a;
}

void DamageFloatingText::OnComplete() { DamageTextManager::Despawn(this); }

void DamageFloatingText::Use(const DamageTextData& data) {
  _textDatadata = &data;
  valueText->style.size = data.fontSize * kUnitsPerFontSize;
  if (!data.font.empty()) valueText->style.font = data.font;
}
