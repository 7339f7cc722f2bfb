/*
 * Makes an offer when the hero stands in an NPC's area. The shared `OnEnable` clears `canTriger`
 * before it calls `Offer`, so each arming gives one offer, and each type publishes its own
 * message.
 */
#include "map/objects/boon_npcs.h"

#include "domain/messages/battle_messages.h"
#include "map/objects/hero_touch.h"
#include "platform/core/bus.h"
#include "platform/core/wait.h"
#include "platform/physics/collider_2d.h"

REGISTER_COMPONENT(GoldMineLuckyTrigger)
REGISTER_COMPONENT(LuckyBoon)
REGISTER_COMPONENT(RewardAngeRoom)

void TouchNpc::OnEnable() {
  WhileHeroStandsIn(*this, [this] {
    if (std::exchange(canTriger, false)) Offer();
  });
}

void GoldMineLuckyTrigger::OnEnable() {
  TouchNpc::OnEnable();
  collider2D->SetEnabled(false);
  CallAfter(delay, DisableToken(), [this] { collider2D->SetEnabled(true); });
}

void GoldMineLuckyTrigger::Offer() { Bus::Publish(Messages::GoldMineLuckyTrigger{}); }

void LuckyBoon::Offer() { Bus::Publish(ShowPopupLuckyBoon{}); }

void RewardAngeRoom::ActiveAndAssignCallback(std::function<void()> callback) {
  Callback = std::move(callback);
  canTriger = true;
}

void RewardAngeRoom::Offer() {
  Bus::Publish(ShowPopupAngleRoom{});
  // The callback is taken out before it runs, so if it arms the room again, the new callback is
  // kept.
  if (const auto callback = std::exchange(Callback, nullptr)) callback();
}
