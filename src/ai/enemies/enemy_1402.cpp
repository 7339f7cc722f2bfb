// The mortar beetle lobs a bomb that lands just beyond the hero.

#include "ai/abilities/missile_shooter.h"
#include "ai/abilities/straight_missile.h"
#include "ai/actions/shoot_on_event_action.h"
#include "combat/actors/character.h"
#include "combat/projectiles/ballistics.h"
#include "config/setup/game_setup.h"
#include "foundation/layers.h"
#include "foundation/logging/debug.h"
#include "foundation/pools/pool_manager.h"
#include "platform/math/geometry.h"
#include "platform/physics/physics_2d.h"
#include "platform/physics/rigidbody_2d.h"

/// The bomb. It bursts on the hero or on a wall, and only the burst hurts: once, within its own trigger.
class Enemy1402Projectile : public EnemyProjectileBase {
 public:
  // Arms the bomb: until this has run, HandleOnTouch ignores every contact.
  void SetSource(const Ref<IAgent>& source) {
    _source = source.As<Character>();
    _isInit = true;
  }

  void Initialize(float damageAmount, Vec3 start, Vec3 end, float linearSpeed, float heightFromEnd,
                  float minTimeThreshold) {
    // The body is placed and given its velocity before _startLaunch lets OnPhysicsStep push it.
    GetTransform().SetPosition(start);
    _totalDamage = damageAmount;
    Fire(start, end, linearSpeed, heightFromEnd, minTimeThreshold);
    _startLaunch = true;
  }

  void OnPhysicsStep() override {
    // The factor of mass cancels out, so the added downward acceleration equals gravityScale
    // whatever the bomb weighs.
    if (_startLaunch) rb2D->AddForce({0, -rb2D->gravityScale * rb2D->mass});
  }
  // A pooled bomb comes back with both flags down, so it neither bursts nor gets the extra pull
  // until SetSource and Initialize have run again.
  void OnDisable() override { _isInit = _startLaunch = false; }

  void HandleOnTouch(Collider2D& other) override {
    if (_isInit && (other.Owner().tag == Tags::Player || other.Owner().Layer() == Layers::Wall)) Completed();
  }

  void Completed() override {
    // Read before the despawn, after which the transform may already belong to another flight.
    const Vec3 position = GetTransform().Position();
    DespawnProjectile();
    DoExplosion(position, _totalDamage, _source).Forget();
  }

 private:
  void Fire(Vec2 startPos, Vec2 targetPos, float linearSpeed, float maxHeight, float minTimeThreshold) {
    Vec2 velocity(0);
    float gravity = 0;
    const bool solved = BallisticsCalculator::Solution2D(startPos, linearSpeed, targetPos, maxHeight, minTimeThreshold,
                                                         velocity, gravity);
    // Without a solution the bomb leaves straight towards the target at linearSpeed, under plain
    // world gravity.
    rb2D->velocity = solved ? velocity : Math::Normalized(targetPos - startPos) * linearSpeed;
    // The solver gives an acceleration, but the body wants a multiple of world gravity: 30 under a
    // world gravity of 10 becomes a scale of 3.
    rb2D->gravityScale = solved ? gravity / std::abs(Physics2D::Gravity().y) : 1;
  }

  // It is handed all that it needs, because the bomb may be in the air again before the burst is over.
  Task<> DoExplosion(Vec3 position, float damage, Ref<Character> source) {
    const auto burst = co_await PoolManager::CreateSpawnRequest(ImpactVFX)
                           .SetPosition(position)
                           .SetCancellationToken(DestroyToken())
                           .CallRequest();
    // A failed spawn is reported in test setups only. Elsewhere the bomb just vanishes without a
    // burst, and so without damage.
    if (burst.IsFailed() && GameSetup::Instance()->IsTest) {
      Debug::LogError("Request spawn " + ImpactVFX.key + " failed ! \n Messages: " + burst.ErrorMessages);
    }
    if (!burst.IsSuccess()) co_return;
    // Linked to the burst's rental, so the subscription ends with the first hit or with the burst
    // itself, whichever comes first.
    const CancelSource spent = CancelSource::Linked({burst.Result->RentalToken()});
    // Captures by value, because this coroutine has finished by the time a later contact calls it.
    const auto hurt = [=](Collider2D& other) {
      const Ref<Character> hero = HeroOf(other);
      // Other colliders return before the cancel, so they do not use up the single hit.
      if (!hero) return;
      hero->vitals->TakeDamage(EnemyHitAtFeet(damage, source, hero));
      spent.Cancel();
    };
    Physics2D::TouchesOf(*burst.Result).OnTriggerEnter.Subscribe(hurt).Until(spent.Token());
  }

  AssetRef ImpactVFX;
  FIELDS(Enemy1402Projectile, ImpactVFX)

  bool _startLaunch = false;
};
REGISTER_COMPONENT(Enemy1402Projectile)

class Enemy1402Shot : public EnemyRangedShotBase {
 public:
  Task<> Shoot(Vec3 target, CancelToken token) override {
    constexpr float kOvershoot = 2;
    // The tilt follows the line to the target itself, while the landing point below lies past it.
    const Vec3 muzzle = startPosition->Position(), aim = Math::Normalized(target - muzzle);
    const auto spawned = co_await PoolManager::CreateSpawnRequest(bulletPrefab)
                             .SetPosition(muzzle)
                             .SetRotation(TiltOfShot(*characterActor, aim))
                             .SetCancellationToken(token)
                             .CallRequest();
    if (!spawned.IsSuccess()) co_return;
    const Ref<Enemy1402Projectile> bomb = spawned.Result->GetComponent<Enemy1402Projectile>();
    if (!bomb) co_return Debug::LogWarning("Not found Projectile");
    // The overshoot goes on in the direction of the shot: from a muzzle at x 40, a target at 30
    // gives an end at 28, and one at 50 gives 52.
    const Vec3 end(target.x + (aim.x < 0 ? -kOvershoot : kOvershoot), target.y, 0);
    // The source goes in first, so that the bomb already knows whom to credit when it starts to
    // move.
    bomb->SetSource(agent);
    bomb->Initialize(agent->attributes->GetAttack(), muzzle, end, speed, heightFromEnd, minTimeThreshold);
  }

 private:
  float minTimeThreshold = 0.7f;  // the shortest flight
  float heightFromEnd = 10;       // of the arc, above the muzzle
  float speed = 20;               // horizontal
  AssetRef bulletPrefab;
  Ref<Transform> startPosition;
  FIELDS(Enemy1402Shot, minTimeThreshold, heightFromEnd, speed, bulletPrefab, startPosition)
};
REGISTER_COMPONENT(Enemy1402Shot)

class AI1402Shot : public ShootOnEventAction {};
REGISTER_TYPE(AI1402Shot)
