/*
 * Routes game events to the quest lists and builds those lists when they are first needed. Trigger
 * gathers a pointer for each category and hands the event to every list; the currency and account
 * handlers translate their messages into such calls. Event lists take their id from the running
 * event in the game data and start counting once their feature is unlocked. Saves that follow a
 * trigger are spaced by SAVE_INTERVAL.
 */
#include "meta/quests/quest_manager.h"

#include <limits>

#include "config/enums/feature.h"
#include "domain/items/item_state.h"
#include "domain/messages/economy_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/campaign_record.h"
#include "domain/records/event_star_record.h"
#include "domain/records/inventory_record.h"
#include "domain/records/season_event_records.h"
#include "platform/core/clock.h"
#include "ui/framework/features/feature_checks.h"

std::optional<int> QuestManager::EventConfigId(const CategoryQuestRuntime& event) const {
  return gameData ? gameData->EventConfigId(event.Category) : std::nullopt;
}

std::optional<EventStarConfig> QuestManager::RunningStarEvent() const {
  return gameData ? gameData->RunningStarEvent() : std::nullopt;
}

CategoryQuestRuntime* QuestManager::BuildEvent(CategoryQuestRuntime& event, EFeature feature) const {
  if (!event.GetQuests().empty()) return &event;
  // Without a running event the list comes back empty, not null. A locked feature still gets its
  // list built, with counting off until ArmEvent switches it on.
  if (const std::optional<int> id = EventConfigId(event)) event.SetData(Utils::IsUnlockFeature(feature), *id);
  return &event;
}

CategoryQuestRuntime* QuestManager::GetCategoryQuestRuntime(QuestCategoryType categoryType, int idQuestCategory) {
  for (CategoryQuestRuntime* permanent : {&BattlePassDaily, &BattlePassSeason, &SevenDay, &DailyQuest, &WeeklyQuest}) {
    if (permanent->Category != categoryType) continue;
    // The id matters only for the lookup that builds the list. Later calls return the same quests
    // whatever id they pass.
    if (permanent->GetQuests().empty()) permanent->SetData(true, idQuestCategory);
    return permanent;
  }
  switch (categoryType) {
    case QuestCategoryType::EventDice:
      return BuildEvent(EventDice, EFeature::EventDice);
    case QuestCategoryType::EventLottery:
      return BuildEvent(EventLottery, EFeature::EventLottery);
    case QuestCategoryType::EventSummer:
      return BuildEvent(EventSummer, EFeature::EventSummer);
    case QuestCategoryType::EventStarDaily:
      // SetConfig clears and rebuilds, so each lookup during a star event makes new quest objects.
      // A QuestPtr from an earlier lookup is then no longer part of the list.
      if (const auto running = RunningStarEvent()) EventStar.SetConfig(*running);
      return &EventStar.GetQuests();
    default:
      return nullptr;
  }
}

void QuestManager::Clear() {
  // Dropped along with the quests, so that the next Trigger gathers again and thereby builds the
  // lists anew.
  _categorys.clear();
  for (CategoryQuestRuntime* category : {&BattlePassDaily, &BattlePassSeason, &SevenDay, &DailyQuest, &WeeklyQuest,
                                         &EventDice, &EventLottery, &EventSummer}) {
    category->Clear();
  }
  EventStar.Clear();
}

void QuestManager::GatherCategories() {
  // The pointers lead to members of this manager, so a list that is rebuilt keeps its entry.
  if (!_categorys.empty()) return;
  for (const QuestCategoryType type : EnumValues<QuestCategoryType>()) {
    _categorys.push_back(GetCategoryQuestRuntime(type));
  }
}

void QuestManager::SaveIfDue() {
  // Within the interval nothing is written, and the progress waits in memory for the next save of
  // the record.
  if (Clock::Time() - _lastSaveTime <= SAVE_INTERVAL) return;
  _lastSaveTime = Clock::Time();
  PlayerData::Manager().QuestRoammingData.Save();
}

void QuestManager::Trigger(QuestType questType, int count, const QuestCallback& onComplete, bool canSave, int value) {
  // Lets callers pass a counter that still stands at 0 without testing it first.
  if (count < 1) return;
  GatherCategories();
  // Runs over a copy, because onComplete may lead to Clear, which empties _categorys in the middle
  // of the loop.
  for (CategoryQuestRuntime* category : std::vector(_categorys)) category->Trigger(questType, count, onComplete, value);
  if (canSave) SaveIfDue();
}

std::vector<int> QuestManager::GetEquipEquipmentRarityPlus() {
  std::vector<int> codes;
  for (const EquipmentType type : EnumValues<EquipmentType>()) {
    if (type == EquipmentType::All) continue;
    const auto worn = PlayerData::Manager().InventoryRoammingData->GetItem(type);
    // Rarity 4 with 2 stars gives 42. The codes compare by rarity first and stars second as long
    // as there are fewer than 10 stars.
    if (worn) codes.push_back(static_cast<int>(worn->rarity) * 10 + worn->star);
  }
  return codes;
}

