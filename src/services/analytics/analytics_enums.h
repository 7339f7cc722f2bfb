#pragma once

#include "platform/data/enum.h"

/// The part of the game in which a button lies.
ENUM(ButtonClickCategory, community, graphic, language, main_menu, shop, profile, hero, equipment, rune, daily_login,
     torrent_pass, first_top_up, idle_chest, growth_fund, dice, mainmenu_event, upgrade, lottery, summer,
     event_gold_mine_x2, torrent_pass_new, artifact, mastery, survival_island, event_star, arena)

/// Sources that are sent by their snake-case names.
ENUM(GameResourceSource, LoseCampaign, WinCampaign, FuseEquipment, StartBattle, LevelUpMastery, AdReward, WinGame,
     LoseGame)

/// What happened to a piece of equipment or a rune. Sent by its snake-case name.
ENUM(EquipmentProgressionAction, Acquire, LevelUp, Promote, Fuse, UseToFuse, Recycle)

/// What happened to a hero or a pet. Sent by its snake-case name.
ENUM(CharacterProgressionAction, Acquire, LevelUp, Promote, AcquireFragment, TalentLevelUp, StarUp)

/// Who offered a boon. Sent by its snake-case name.
ENUM(BoonSource, LevelUp, Npc, Ad, Merchant, Devil, InitialMastery)

/// The `type` of `equipment_all`.
ENUM(CategoryTypeItem, rune, artifact, equipment, equipment_kit)

/// The steps of the battle tutorial.
ENUM(EventTrackingTutorial, room_W0_A1_run, room_W0_A1_jump, room_W0_A1_kill, room_W0_A2_jump, room_W0_A2_down,
     room_W0_A2_kill, room_W0_A3_dash, room_W0_A3_kill, room_W0_A4_jump, room_W0_A5_jump, room_W0_A4_kill,
     room_W0_A5_kill)
