/*
 * Throws copies of an icon out around a point and sends them to a target. Play waits for the
 * sprite, takes icons from GetItem, lets them bounce, and starts a MoveCoinTask for each without
 * waiting for it to land. The icon's active flag is the shared state: Play sets it to claim an
 * icon and MoveCoinTask clears it to give the icon back, so overlapping plays draw on one cache.
 */
#include "ui/framework/currency/claim_effect.h"

#include "platform/assets/instantiate.h"
#include "platform/core/wait.h"
#include "platform/math/random.h"
#include "platform/tween/tween.h"
#include "platform/ui/image.h"
#include "ui/framework/icons/item_icons.h"

namespace {

constexpr Vec3 kBounce{0, 15, 0};
constexpr float kLongestBounce = 0.5f;
constexpr float kBetweenIcons = 0.01f;
constexpr float kBetweenFlights = 0.05f;
constexpr float kFlight = 0.7f;

}  // namespace

void EffectClaimItem::SetData(Sprite sprite) { image->sprite = std::move(sprite); }

Ref<EffectClaimItem> UIEffectClaim::GetItem() {
  for (const Ref<EffectClaimItem>& icon : _itemsCache) {
    if (!icon->Owner().IsActiveSelf()) return icon;
  }
  return _itemsCache.emplace_back(Instantiate<EffectClaimItem>(iconTemplate, GetTransform()));
}

Task<> UIEffectClaim::Play(Vec3 positionTarget, ItemPtr item, Vec3 start, int amount) {
  const Sprite sprite = co_await Utils::GetIcon(*item).WithCancellation(DestroyToken());
  std::vector<Ref<EffectClaimItem>> icons;
  std::vector<Task<>> bounces;
  for (int i = 0; i < amount; ++i) {
    const Ref<EffectClaimItem> icon = icons.emplace_back(GetItem());
    // Claims the icon before the next GetItem, which would otherwise hand out the same one again.
    icon->Owner().SetActive(true);
    icon->SetData(sprite);
    const Vec3 scatter{Random::Range(-offset.x, offset.x), Random::Range(-offset.y, offset.y), 0};
    icon->GetTransform().SetPosition(start + scatter);
    bounces.push_back(Tweens::PunchPosition(icon->GetTransform(), kBounce, Random::Range(0.0f, kLongestBounce))
                          .SetEase(Ease::InOutElastic)
                          .AsTask());
    co_await Delay(kBetweenIcons, DestroyToken());
  }
  co_await WhenAll(bounces);
  // The last icon placed leaves first. Starts are 0.05 s apart and a flight takes 0.7 s, so about
  // 14 icons can be in the air at once.
  for (const Ref<EffectClaimItem>& icon : icons | std::views::reverse) {
    MoveCoinTask(icon, positionTarget).Forget();
    co_await Delay(kBetweenFlights, DestroyToken());
  }
}

Task<> UIEffectClaim::MoveCoinTask(Ref<EffectClaimItem> coinInstance, Vec3 pos) {
  co_await Tweens::Move(coinInstance->GetTransform(), pos, kFlight).SetEase(Ease::InBack);
  coinInstance->Owner().SetActive(false);
}

REGISTER_COMPONENT(EffectClaimItem)
REGISTER_COMPONENT(UIEffectClaim)
