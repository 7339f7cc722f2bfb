#pragma once

#include <functional>
#include <vector>

#include "platform/core/event.h"
#include "platform/draw/drawable.h"
#include "platform/draw/sprite.h"
#include "platform/math/random.h"

/// Sparks, smoke, embers, snow. A pair of numbers is a range to draw from; lengths are multiplied by `size`.
class ParticleSystem : public Drawable {
 public:
  NESTED_ENUM(WhenDone, Nothing, Despawn)

  ParticleSystem();

  bool playOnEnable = true;
  float duration = 0.5f;  // of emission
  bool loop = false;
  bool unscaledTime = false;
  WhenDone whenDone = WhenDone::Nothing;
  int burst = 0;   // particles at the start
  float rate = 0;  // particles a second
  float size = 1;
  Paint paint;      // its top colour at birth, its bottom colour at death
  Sprite particle;  // a soft dot when none
  Vec2 particleSize{0.3f, 0.5f};
  float endScale = 0.3f;
  Vec2 lifetime{0.3f, 0.6f};
  Vec2 area{0, 0};  // the box in which they are born
  Vec2 speed{2, 5};
  float angle = 90;
  float spread = 360;
  float gravity = 0;
  float drag = 0;
  float spin = 0;           // the most degrees a second. Without it, a particle points the way it flies
  float stretch = 0;        // seconds of its flight by which a particle is longer than wide
  bool worldSpace = false;  // particles stay behind when the object moves
  FIELDS(ParticleSystem, playOnEnable, duration, loop, unscaledTime, whenDone, burst, rate, size, paint, particle,
         particleSize, endScale, lifetime, area, speed, angle, spread, gravity, drag, spin, stretch, worldSpace)

  /// Raised when it has stopped and its last particle is gone.
  Event<> finished;

  /// From the start. Like `Stop` and `Clear`, it also acts on the systems below this object.
  void Play();
  /// Ends emission; the particles live out their time.
  void Stop();
  void Clear();
  void Emit(int count);

  bool IsPlaying() const { return playing; }
  /// Whether it, or a system below it, is playing or has particles left.
  bool HasLife() const;
  int ParticleCount() const { return static_cast<int>(particles.size()); }

  void OnEnable() override;
  void OnDisable() override;
  void OnLateFrame() override;
  void Draw(Painter& painter) override;

 protected:
  /// Where a particle is born, in the object's space.
  virtual Vec2 Birthplace();

  float age = 0;  // since it was played
  float sinceStop = 0;
  uint64_t seed = 0;  // of this playing
  RandomGenerator random;

 private:
  struct Particle {
    Vec2 position, velocity;
    float size, angle, spin, age, lifetime;
  };

  void Start();
  void Advance(float seconds);

  std::vector<Particle> particles;
  float owed = 0;  // particles to emit in the next frame
  bool playing = false;
  bool living = false;
};

/// How a finished effect leaves the scene: `Global<EffectDespawner>()`. The pools bind it. An effect that it does not
/// take is switched off.
struct EffectDespawner {
  std::function<bool(SceneObject&)> despawn;
};
