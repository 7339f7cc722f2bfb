#pragma once

#include <compare>
#include <cstdint>
#include <string_view>
#include <vector>

#include "platform/data/enum.h"

class Json;
class JsonReader;
class JsonWriter;

/// A named number under which AI blackboards keep a value.
struct PresetId {
  constexpr PresetId(uint32_t value = 0) : Value(value) {}
  constexpr auto operator<=>(const PresetId&) const = default;

  uint32_t Value;
};

/// A preset id as a field. Assets write the preset's name ("Player") or its number.
struct SerializableId {
  constexpr explicit SerializableId(uint32_t value = 0) : Value(value) {}
  constexpr SerializableId(PresetId id) : Value(id.Value) {}
  constexpr operator uint32_t() const { return Value; }
  constexpr int CompareTo(SerializableId other) const { return (Value > other.Value) - (Value < other.Value); }

  uint32_t Value;
};

void ReadJson(const Json& json, SerializableId& value, JsonReader& reader);
Json WriteJson(const SerializableId& value, JsonWriter& writer);

/// A preset as an authoring tool offers it.
struct PresetIdAttribute {
  std::string_view Identifier;
  uint32_t Value = 0;
};

/// The keys of the blackboards. Data may hold their numbers, so new ones go at the end.
namespace GameWorldIds {

ENUM(IdType, Player, DetectionOriginOffset, EnemyGravity, EnemyDirection, CanUseSkill0, CanUseSkill1, CanUseSkill2,
     PlayingSkill, IsGetHurting, IsDoingAbility, CooldownTimer, CooldownActive, CurrentActionSequence, BattleStarted,
     IsDodgeActive, DodgeAction, PauseGame, LastAction, IsAttacking)

constexpr PresetId ToId(IdType self) { return static_cast<uint32_t>(self); }
constexpr SerializableId ToSerializableId(IdType self) { return ToId(self); }

inline constexpr PresetId Player = ToId(IdType::Player);
inline constexpr PresetId DetectionOriginOffset = ToId(IdType::DetectionOriginOffset);
inline constexpr PresetId EnemyGravity = ToId(IdType::EnemyGravity);
inline constexpr PresetId EnemyDirection = ToId(IdType::EnemyDirection);
inline constexpr PresetId CanUseSkill0 = ToId(IdType::CanUseSkill0);
inline constexpr PresetId CanUseSkill1 = ToId(IdType::CanUseSkill1);
inline constexpr PresetId CanUseSkill2 = ToId(IdType::CanUseSkill2);
inline constexpr PresetId PlayingSkill = ToId(IdType::PlayingSkill);
inline constexpr PresetId IsGetHurting = ToId(IdType::IsGetHurting);
inline constexpr PresetId IsDoingAbility = ToId(IdType::IsDoingAbility);
inline constexpr PresetId CooldownTimer = ToId(IdType::CooldownTimer);
inline constexpr PresetId CooldownActive = ToId(IdType::CooldownActive);
inline constexpr PresetId CurrentActionSequence = ToId(IdType::CurrentActionSequence);
inline constexpr PresetId BattleStarted = ToId(IdType::BattleStarted);
inline constexpr PresetId IsDodgeActive = ToId(IdType::IsDodgeActive);
inline constexpr PresetId DodgeAction = ToId(IdType::DodgeAction);
inline constexpr PresetId PauseGame = ToId(IdType::PauseGame);
inline constexpr PresetId LastAction = ToId(IdType::LastAction);
inline constexpr PresetId IsAttacking = ToId(IdType::IsAttacking);

/// Each in the order of the numbers.
const std::vector<PresetId>& Ids();
const std::vector<SerializableId>& SerializableIds();
std::vector<PresetIdAttribute> Presets();

}  // namespace GameWorldIds
