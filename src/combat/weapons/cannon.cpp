/*
 * Times each shot against the one before and rewards the right rhythm. OnBeforeAttack judges the
 * interval through the perk and switches the animations, GetCurrentAttackIndexDamage then supplies
 * the damage factor, and OnFrame closes the window when no shot follows in time. Without a perk
 * nothing is subscribed, so the window never opens.
 */
#include "combat/weapons/cannon.h"

#include "combat/actors/character.h"
#include "combat/effects/fx_wrapper.h"
#include "movement/states/attack.h"
#include "platform/core/bus.h"
#include "platform/draw/particle_system.h"

REGISTER_COMPONENT(HeroCannonWeapon)
REGISTER_COMPONENT(HeroCannonWeaponDebug)

namespace {

constexpr int kPerfectFactor = 2;
constexpr float kPerfectHitTime = 0.1f;  // after its first hit
constexpr float kBeatDelay = 0.2f;
constexpr float kBeatStretch = 1.2f;

}  // namespace

void HeroCannonWeapon::OnStart() {
  HeroMeleeWeapon::OnStart();
  _perkData = CreateFirstPerk<PerkCannonRuntime>(hits.Equipment());
  if (!_perkData) return;
  airAttack->OnBeforeAttackPerformed.Subscribe(this, &HeroCannonWeapon::OnBeforeAttack);
  groundAttack->OnBeforeAttackPerformed.Subscribe(this, &HeroCannonWeapon::OnBeforeAttack);
  for (const auto& particles : _effectStartCooldown->GetComponentsInChildren<ParticleSystem>(Inactive::Include)) {
    // The stretch applies to attackFrameB alone: with B at 1 and A at 0.4 the lifetime is 1.2 -
    // 0.4 = 0.8.
    particles->lifetime = Vec2(kBeatStretch * _perkData->attackFrameB - _perkData->attackFrameA);
  }
}

Task<> HeroCannonWeapon::OnBeforeAttack() {
  isPerfectShot = false;
  // A hero in another form has no cannon.
  if (!agent->GetTransform().Child(0).Owner().IsActive()) co_return;
  _effectStartCooldown->Owner().SetActive(false);
  CallAfter(kBeatDelay, DestroyToken(), [this] { _effectStartCooldown->Owner().SetActive(true); });

  // A badly timed shot also becomes the one from which the next is timed. The first shot after the
  // window closed has nothing to be measured against, so it cannot be perfect.
  const double previous = std::exchange(firstAttackFrame, Clock::Time());
  if (previous == kClosed) co_return;
  isPerfectShot = _perkData->IsPerfectShot(firstAttackFrame - previous);
  UseVariants(isPerfectShot);
  if (!isPerfectShot) co_return;
  ShowPerfectShot();
  // The variant lasts one frame, but isPerfectShot stays set because the damage is asked for
  // later, when the shot hits.
  co_await NextFrame(DestroyToken());
  UseVariants(false);
}

void HeroCannonWeapon::ShowPerfectShot() {
  FXWrapper::ShowFX(_assetPerfect, GetTransform().Position()).Forget();
  if (const Ref<Attack> attack = Current()) {
    Bus::Publish(OverwriteAnimationAttack{agent->vitals->LifeId(), attack->animationHandler->GetAnimationNameFor(0)});
  }
}

void HeroCannonWeapon::UseVariants(bool variant) const {
  for (const auto& handler : {airAttack->animationHandler, groundAttack->animationHandler}) {
    // Switch toggles, so a handler that is already in the wanted state must be left alone.
    if (handler->IsUsedVariant() != variant) handler->Switch();
  }
}

void HeroCannonWeapon::EndPerfectShot() {
  isPerfectShot = false;
  UseVariants(false);
}

void HeroCannonWeapon::OnFrame() {
  // The test for a closed window comes first, as it also keeps a cannon without a perk from
  // reading _perkData.
  if (firstAttackFrame == kClosed || Clock::Time() - firstAttackFrame < _perkData->attackFrameD) return;
  firstAttackFrame = kClosed;
  EndPerfectShot();
  _effectStartCooldown->Owner().SetActive(false);
}

int HeroCannonWeapon::GetCurrentAttackIndexDamage(int) {
  if (!isPerfectShot) return 0;
  // The flag outlives the first hit for a moment, so other hits within that time get the same
  // factor.
  CallAfter(kPerfectHitTime, DestroyToken(), [this] { EndPerfectShot(); });
  return kPerfectFactor;
}
