/*
 * Shows an exit's effect for the room it leads to, and announces the hero's entry over the bus.
 * `SetData` loads the effect in the background and records the room type that the announcement
 * later carries. Each enabling notes the time, by which a hero who walks in is told from one over
 * whom the exit opened. Announcements go on until a subscriber takes one.
 */
#include "map/objects/gate.h"

#include "domain/messages/battle_messages.h"
#include "map/objects/hero_touch.h"
#include "platform/assets/assets.h"
#include "platform/assets/instantiate.h"
#include "platform/audio/audio.h"
#include "platform/core/bus.h"
#include "platform/core/clock.h"
#include "platform/core/wait.h"
#include "platform/scene/transform.h"

REGISTER_COMPONENT(GateMap)
REGISTER_COMPONENT(TeleportNextMap)

namespace {

constexpr float kOpening = 0.05f;  // in which the touches of whoever stands there are announced
constexpr float kMoment = 2.5f;    // longer than a cleared room takes to bring its experience, and perhaps a boon

}  // namespace

void GateMap::SetData(const RoomDefinitionConfig* roomConfigData) {
  if (roomConfigData) Show(*roomConfigData).Forget();
}

Task<Ref<SceneObject>> GateMap::GetFx(RoomDefinitionConfig roomConfigData) {
  const std::string key = GetNameVFX(roomConfigData);
  co_await Assets::Fetch(key).WithCancellation(DestroyToken());
  // The search follows the wait, so that an effect made by another call in the meantime is found
  // and not made twice. It relies on an effect's name being its asset key.
  const auto made = std::ranges::find(fxs, key, [](const Ref<SceneObject>& each) { return each->name; });
  co_return made != fxs.end() ? *made : fxs.emplace_back(Instantiate(key, GetTransform()));
}

std::string GateMap::GetNameVFX(const RoomDefinitionConfig& roomConfigData) {
  if (roomConfigData.roomDifficulty == RoomDifficulty::Boss) return "VFX_Gate_Boss";
  return roomConfigData.roomType == RoomType::Angel ? "VFX_Gate_Witch" : "VFX_Gate_Normal";
}

Task<> GateMap::Show(RoomDefinitionConfig roomConfigData) {
  // The old effect goes before the wait, so that the gate does not show the wrong kind of room
  // while the new one loads.
  if (fx) fx->SetActive(false);
  fx = co_await GetFx(roomConfigData);
  fx->SetActive(true);
  fx->GetTransform().SetLocalPosition(Vec3(0));
  roomType = roomConfigData.roomType;
}

void TeleportNextMap::OnEnable() {
  openedAt = Clock::Time();
  WhenHeroEnters(*this, [this] { HandleOnEnter(); });
  WhenHeroLeaves(*this, [this] { steppedOut.Cancel(); });
}

void TeleportNextMap::HandleOnEnter() {
  // For a gate opened at 10 s, a touch at 10.02 s starts the wait and one at 11 s is announced at
  // once.
  const bool opensOverHim = Clock::Time() < openedAt + kOpening;
  opensOverHim ? LeaveAfterAMoment().Forget() : Announce();
}

Task<> TeleportNextMap::LeaveAfterAMoment() {
  // Stepping out or disabling the gate ends this wait, and then nothing is announced.
  co_await Delay(kMoment, steppedOut.Renew() | DisableToken());
  Announce();
}

void TeleportNextMap::Announce() {
  if (isUsed) return;
  const NextMap message{.lastRoom = roomType};
  Bus::Publish(message);
  // The answer is read as soon as `Publish` returns, so a subscriber must set `isTaken` before
  // then. If none does, the next entry is announced again.
  isUsed = message.isTaken;
  if (isUsed) Audio::PlaySound("gate_entered");
}
