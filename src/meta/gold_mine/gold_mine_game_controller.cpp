/*
 * Runs a battle room by room: clearing a room shows the wheel object, touching it draws and banks
 * a prize, and closing the wheel's popup opens the exit. In the last room the draw ends the run as
 * a win instead, and the popup data waits in lastWheel until the victory sequence shows it.
 */
#include "meta/gold_mine/gold_mine_game_controller.h"

#include "combat/actors/hero.h"
#include "combat/vitals/agent_vitals.h"
#include "config/core/config_utils.h"
#include "config/modes/gold_mine_table.h"
#include "config/quests/quest_types.h"
#include "domain/messages/battle_messages.h"
#include "foundation/logging/debug.h"
#include "gameplay/battle/battle_services.h"
#include "map/objects/gate.h"
#include "map/rooms/base_map_configuration.h"
#include "meta/gold_mine/event_gold_mine_x2_controller.h"
#include "meta/gold_mine/gold_mine_controller.h"
#include "platform/core/bus.h"
#include "platform/core/scope.h"
#include "ui/framework/navigation/scene_loading.h"
#include "ui/framework/navigation/screen_navigator.h"

REGISTER_COMPONENT(GoldMineGameController)

namespace {

constexpr int kGoldMineTab = 1;
constexpr float kAfterWheel = 0.2f;

const GoldMineScriptableObject& Mine() { return *ConfigUtils::GetDatabase<GoldMineScriptableObject>(); }

// Compares by content, because both sides are clones and their pointers differ.
bool IsSamePrize(const BaseItem& a, const BaseItem& b) {
  return a.Quantity == b.Quantity && a.ItemType == b.ItemType && a.DbKey == b.DbKey;
}

}  // namespace

const RoomLayoutTable& GoldMineGameController::Table() const { return Mine(); }

void GoldMineGameController::Inject(Scope& scope) {
  LayoutGameController::Inject(scope);
  mine = scope.Resolve<GoldMineController>();
  rush = scope.Resolve<EventGoldMineX2Controller>();
}

void GoldMineGameController::OnEnable() {
  LayoutGameController::OnEnable();
  Bus::Subscribe<Messages::GoldMineLuckyTrigger>(this, &GoldMineGameController::OnGoldMineLuckyTrigger);
  // Not with the payment, which comes back if the game ends before the first room is there.
  Bus::Subscribe<OnRoomStarted>(this, [this](const OnRoomStarted& room) {
    if (room.RoomId == 0) rush->PlayerModeGoldMine();
  });
}

Task<> GoldMineGameController::Initialize() {
  PopupUtility::ReturnToScreen("ScreenEvent", {kGoldMineTab});
  // Read once and kept for the run, so each wheel pays by the same factor even if the event's
  // state changes on the way.
  IsActiveEventX2 = rush->CanShowButtonInMainMenu();
  return LayoutGameController::Initialize();
}

void GoldMineGameController::OnMapLoaded(BaseMapConfiguration& map) {
  // The wheel stays hidden until OnKillAllEnemy shows it.
  if (map.goEndMap) map.goEndMap->SetActive(false);
}

void GoldMineGameController::DelayActiveTeleportNextMap(bool isActive) const {
  if (const auto exit = CurrentMap()->TeleportNextMap) exit->Owner().SetActive(isActive);
}

void GoldMineGameController::OnKillAllEnemy() {
  const Ref<SceneObject> wheel = CurrentMap()->goEndMap;
  if (wheel) {
    wheel->SetActive(true);
  } else {
    Debug::LogError("not found goEndMap");
  }
  // With a wheel the exit stays shut until its popup has closed. Without one no popup would ever
  // open it, so it opens at once.
  DelayActiveTeleportNextMap(!wheel);
}

void GoldMineGameController::OnGoldMineLuckyTrigger() {
  if (IsEndGame()) return;  // the player is leaving
  const GoldMineLuckyWheelItem* wheel = Mine().GetGoldMineLuckyWheel(battleData->WorldId, battleData->RoomId);
  if (!wheel) throw std::runtime_error(fmt::format("Room {} of the gold mine has no wheel", battleData->RoomId));
  const int64_t times = IsActiveEventX2 ? 2 : 1;
  // A clone, since the multiplication below must not touch the item that GetBaseItem hands out.
  const ItemPtr prize = wheel->GetRandom().reward.GetBaseItem()->Clone();

  PopupLuckyWheelData popup;
  const auto show = [&](const ItemPtr& item) {
    item->Quantity *= times;
    popup.Datas.push_back(std::make_shared<RuntimeResourceLuckyWheelItem>(item, 1.0f));
  };
  for (const BaseItemRate& entry : wheel->itemRates) {
    const ItemPtr item = entry.reward.GetBaseItem()->Clone();
    // The comparison needs the prize's quantity before doubling, so show(prize) must come after
    // the loop. Entries equal to the prize are left out and it goes in once, at the end: entries
    // of 100, 200 and 200 with 200 drawn and times 2 give the popup 200, then 400.
    if (!IsSamePrize(*item, *prize)) show(item);
  }
  show(prize);
  // Must follow show(prize), which has multiplied this same item; paid earlier, it might be booked
  // without the doubling.
  AddReward(prize);
  earnings.BankDrops();

  // The hold lasts until OnClosePopupLuckyWheel resets it, so nothing hurts the hero while the
  // player looks at the popup.
  immuneAtWheel = hero->vitals->takeNoDamage.Begin();
  if (IsLastRoom()) {
    // It is paid before it is shown: whoever closes the game at the wheel has won as well.
    lastWheel = std::move(popup);
    return OnComplete(BattleResultType::Win);
  }
  popup.OnClosed = [self = Ref(this)] {
    if (self) self->OnClosePopupLuckyWheel();
  };
  ScreenNavigator::ContainerManager()->LoadModalAsync("PopupLuckyWheel", {popup}).Forget();
}

// Damage counts again at once, while the exit waits another 0.2 seconds.
void GoldMineGameController::OnClosePopupLuckyWheel() {
  immuneAtWheel.reset();
  DelayClosePopupLuckyWheel().Forget();
}

Task<> GoldMineGameController::DelayClosePopupLuckyWheel() {
  co_await Delay(kAfterWheel, DestroyToken());
  // He may just have died of what he was suffering from.
  if (!IsEndGame()) DelayActiveTeleportNextMap(true);
}

Task<> GoldMineGameController::OnBeforeEnd(BattleResultType type) {
  // The quest counts a run with any result; only a win reaches the mine's controller.
  Global<BattleServices>().TriggerQuest(QuestType::PlayGoldMine, 1);
  if (type == BattleResultType::Win) mine->OnVictory();
  return LayoutGameController::OnBeforeEnd(type);
}

Task<> GoldMineGameController::OnShowVictoryPopup() {
  if (!lastWheel.Datas.empty()) {  // The testers' panel wins without it.
    const TaskSource<> closed;
    // Closing the popup completes the task awaited below, so the victory popup cannot cover the
    // wheel. The destroy token ends the wait if this controller goes first.
    lastWheel.OnClosed = [closed] { closed.SetResult(); };
    ScreenNavigator::ContainerManager()->LoadModalAsync("PopupLuckyWheel", {lastWheel}).Forget();
    co_await closed.GetTask().WithCancellation(DestroyToken());
    co_await Delay(kAfterWheel, DestroyToken());
  }
  ScreenNavigator::ContainerManager()->LoadModalAsync(PopupVictory(), {rewardsConverted}).Forget();
}
