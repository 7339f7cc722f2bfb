/*
 * Plays effects and sounds at set frames of a figure's clips. `Hook` subscribes to the figure,
 * whose clip starts on track 0 reach `PlayAnimationEffectByName`; that notes the clip in
 * `_playingAnimation` and queues its cues. A coroutine then goes through the queue once a frame
 * and removes what it has played. Both players hold back cues whose clip is not the one in
 * `_playingAnimation`. Effects are timed by the track's own time, sounds by the time elapsed since
 * their coroutine began.
 */
#include "map/feedback/frame_cues.h"

#include "config/core/config_utils.h"
#include "config/heroes/hero_collection.h"
#include "domain/player/player_data.h"
#include "domain/records/hero_record.h"
#include "domain/run/hero_data_configuration.h"
#include "foundation/pools/pool_manager.h"
#include "platform/animation/figure_renderer.h"
#include "platform/core/clock.h"
#include "platform/core/log.h"
#include "platform/core/wait.h"
#include "platform/math/random.h"
#include "platform/scene/transform.h"

REGISTER_COMPONENT(PlayEffectByFrame)
REGISTER_COMPONENT(PlaySoundEffectByFrame)

namespace {

/// The voice of the hero above the component, or else of the selected one.
Gender VoiceOf(const Component& component) {
  // A test scene has no tables.
  const Ref<HeroCollection> heroes = ConfigUtils::GetDatabase<HeroCollection>();
  const Ref<IHeroDataConfiguration> owner = component.GetComponentInParent<IHeroDataConfiguration>();
  const int id =
      owner ? owner->GetHeroDataConfiguration().HeroId : PlayerData::Manager().HeroRoammingData->HeroSelected;
  // Without tables, or with an id that they lack, the voice is male.
  const auto* hero = heroes ? heroes->GetHero(id) : nullptr;
  return hero ? hero->gender : Gender::Male;
}

}  // namespace

void FrameCuePlayer::OnStart() {
  if (initForTest) Hook();
}

void FrameCuePlayer::RequireClip(const std::string& name) {
  // Without a figure or a rig there is nothing to check against, so it stays silent. A missing
  // clip is only logged.
  if (!Anim() || !Anim()->figure.HasRig() || Anim()->figure.FindClip(name)) return;
  Log::Error("{} has cues for the clip \"{}\", which its figure lacks", Owner().Path(), name);
}

Ref<FigureRenderer> FrameCuePlayer::Anim() {
  // A failed search is not remembered, so a figure that is added later is still found.
  if (!_anim) _anim = GetComponentInChildren<FigureRenderer>();
  return _anim;
}

void FrameCuePlayer::Hook() {
  if (!Anim()) return;
  Figure& figure = _anim->figure;
  // Hooking may happen twice, in `OnStart` and from outside. Without these two lines each start
  // would then queue its cues twice.
  figure.started.UnsubscribeAll(this);
  figure.completed.UnsubscribeAll(this);
  figure.started.Subscribe(this, &FrameCuePlayer::StartAnimation);
  figure.completed.Subscribe(this, &FrameCuePlayer::EndAnimation);
}

void FrameCuePlayer::StartAnimation(TrackEntry& trackEntry) {
  if (trackEntry.track == 0) PlayAnimationEffectByName(trackEntry.clip.name);
}

void FrameCuePlayer::EndAnimation(TrackEntry& trackEntry) {
  // The names are compared because a clip may complete after another has taken over; the newer one
  // must stay noted.
  if (trackEntry.track == 0 && _playingAnimation == trackEntry.clip.name) _playingAnimation.clear();
}

// Position and rotation are the world's but the scale is local, so the scale of the objects above
// is not carried over.
struct PlayEffectByFrame::Pose {
  explicit Pose(const Transform& of) : position(of.Position()), rotation(of.Rotation()), scale(of.LocalScale()) {}

