#pragma once

#include <string>
#include <vector>

#include "config/sound/sound_list.h"
#include "platform/core/task.h"
#include "platform/data/asset_ref.h"
#include "platform/data/fields.h"
#include "platform/math/vector.h"
#include "platform/scene/component.h"

class FigureRenderer;
class TrackEntry;

/// Follows the clips that a figure starts on track 0, to play something at set frames of them. A looping clip has its
/// cues once for each start.
class FrameCuePlayer : public Component {
 public:
  static constexpr float kFramesPerSecond = 30;

  virtual void PlayAnimationEffectByName(const std::string& animName) = 0;
  /// The clip whose cues may play; empty once it has completed.
  const std::string& GetPlayingAnimation() const { return _playingAnimation; }

  void OnStart() override;

 protected:
  /// On or below this object.
  Ref<FigureRenderer> Anim();
  virtual void Hook();
  /// Cues of a clip that the figure lacks would never play.
  template <class Cues>
  void RequireClips(const Cues& cues) {
    for (const auto& entry : cues) RequireClip(entry.animName);
  }

  std::string _playingAnimation;
  std::string previewAnimation;

 private:
  void RequireClip(const std::string& name);
  void StartAnimation(TrackEntry& trackEntry);
  void EndAnimation(TrackEntry& trackEntry);

  bool initForTest = true;  // without it, it idles until it is hooked from outside
  FIELDS(FrameCuePlayer, initForTest, previewAnimation)

  Ref<FigureRenderer> _anim;
};

/// Spawns pooled effects at frames of a figure's clips. Each returns to its pool by itself.
class PlayEffectByFrame : public FrameCuePlayer {
 public:
  static constexpr std::string_view DEFAULT_SKIN_NAME = "default";

  NESTED_ENUM(Apply, Both)

  struct FrameData {
    int startFrame = 0;
    AssetRef effectName;
    Apply applyFor = Apply::Both;
    Ref<SceneObject> parent;  // without one, the effect stands at this component
    bool configPosition = false;
    Vec3 localPosition{0};
    bool configScale = false;
    Vec3 localScale{1};
    bool isChildParent = false;  // it rides on the parent, instead of only taking its pose
    bool flipByRoot = false;     // it takes the pose that the character had as the clip started
    FIELDS(FrameData, startFrame, effectName, applyFor, parent, configPosition, localPosition, configScale, localScale,
           isChildParent, flipByRoot)
  };

  struct EffectData {
    std::string animName;
    std::vector<FrameData> effects;
    FIELDS(EffectData, animName, effects)
  };

  void InitToolPlayEffect() { Hook(); }
  void PlayAnimationEffectByName(const std::string& animName) override;
  void StartFisrtAnimation();
  /// Gives nothing if it cannot be had.
  static Task<Ref<SceneObject>> GetVfx(std::string namePrefab, Vec3 position, Quat rotation, CancelToken token);
  static bool IsApplyFor(Apply applyFor) { return applyFor == Apply::Both; }
  std::string CalculateCurrentSkin();
  void SetSkin(std::string skinName) { _currSkinName = std::move(skinName); }

  void OnBind() override { RequireClips(totalAnim); }

 protected:
  virtual Task<Ref<SceneObject>> SpawnObject(std::string effectName, CancelToken token);

 private:
  struct Pose;

  void Hook() override;
  Task<> DoPlayEffectAnimation(std::string animName, std::vector<FrameData> queue);
  void Place(Transform& effect, const FrameData& entry, const std::optional<Pose>& root);

  std::vector<EffectData> totalAnim;
  FIELDS(PlayEffectByFrame, totalAnim)

  std::string _currSkinName;
};

/// Plays sounds at frames of a hero's clips, in the voice of the selected hero.
class PlaySoundEffectByFrame : public FrameCuePlayer {
 public:
  struct SoundFrameData {
    int frame = 0;
    ZQAudioLibrarySounds maleSound{};
    std::optional<ZQAudioLibrarySounds> femaleSound;  // the same, unless given
    float ratio = 100;                                // the percent chance, in each frame from then on until it plays
    FIELDS(SoundFrameData, frame, maleSound, femaleSound, ratio)
  };

  struct SoundEffectData {
    std::string animName;
    std::vector<SoundFrameData> listSoundFrameData;
    FIELDS(SoundEffectData, animName, listSoundFrameData)
  };

  void InitToolPlaySoundEffect() { Hook(); }
  void PlayAnimationEffectByName(const std::string& animName) override;
  void PlaySound(ZQAudioLibrarySounds soundEnum);
  void PreviewAnimation();

  void OnBind() override { RequireClips(soundEffects); }
  void OnDisable() override;

 private:
  struct SoundQueueAction {
    std::string animName;
    float time = 0;
    SoundFrameData sound;
  };

  Task<> PlayQueue();
  void PlayInHerosVoice(const SoundFrameData& sound);

  std::vector<SoundEffectData> soundEffects;
  FIELDS(PlaySoundEffectByFrame, soundEffects)

  std::vector<SoundQueueAction> _queue;
  std::optional<ZQAudioLibrarySounds> _currentSoundEnum;
};
