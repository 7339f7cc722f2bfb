#pragma once

#include "config/enums/game_mode.h"
#include "config/sound/sound_list.h"

/// Where the game's events become sounds. Those that depend on a hit are in combat/sound/hit_sounds.h.
namespace SoundFXWrapper {

/// An event that always makes the same sound. It is called like a function: `SoundFXWrapper::PlayLevelUp()`.
struct Cue {
  ZQAudioLibrarySounds sound;
  void operator()() const { Audio::PlaySound(sound); }
};

/// Cuts a cue short.
struct CueStop {
  Cue cue;
  void operator()() const { Audio::StopSound(cue.sound); }
};

using enum ZQAudioLibrarySounds;

// Battle
inline constexpr Cue PlaySFXHero0001_Explode{Active_Skill_0001_explode};
inline constexpr Cue PlaySFXHero0002_Explode{Active_Skill_0002_explode};
inline constexpr Cue PlaySFXHero0003_Explode{Active_Skill_0003_explode};
inline constexpr Cue PlaySFXHero0004_Explode{Active_Skill_0004_explode};
inline constexpr Cue PlayHeroTaveshEndSkill{Active_Skill_0012_end};
inline constexpr Cue PlaySFX1005_Block{shieldblock_1005};
inline constexpr Cue PlaySFXBoonAppear{UI_Boon_Appear};
inline constexpr Cue PlaySFXBoonAppearSpecial{UI_Boon_Appear_Special};
inline constexpr Cue PlaySFXBoonTaken{UI_CollectBoon};
inline constexpr Cue PlayLevelUp{UI_LevelUp};

/// Silent in the tutorial, the survival event and map tests.
void PlaySFXVictory(GameMode gameMode);
void PlaySFXDefeat(GameMode gameMode);
void StopBGMMusic();

// Heroes and gear
inline constexpr Cue PlaySFXUnlockHeroBGM{UI_SFX_UnlockHero};
inline constexpr Cue PlaySFXStarUpHeroBGM{UI_SFX_StarUpHero};
inline constexpr Cue PlaySFXUpgradeHero{UI_SFX_UpgradeHero};
inline constexpr Cue PlaySFXPromoteHero{UI_SFX_PromoteHero};
inline constexpr Cue PlaySFXUpgradeItem{UI_SFX_UpgradeItem};
inline constexpr Cue PlaySoundFuse{UI_SFX_Fuse};
inline constexpr Cue PlaySoundFuseComplete{UI_SFX_Fuse_Suceed};
inline constexpr Cue PlaySFXSelectItem{UI_SFX_Fuse_Select};
inline constexpr Cue PlaySFXFuseDeSelectItem{UI_SFX_Fuse_Reject};

/// The hero's greeting. Only the first eight heroes have one.
void PlaySFXHeroVoice(int heroID);

// Rewards and event games
inline constexpr Cue PlaySFXGachaItemNormal{UI_SFX_GachaItemNormal};
inline constexpr Cue PlaySFXGachaItemUltraLucky{UI_SFX_GachaItemUltraLucky};
inline constexpr Cue PlaySFXRewardItem{UI_RewardItem};
inline constexpr Cue PlaySFXDiceRoll{SFX_DiceRoll};
inline constexpr Cue PlaySFXobjMove{SFX_objMove};
inline constexpr Cue PlaySFXobjReachTarget{SFX_objReachTarget};
inline constexpr Cue PlayRewardCollect{SFX_RewardCollect};
inline constexpr Cue PlayLuckyWheelOpen{SFX_PopupLuckyWheelOpen};
inline constexpr Cue PlayLuckyWheelSpin{SFX_SFX_PopupLuckyWheelSpin};
inline constexpr Cue PlayLuckyWheelEnd{SFX_PopupLuckyWheelEnd};
inline constexpr CueStop StopLuckyWheelOpen{PlayLuckyWheelOpen};
inline constexpr CueStop StopLuckyWheelSpin{PlayLuckyWheelSpin};
inline constexpr CueStop StopLuckyWheelEnd{PlayLuckyWheelEnd};

}  // namespace SoundFXWrapper