  void GiveTo(Transform& transform) const {
    transform.SetPosition(position);
    transform.SetRotation(rotation);
    transform.SetLocalScale(scale);
  }

  Vec3 position;
  Quat rotation;
  Vec3 scale;
};

void PlayEffectByFrame::Hook() {
  FrameCuePlayer::Hook();
  // `CalculateCurrentSkin` uses the figure unchecked, hence the test.
  if (Anim()) SetSkin(CalculateCurrentSkin());
}

void PlayEffectByFrame::PlayAnimationEffectByName(const std::string& animName) {
  if (!Owner().IsActive() || animName.empty() || animName == "empty") return;
  _playingAnimation = animName;
  std::vector<FrameData> queue;
  // Several entries may name the same clip; their cues are joined. The queue holds copies, so
  // playing them leaves `totalAnim` whole.
  for (const EffectData& data : totalAnim) {
    if (data.animName == animName) queue.insert(queue.end(), data.effects.begin(), data.effects.end());
  }
  if (!queue.empty()) DoPlayEffectAnimation(animName, std::move(queue)).Forget();
}

// Plays the cues of the clip that the figure is in now, without waiting for a start.
void PlayEffectByFrame::StartFisrtAnimation() { PlayAnimationEffectByName(Anim()->figure.AnimationName()); }

Task<Ref<SceneObject>> PlayEffectByFrame::GetVfx(std::string namePrefab, Vec3 position, Quat rotation,
                                                 CancelToken token) {
  try {
    co_return co_await PoolManager::Spawn(namePrefab, {.position = position, .rotation = rotation, .token = token});
  } catch (const std::exception& error) {
    Log::Warning("{}", error.what());
  }
  co_return nullptr;
}

std::string PlayEffectByFrame::CalculateCurrentSkin() {
  // The last of the initial skins counts.
  const std::vector<std::string>& skins = Anim()->figure.GetRig().initialSkins;
  return skins.empty() ? std::string(DEFAULT_SKIN_NAME) : skins.back();
}

Task<Ref<SceneObject>> PlayEffectByFrame::SpawnObject(std::string effectName, CancelToken token) {
  return GetVfx(std::move(effectName), Vec3(0), Quat(1, 0, 0, 0), std::move(token));
}

// Name and queue are taken by value, because the coroutine outlives the call that started it and
// keeps iterators into the queue while it waits.
Task<> PlayEffectByFrame::DoPlayEffectAnimation(std::string animName, std::vector<FrameData> queue) {
  const CancelToken token = DestroyToken();
  std::optional<Pose> root;
  // Without a parent this stays empty, and `Place` falls back on the pose of the cue's own parent.
  if (const Ref<Transform> parent = GetTransform().Parent()) root.emplace(*parent);

  for (;;) {
    for (auto entry = queue.begin(); entry != queue.end();) {
      const TrackEntry* track = Anim()->figure.GetCurrent(0);
      // The whole queue is checked in each pass, so cues need no order. A cue for frame 12 is due
      // once the track has reached 12 / 30 = 0.4 seconds.
      if (animName != _playingAnimation || !IsApplyFor(entry->applyFor) || !track ||
          track->Time() * kFramesPerSecond < entry->startFrame) {
        ++entry;
        continue;
      }
      if (const Ref<SceneObject> effect = co_await SpawnObject(entry->effectName.key, token)) {
        // The effect was spawned at the origin, so it gets its place before it is activated.
        Place(effect->GetTransform(), *entry, root);
        effect->SetActive(true);
      } else {
        Log::Warning("null");
      }
      // A cue goes even if its spawn failed, so it is not tried again in each frame.
      entry = queue.erase(entry);
    }
    if (queue.empty() || !Owner().IsActive()) co_return;
    co_await EndOfFrame(token);
  }
}

