#pragma once

#include <string>
#include <vector>

#include "combat/texts/damage_floating_text.h"

/// Hands out floating texts, each in front of the last, and never lets a burst of hits bury the fight in numbers.
///
///     (co_await DamageTextManager::Spawn(DestroyToken()))->ApplyDodge(top);
namespace DamageTextManager {

inline constexpr int MAX_DAMAGE_TEXT_NUMBER = 20;
inline constexpr const char* kDamageText = "damage_text";

/// The oldest text goes when there are too many.
Task<Ref<FloatingText>> SpawnText(std::string key, CancelToken token);

template <class T>
Task<Ref<T>> Spawn(std::string key, CancelToken token) {
  co_return (co_await SpawnText(std::move(key), std::move(token))).template As<T>();
}
/// The text that hits, dodges, blocks and heals share.
Task<Ref<DamageFloatingText>> Spawn(CancelToken token);

void Despawn(const Ref<FloatingText>& text);
void ResetSortingLayer();
/// Oldest first.
std::vector<Ref<FloatingText>> LiveTexts();

}  // namespace DamageTextManager