void QuestManager::TriggerQuestEquipEquipmentRarityPlus(const QuestCallback& onComplete) {
  const std::vector<int> codes = GetEquipEquipmentRarityPlus();
  for (CategoryQuestRuntime* category : std::vector(_categorys)) {
    category->TriggerQuestEquipEquipmentRarityPlus(codes, onComplete);
  }
  SaveIfDue();
}

void QuestManager::HandleQuestChangeCurrency(const QuestChangeCurrency& message) {
  HandleChangeCurrency({message.itemType, message.quantity, message.id});
}

void QuestManager::HandleChangeCurrency(const ChangeCurrency& message) {
  constexpr int64_t kMost = std::numeric_limits<int>::max();
  // Clamped before the cast, so a huge amount sticks at the limit of int instead of wrapping. The
  // lower bound is -kMost because its absolute value still fits: -50 becomes 50, and -3000000000
  // becomes 2147483647 with a 32-bit int.
  const int amount = static_cast<int>(std::abs(std::clamp(message.quantity, -kMost, kMost)));
  // A quantity of 0 falls on the spending side, but Trigger then drops it as a count below 1.
  const bool isGain = message.quantity > 0;
  switch (message.itemType) {
    case ItemType::Gem:
      return Trigger(isGain ? QuestType::GetGem : QuestType::UseGem, amount);
    case ItemType::Coin:
      return Trigger(isGain ? QuestType::GetCoin : QuestType::UseCoin, amount);
    case ItemType::HeroElement:
      if (isGain) return;
      // Spent elements count twice, once for quests about this id and once for quests about any
      // element. Shards below do the same for gains.
      Trigger(QuestType::UseHeroElementId, amount, {}, true, message.id);
      return Trigger(QuestType::UseAnyHeroElement, amount);
    case ItemType::HeroShard:
      if (!isGain) return;
      Trigger(QuestType::GetHeroShardId, amount, {}, true, message.id);
      return Trigger(QuestType::GetAnyHeroShard, amount);
    default:
      return;
  }
}

void QuestManager::HandleOnAccountChangeLevel(const OnAccountChangeLevel&) {
  // Both calls pass the standing reached so far, not the step just gained.
  Trigger(QuestType::LevelAccount, PlayerData::Manager().AccountRoamingData->Level());
  Trigger(QuestType::CleanWorldCampaing, PlayerData::Manager().CampaignRoammingData->WorldUnlock);
  // Each of these tests for itself whether its event runs and its feature is unlocked, and
  // otherwise does nothing.
  SetTriggerEventDice();
  SetTriggerEventLottery();
  SetTriggerEventSummer();
  SetTriggerEventStar();
}

void QuestManager::ArmEvent(CategoryQuestRuntime& event, EFeature feature, QuestType login, int loginDays) const {
  const std::optional<int> id = EventConfigId(event);
  if (!id || !Utils::IsUnlockFeature(feature)) return;
  // Counting has to be on before the login days are sent, since a list built while the feature was
  // locked does not count yet.
  event.SetTrigger(true, *id);
  event.Trigger(login, loginDays);
}

void QuestManager::SetTriggerEventDice() {
  ArmEvent(EventDice, EFeature::EventDice, QuestType::EventDiceDailyLogin,
           PlayerData::Manager().EventDiceRoammingData->amountDailylogin);
}

void QuestManager::SetTriggerEventLottery() {
  ArmEvent(EventLottery, EFeature::EventLottery, QuestType::EventLotteryDailyLogin,
           PlayerData::Manager().EventLotteryRoammingData->amountDailylogin);
}

void QuestManager::SetTriggerEventSummer() {
  ArmEvent(EventSummer, EFeature::EventSummer, QuestType::EventSummerDailyLogin,
           PlayerData::Manager().EventSummerRoammingData->amountDailylogin);
}

void QuestManager::SetTriggerEventStar() {
  const std::optional<EventStarConfig> running = RunningStarEvent();
  if (!running || !Utils::IsUnlockFeature(EFeature::EventStar)) return;
  // Gathering can itself rebuild the star list through GetCategoryQuestRuntime, so it comes before
  // SetConfig and the quests used below are the final ones.
  GatherCategories();
  EventStar.SetConfig(*running);
  CategoryQuestRuntime& daily = EventStar.GetQuests();
  daily.SetTrigger(true, running->ID);
  if (daily.GetQuests().empty()) return;  // The back end names an event that this version does not know.

  // Read only after the test above, so an event without quests is not looked up in the record.
  const auto& season = PlayerData::Manager().EventStarRoammingData->GetEvent(static_cast<EventStarType>(running->ID));
  daily.Trigger(QuestType::EventStarDailyLogin, season.amountDailyLogin);
}