// There are three cases. Without a parent the effect stands at this component, mirrored if the
// body faces left. With `isChildParent` it is attached and placed in the parent's space. Otherwise
// it copies a pose once, and the configured position and scale have no part in it.
void PlayEffectByFrame::Place(Transform& effect, const FrameData& entry, const std::optional<Pose>& root) {
  const Vec3 offset = entry.configPosition ? entry.localPosition : Vec3(0);
  if (!entry.parent) {
    const Ref<Transform> body = Anim()->GetTransform().Parent();
    const bool facesLeft = body && body->WorldAxes()[0].x < 0;
    effect.SetPosition(GetTransform().Position() + offset);
    effect.SetLocalScale(GetTransform().LocalScale() * Vec3(facesLeft ? -1 : 1, 1, 1));
  } else if (entry.isChildParent) {
    effect.SetParent(entry.parent->GetTransform());
    effect.SetLocalPosition(offset);
    effect.SetLocalScale(entry.configScale ? entry.localScale : Vec3(1));
    effect.SetLocalRotation(Quat(1, 0, 0, 0));
  } else {
    (entry.flipByRoot && root ? *root : Pose(entry.parent->GetTransform())).GiveTo(effect);
  }
}

void PlaySoundEffectByFrame::PlayAnimationEffectByName(const std::string& animName) {
  _playingAnimation = animName;
  _queue.clear();
  // The figure's speed shifts the cues: frame 15 is due after 0.5 seconds at a time scale of 1,
  // and after 0.25 at 2.
  const float framesPerSecond = kFramesPerSecond * Anim()->figure.timeScale;
  for (const SoundEffectData& data : soundEffects) {
    if (data.animName != animName) continue;
    for (const SoundFrameData& sound : data.listSoundFrameData) {
      // Frame 0 is set apart because a time scale of 0 would make it 0 / 0, which compares with
      // nothing.
      _queue.push_back({animName, sound.frame == 0 ? 0 : sound.frame / framesPerSecond, sound});
    }
  }
  if (!_queue.empty()) PlayQueue().Forget();
}

void PlaySoundEffectByFrame::PlaySound(ZQAudioLibrarySounds soundEnum) {
  _currentSoundEnum = soundEnum;
  Audio::PlaySound(soundEnum);
}

void PlaySoundEffectByFrame::PreviewAnimation() {
  Anim()->figure.SetAnimation(0, previewAnimation, false);
  // When it is hooked, the start of the clip has queued the sounds.
  if (_playingAnimation != previewAnimation) PlayAnimationEffectByName(previewAnimation);
}

void PlaySoundEffectByFrame::OnDisable() {
  // Only the latest sound is remembered; earlier ones are not stopped here.
  if (_currentSoundEnum) Audio::StopSound(*_currentSoundEnum);
}

Task<> PlaySoundEffectByFrame::PlayQueue() {
  // It reads the component's queue afresh in each pass, so it goes on over that of a clip that cuts in.
  for (float elapsed = 0; !_queue.empty(); elapsed += Clock::DeltaTime()) {
    std::erase_if(_queue, [&](const SoundQueueAction& entry) {
      if (entry.animName != _playingAnimation || entry.time > elapsed) return false;
      // With a ratio of 50, a draw above 0.5 keeps the cue for another draw in the next frame.
      if (Random::Independent().Value() > entry.sound.ratio / 100) return false;
      // This runs inside `erase_if`, so nothing it calls may change `_queue`.
      PlayInHerosVoice(entry.sound);
      return true;
    });
    if (_queue.empty()) break;
    co_await NextFrame(DestroyToken());
  }
}

void PlaySoundEffectByFrame::PlayInHerosVoice(const SoundFrameData& sound) {
  switch (VoiceOf(*this)) {
    case Gender::Male:
      return PlaySound(sound.maleSound);
    case Gender::Female:
      return PlaySound(sound.femaleSound.value_or(sound.maleSound));
    case Gender::Other:
      // No sound is played, yet the cue counts as done and leaves the queue.
      return;
  }
  throw std::invalid_argument("The hero has no valid gender");
}
