/*
 * Simulates and draws the particles of one component. Starting resets the clocks and the random
 * sequence and notes the burst as owed; a late frame then moves and ages particles, emits what is
 * owed and, once emission and the last particle are over, raises `finished` and may despawn the
 * object. Playing, stopping and clearing also reach the systems below, and a parent waits for
 * those before it counts as finished.
 */
#include "platform/draw/particle_system.h"

#include "platform/core/clock.h"
#include "platform/core/global.h"
#include "platform/math/geometry.h"
#include "platform/scene/scene_object.h"

REGISTER_COMPONENT(ParticleSystem)

namespace {

constexpr int kMaxParticles = 1000;

}  // namespace

ParticleSystem::ParticleSystem() {
  sortingLayer = SortingLayer::Effects;
  blend = Blend::Additive;
}

void ParticleSystem::Start() {
  seed = Random::Independent().NextBits();
  random.Reseed(seed);
  age = sinceStop = 0;
  owed = burst;  // not at once: whoever spawned the object may still be placing it
  playing = living = true;
}

void ParticleSystem::Play() {
  for (const auto& system : GetComponentsInChildren<ParticleSystem>()) system->Start();
}

void ParticleSystem::Stop() {
  for (const auto& system : GetComponentsInChildren<ParticleSystem>()) system->playing = false;
}

void ParticleSystem::Clear() {
  for (const auto& system : GetComponentsInChildren<ParticleSystem>()) system->particles.clear();
}

bool ParticleSystem::HasLife() const {
  return std::ranges::any_of(GetComponentsInChildren<ParticleSystem>(),
                             [](const auto& system) { return system->playing || !system->particles.empty(); });
}

Vec2 ParticleSystem::Birthplace() { return Vec2{random.Range(-0.5f, 0.5f), random.Range(-0.5f, 0.5f)} * area * size; }

void ParticleSystem::Emit(int count) {
  const Affine space = worldSpace ? Space() : Affine();
  const auto within = [&](Vec2 range) { return random.Range(range.x, range.y); };
  // The cap trims the request: with 990 alive and 50 asked for, 10 are born.
  for (count = std::min(count, kMaxParticles - ParticleCount()); count > 0; --count) {
    const float heading = glm::radians(angle + random.Range(-0.5f, 0.5f) * spread);
    const Vec2 direction = space.Direction({std::cos(heading), std::sin(heading)});
    // Braces evaluate left to right, so the random draws keep a fixed order; reordering them
    // changes what a seed produces.
    particles.push_back({space * Birthplace(), direction * within(speed) * size,
                         within(particleSize) * size * space.Stretch().y, random.Range(0.0f, 360.0f),
                         random.Range(-spin, spin), 0, within(lifetime)});
    living = true;
  }
}

void ParticleSystem::OnEnable() {
  Drawable::OnEnable();
  if (playOnEnable) Start();
}

void ParticleSystem::OnDisable() {
  Drawable::OnDisable();
  particles.clear();
  playing = living = false;
}

void ParticleSystem::Advance(float seconds) {
  // Exponential, so two half steps slow a particle as much as one whole step.
  const float slowing = std::exp(-drag * seconds);
  for (Particle& p : particles) {
    p.velocity = (p.velocity - Vec2(0, gravity * size * seconds)) * slowing;
    p.position += p.velocity * seconds;
    p.angle += p.spin * seconds;
    p.age += seconds;
  }
  std::erase_if(particles, [](const Particle& p) { return p.age >= p.lifetime; });

  age += seconds;
  if (!playing) {
    sinceStop += seconds;
    return;
  }
  owed += rate * seconds;
  Emit(Math::ToInt(owed));
  // The fraction carries over: at 8 a second and frames of 1/32 s, 0.25 is added each time and
  // makes a whole particle on the fourth.
  owed -= std::floor(owed);
  playing = loop || age < duration;
}

void ParticleSystem::OnLateFrame() {
  Advance(unscaledTime ? Clock::UnscaledDeltaTime() : Clock::DeltaTime());
  if (!living || playing || !particles.empty() || HasLife()) return;
  // Cleared before the event, so a handler that plays or emits again sets it anew, and the check
  // below then leaves the object alone.
  living = false;
  finished();
  if (whenDone != WhenDone::Despawn || !IsAlive() || living) return;
  const auto& despawn = Global<EffectDespawner>().despawn;
  if (!despawn || !despawn(Owner())) Owner().SetActive(false);
}

void ParticleSystem::Draw(Painter& painter) {
  if (particles.empty()) return;
  if (worldSpace) painter.Apply(Space().Inverse());
  const Sprite sprite = particle ? particle : Sprite::Get("effects/dot");
  // Scales the longer side to 1: a 64 by 32 sprite gives (1, 0.5).
  const Vec2 shape = sprite.Size() / std::max(sprite.Size().x, sprite.Size().y);
  const Affine space = painter.state.transform;
  for (const Particle& p : particles) {
    const float life = p.age / p.lifetime, across = p.size * Math::Lerp(1, endScale, life);
    const float heading = spin != 0 ? p.angle : Math::AngleOf(p.velocity);
    const Color tone = paint.At(1 - life);
    painter.state.transform = space * Affine::Of(p.position, heading);
    // Stretch lengthens the local x axis: speed 5 and stretch 0.1 add 0.5. The alpha fades to 0 at
    // death and is halved at 0.8 of life.
    painter.DrawSprite(sprite, Rect::FromCenter({0, 0}, shape * across + Vec2(glm::length(p.velocity) * stretch, 0)),
                       tone.WithAlpha(tone.a * Math::InverseLerp(1, 0.6f, life)));
  }
}
