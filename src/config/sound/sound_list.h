/*
 * Gives every sound effect an enumerator and declares the calls that play and stop one. An
 * enumerator travels from a caller, often through a Cue of SoundFXWrapper, to the functions in
 * audio_lists.cpp, which pass its name on to the audio platform. The spelling is therefore the key
 * of the sound, and a rename has to reach its recipe too. The order follows no numbering:
 * Voice_0003 to Voice_0007 stand far ahead of Voice_0000 to Voice_0002, so a voice cannot be found
 * by adding a hero id to the first one. PlaySFXHeroVoice keeps its own ordered array for that
 * reason.
 */
#pragma once

#include "platform/data/enum.h"

// clang-format off
/// Every sound effect of the game. Each has a recipe of the same name in assets/sounds/.
ENUM(ZQAudioLibrarySounds,
     Attack_0, Hero_Male_Voice_Atk0, Hero_Female_Voice_Atk0, Hero_Dash, UI_BuyButton, UI_CheckButton, UI_CloseButton,
     UI_ConfirmButton, UI_Fuse, UI_GainBesource, UI_LevelUpItem, UI_NormalButton, UI_OpenPopup, UI_TabButton,
     UI_SFX_PromoteHero, UI_SFX_UpgradeHero, UI_SFX_UpgradeItem, UI_SFX_Fuse, UI_SFX_Fuse_Reject, UI_SFX_Fuse_Select,
     UI_SFX_Fuse_Suceed, SFX_Victory, SFX_Defeat, UI_SFX_GachaItemNormal, UI_SFX_GachaItemUltraLucky,
     UI_SFX_StarUpHero, UI_SFX_UnlockHero, Voice_0003, Voice_0004, Voice_0005, Voice_0006, Voice_0007,
     Hero_Male_Voice_Atk1, Hero_Male_Voice_Atk2, Hero_Female_Voice_Atk1, Hero_Female_Voice_Atk2, Hero_Jump,
     Hero_Jump_End, Hero_Move, Active_Voice_0006, Common_Die_A, Common_Die_B, Common_Hurt_A, Common_Hurt_B,
     Hero_Female_Voice_Hurt_0, Hero_Female_Voice_Hurt_1, Hero_Male_Voice_Hurt_0, Hero_Male_Voice_Hurt_1,
     Active_Skill_0001, Active_Skill_0001_explode, Active_Voice_0001, Attack_Dagger_0, Attack_Dagger_1,
     Attack_Dagger_2, Attack_Dagger_3, Attack_Hammer_0, Attack_Hammer_1, Attack_Katana_0, Attack_Katana_1,
     Attack_Katana_2, Attack_Spear_1, Attack_Spear_2, Active_Skill_0002, Active_Skill_0002_explode, Active_Skill_0003,
     Active_Skill_0003_explode, Active_Skill_0004, Active_Skill_0004_explode, Active_Skill_0005, Active_Skill_0006,
     Active_Skill_0007, Active_Voice_0002, Active_Voice_0003, Active_Voice_0004, Active_Voice_0005, Active_Voice_0007,
     UI_Boon_Appear, UI_Boon_Appear_Special, UI_CollectBoon, UI_LevelUp, skill1_attack2_3001, skill2_attack_3001,
     skill2_charge_3001, skill3_3001, skill1_3002, skill2_3002, skill1_3003, skill0_charge_quick_3004,
     skill0_dual_shot_3004, skill0_multi_shot_3004, skill2_3004, skill2_charge_3004, skill2_rain_3004,
     skill_fire_3005, skill_strike_3005, skill_water_3005, Element_Ice_Basic, Element_Lightning_Basic,
     Element_Poison_Basic, Orb_Impact_Basic, skill_0_charge_3006, skill_2_3006, skill_charge_3007, skill_dash_3007,
     skill_fly_3007, skill_windup_3007, skill0_laser_3011, skill1_3011, skill1_windup_3011, shieldblock_1005,
     Voice_0000, Voice_0001, Voice_0002, Element_Fire_Basic, Attack_1, Attack_2, UI_RewardItem, Attack_Knuckle_0,
     Attack_Knuckle_1, Attack_Knuckle_2, skill0_3014, warning_3014, climb_3014, skill3_3014, skill2_3014, skill1_3015,
     skill2_3015, skill2_3012, Active_Skill_0012, Active_Skill_0012_explode, Active_Skill_0012_end, Active_Voice_0012,
     skill3_3017, SFX_DiceRoll, SFX_objMove, SFX_objReachTarget, SFX_PopupLuckyWheelEnd, SFX_PopupLuckyWheelOpen,
     SFX_SFX_PopupLuckyWheelSpin, SFX_RewardCollect, skill0_3020_voice, skill0_slam_3020_voice, skill0_slam_3020,
     skill0_3020, skill0_slam_3020_burn, skill1_dash_3020, skill1_strike_3020, skill1_strike_3020_voice,
     skill1_dash_3020_voice, skill2_charge_3020_voice, skill2_end_3020_voice, skill2_loop_3020_voice,
     skill2_loop_3020, SFX_AutoCatch, SFX_InsideCatchZone, SFX_TaptoPull, SFX_Start, SFX_AutoCatchAvailable,
     skill3_finalsrike_3021, skill1_slam_3021_voice, skill3_finalsrike_3021_voice, skill3_srike_3021_voice,
     skill3_finalsrike_3021_hit, skill3_srike_3021, skill1_slam_3021_impact, skill1_slam_3021_dash,
     skill1_slam_3021_voice_charge, skill1_slam_3021_charge, skill2_spear_3021_charge, skill2_spear_3021_voice,
     skill0_summon_3021_hammer, skill0_summon_3021_spearman, skill4_charge_3021, skill4_charge_3021_voice,
     skill4_dash_3021_voice, skill4_dash_3021, skill0_summon_3021, skill0_intro_3021, skill0_charge_3019_voice,
     skill0_kick_3019, skill0_kick_3019_voice, skill0_charge_3019, skill_appear_3019, skill0_dance_3019,
     skill0_dance_3019_voice, skill1_charge_3019, skill1_charge_3019_voice, skill1_swap_3019, skill1_miss_3019,
     skill1_miss_3019_voice, skill2_charge_3019, skill2_charge_3019_voice, skill2_attack_3019,
     skill2_attack_3019_voice, skill3_charge_3019, skill3_loop_3019, Attack_Cannon_0, Attack_Cannon_2,
     Attack_Cannon_2_perfect, Active_Voice_0008, Active_Voice_0010, Active_Skill_0010, Active_Skill_0008,
     Active_Skill_00010_explose)
// clang-format on

namespace Audio {

// The default volume of 1 is stated only here, because the definition in audio_lists.cpp may not
// repeat it. A Cue passes no volume and so plays at this default; a caller that needs another
// level has to call this function itself. The volume is handed on as given, without a range check
// at this level.
void PlaySound(ZQAudioLibrarySounds sound, float volume = 1);
// Takes the enumerator and not a handle to one playback, so a caller cannot say which of several
// overlapping plays it means. CueStop relies on this: it holds a copy of the Cue that started the
// sound and passes the same enumerator back.
void StopSound(ZQAudioLibrarySounds sound);

}  // namespace Audio
