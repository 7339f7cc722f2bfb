/*
 * Keeps a queue of the texts on show, oldest first, and a counter that puts each new one in front.
 * SpawnText makes room, takes a text from the pool, numbers it and queues it. Despawn takes it out
 * of the queue and returns it to the pool.
 */
#include "combat/texts/damage_text_manager.h"

#include <deque>

#include "foundation/pools/pool_manager.h"
#include "platform/core/global.h"

namespace DamageTextManager {
namespace {

struct Texts {
  /// Rentals, because the clean-up between rooms takes texts back without a word.
  std::deque<Rental> _damageFloatingTexts;
  int sortingLayer = 0;
};

void MakeRoom() {
  auto& live = Global<Texts>()._damageFloatingTexts;
  // Texts that the pool has already taken back must not count towards the limit.
  std::erase_if(live, [](const Rental& text) { return !text; });
  // Stops one below the limit: with 20 live, one goes, and the newcomer makes 20 again.
  while (live.size() >= MAX_DAMAGE_TEXT_NUMBER) {
    const Rental oldest = live.front();
    live.pop_front();
    PoolManager::Despawn(oldest);
  }
}

}  // namespace

Task<Ref<FloatingText>> SpawnText(std::string key, CancelToken token) {
  MakeRoom();
  const Ref<SceneObject> object = co_await PoolManager::Spawn(key, {.token = token});
  MakeRoom();  // others may have come while the pool was loading
  // The object under the key must carry a FloatingText, which is used without a check.
  const Ref<FloatingText> text = object->GetComponent<FloatingText>();
  Texts& texts = Global<Texts>();
  text->SetOrderLayer(++texts.sortingLayer);
  texts._damageFloatingTexts.emplace_back(object);
  co_return text;
}

Task<Ref<DamageFloatingText>> Spawn(CancelToken token) {
  return Spawn<DamageFloatingText>(kDamageText, std::move(token));
}

void Despawn(const Ref<FloatingText>& text) {
  if (!text) return;
  const Ref<SceneObject> object = text->Owner();
  // Unlisted here, so that the limit no longer counts it.
  std::erase_if(Global<Texts>()._damageFloatingTexts, [&](const Rental& live) { return live.Get() == object; });
  PoolManager::Despawn(object);
}

void ResetSortingLayer() { Global<Texts>().sortingLayer = 0; }

std::vector<Ref<FloatingText>> LiveTexts() {
  std::vector<Ref<FloatingText>> texts;
  for (const Rental& text : Global<Texts>()._damageFloatingTexts) {
    if (text) texts.push_back(text->GetComponent<FloatingText>());
  }
  return texts;
}

}  // namespace DamageTextManager
