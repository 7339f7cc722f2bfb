/*
 * Shows one weekly dungeon and handles its paid plays, its plays for an ad and its milestone
 * rewards. SetData chooses the event and must come before anything that reads the config; Refresh
 * then redraws from the player's record and ends in AfterRefresh, where a derived view adds its
 * own part. Choosing a difficulty or claiming a reward changes the record, saves it and calls
 * Refresh. A paid play passes MayPlay and PayForPlay before OnPlay, while an ad leads to OnPlay
 * through ShowAdsComplete, without payment.
 */
#include "meta/weekly_events/weekly_event_view.h"

#include <algorithm>

#include "combat/heroes/hero_controller.h"
#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/modes/dungeon_table.h"
#include "config/modes/weekly_event_table.h"
#include "config/setup/game_setup.h"
#include "config/shop/iap_product_ids.h"
#include "config/tables/game_config_table.h"
#include "domain/messages/economy_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/event_record.h"
#include "domain/records/hero_record.h"
#include "domain/records/periods_record.h"
#include "domain/rewards/rewards.h"
#include "domain/run/battle_data.h"
#include "domain/time/period_begun.h"
#include "domain/time/until_date.h"
#include "meta/dungeons/dungeon_pool.h"
#include "meta/events_hub/event_tab.h"
#include "meta/quests/quest_manager.h"
#include "meta/weekly_events/difficulty_views.h"
#include "platform/assets/instantiate.h"
#include "platform/core/bus.h"
#include "platform/core/scope.h"
#include "platform/text/format.h"
#include "platform/text/strings.h"
#include "platform/ui/button.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "platform/ui/progress_bar.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/ads/ads_placement.h"
#include "ui/framework/badges/ui_noti.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/buttons/price.h"
#include "ui/framework/icons/item_icons.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/items/item_lists.h"
#include "ui/framework/navigation/scene_loading.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/utils/service_utils.h"
#include "ui/framework/widgets/show.h"
#include "ui/framework/widgets/time_remain.h"
#include "ui/framework/windows/game_data_access.h"

REGISTER_COMPONENT(UIWeeklyEventAchievementReward)
REGISTER_COMPONENT(UIWeeklyEvent)

namespace {

// Each of the three is a whole limit, not an addition: a player with both cards gets 5 plays,
// before the bonus from the game setup.
constexpr int kPlays = 3;
constexpr int kPlaysWithCard = 4;
constexpr int kPlaysWithLifetimeCard = 5;

EventRoammingData& Events() { return *PlayerData::Manager().EventRoammingData; }

// The time by which the month card is judged. HasMonthCard and RefreshWhenCardEnds both use it, so
// they agree on when the card ends.
DateTime TimeOfMonthCard() {
  return Periods::TimeOf(IAPProductIds::DungeonCard, Events().dungeonSweepCard.lastTimeEnabled);
}

bool HasMonthCard() { return Events().dungeonSweepCard.IsAvailable(DungeonSweepCard::kDuration, TimeOfMonthCard()); }

bool HasLifetimeCard() {
  return Events().dungeonForeverSweepCard.IsAvailable(DungeonSweepCard::kDuration, TimeManager::Instance().Now());
}

}  // namespace

// Can be called again for the same event at no cost: art with the right name is left alone, while
// art of another event is destroyed before the new one is made.
void ShowWeeklyEventArt(const Ref<Transform>& place, int eventId) {
  const std::string name = Format("WeeklyEventArt_{0}", eventId);
  for (const Ref<Transform>& shown : place->Children()) {
    if (shown->Owner().name == name) return;
    shown->Owner().Destroy();
  }
  Instantiate(name, place);
}

void UIWeeklyEventAchievementReward::OnStart() {
  buttonClaim->onClick.Subscribe(this, [this] {
    // Tested at the moment of the tap, against what the latest SetData stored.
    if (_canClaim) _onClaim(_index);
  });
}

void UIWeeklyEventAchievementReward::SetData(int index, const ItemPtr& reward, bool canClaim, bool claimed,
                                             std::function<void(int)> onClaim) {
  _index = index;
  _canClaim = canClaim;
  _onClaim = std::move(onClaim);
  BaseItem->SetData(reward).Forget();
  goClaimed->SetActive(claimed);
  goCanClaimed->SetActive(canClaim);
  ShowPart(buttonClaim, canClaim);
}

void UIWeeklyEvent::Inject(Scope& scope) {
  battleData = scope.Resolve<BattleData>();
  gameData = scope.Resolve<IGameData>();
  heroController = scope.Resolve<HeroController>();
  questManager = scope.Resolve<QuestManager>();
}

void UIWeeklyEvent::OnStart() {
  buttonPlay->AddListener(this, &UIWeeklyEvent::OnClickButtonPlay);
  buttonPlayAds->AddListener(this, &UIWeeklyEvent::HandleOnClickButtonPlayAds);
  buttonSweep->AddListener(this, &UIWeeklyEvent::HandleOnClickButtonSweep);
  Bus::Subscribe<ChangeStamina>(this, [this] {
    // The message can arrive before SetData has chosen an event, when there is no config and no
    // record to draw from. A hidden view skips it too.
    if (_weeklyEventConfig && IsActiveAndEnabled()) RefreshPlays();
  });
}

// Looked up on each call instead of being held, so it follows _eventId when the view is given
// another event.
WeeklyEventUserData& UIWeeklyEvent::Record() const { return Events().GetWeeklyEvent(_eventId); }

void UIWeeklyEvent::SetData(WeeklyEvent event, int heroId) {
  _weeklyEvent = std::move(event);
  _eventId = _weeklyEvent.EventId;
  _heroId = heroId;
  uiNoti->SetData(_eventId);
  _weeklyEventConfig = ConfigUtils::GetDatabase<WeeklyEventScriptableObject>()->GetWeeklyEvent(_eventId);
  // The difficulty last chosen for this event, as OnSelectDifficulty stored it.
  _difficultyType = Record().DifficultyType;
  Difficulty->SetData(_eventId, _difficultyType,
                      [this](WorldDifficultyType difficulty) { OnSelectDifficulty(difficulty); });
  ShowWeeklyEventArt(picture, _eventId);
  // Last, because it reads the event, the config and the difficulty set above.
  Refresh();
}

int UIWeeklyEvent::FindPlayLimit() const {
  const int bonus = GameSetup::Instance()->WeeklyEventLimitPlayBonus;
  // Tested first, so the lifetime card wins when both are held.
  if (HasLifetimeCard()) return kPlaysWithLifetimeCard + bonus;
  return (HasMonthCard() ? kPlaysWithCard : kPlays) + bonus;
}

bool UIWeeklyEvent::CheckSwipeCardAvailable() const { return HasLifetimeCard() || HasMonthCard(); }

ItemPtr UIWeeklyEvent::PlayCost() const {
  return ConfigUtils::GetDatabase<GameConfigScriptableObject>()->GetGameModeCost(GameMode::Dungeon, _eventId);
}

// Changes nothing in the record, so it can be asked before any payment. The hero and the
// connection are checked first, and the limit toast appears just when those two are in order.
bool UIWeeklyEvent::MayPlay() const {
  if (!PopupUtility::IsUnlockHero(_heroId) || !PopupUtility::ConnectInternet(true, true)) return false;
  if (Record().CountPlay < FindPlayLimit()) return true;
  PopupUtility::ShowToastMessage(LocalizeUtils::GetLocalizeEvent("limit_play")).Forget();
  return false;
}

// Does not look at the play limit, so callers ask MayPlay first. The play is counted and saved
// after the payment has gone through; a refused payment leaves the count as it was.
bool UIWeeklyEvent::PayForPlay() {
  const ItemPtr cost = PlayCost();
  if (!PopupUtility::Pay(cost, ZQAnalyticsServiceSource::play_dungeon)) return false;
  ++Record().CountPlay;
  PlayerData::Manager().EventRoammingData.Save();
  return true;
}

void UIWeeklyEvent::OnSelectDifficulty(WorldDifficultyType difficulty) {
  _difficultyType = Record().DifficultyType = difficulty;
  PlayerData::Manager().EventRoammingData.Save();
  Refresh();
}

// Adds to the rest of today each following day on which the event stays open without a break. For
// an event open on Monday, Tuesday and Saturday, a Monday with 3600 seconds left gives those plus
// one full day, and the count stops at Wednesday.
int64_t UIWeeklyEvent::SecondsLeft() const {
  const TimeManager& time = TimeManager::Instance();
  const std::vector<DayOfWeek> days = _weeklyEvent.GetListDayOfWeek();
  int day = static_cast<int>(time.Now().Weekday());
  int64_t seconds = time.TimeRemainOfDaySeconds();
  // Looks at six more days at most, so an event open all week ends the loop too.
  for (int more = 1; more < 7; ++more) {
    day = (day + 1) % 7;
    if (std::ranges::count(days, static_cast<DayOfWeek>(day)) == 0) break;
    seconds += TimeManager::TIME_SECONDS_OF_DAY;
  }
  return seconds;
}

void UIWeeklyEvent::Refresh() {
  timeRemain->SetTimeRemain(SecondsLeft(), LocalizeUtils::GetLocalizeCommon("next_event_format"),
                            TimeRemainFormatType::AutoFull);
  textTitle->SetText(_weeklyEventConfig->eventName.Text());
  std::string bonus;  // A weapon's dungeon shows it by the icon alone.
  if (_weeklyEventConfig->dungeonType == DungeonType::Hero) {
    const auto element = static_cast<HeroElementalType>(_weeklyEventConfig->bonusId);
    const bool isAny = element == HeroElementalType::RainBow;
    // The element name is left empty for RainBow, and the trimming further down removes the space
    // this can leave in the text.
    bonus = LocalizeUtils::GetLocalizeHero("hero_element",
                                           {isAny ? "" : LocalizeUtils::GetLocalizeHero(EnumLowerName(element))});
    Utils::ShowSprite(iconBonus, Utils::GetSpriteAtlasHeroElement(element)).Forget();
    // Done here for hero dungeons. The equipment view does it from AfterRefresh instead, once it
    // knows the chosen piece.
    UpdateItemPossibleReward();
  }
  // The label is optional, so a layout may do without it.
  if (textBonus) {
    textBonus->SetText(Strings::Trim(LocalizeUtils::GetLocalizeEvent(
        "weekly_event_bonus_damage", {_weeklyEventConfig->bonusValue, Strings::Trim(bonus)})));
  }
  RefreshAchievements();
  RefreshPlays();
  AfterRefresh();
}

// The share of the dungeon covered at the selected difficulty. With 11 rooms, a furthest value of
// 5 gives 5 / 10 = 0.5 and a value of 10 gives 1; the clamp keeps the bar within its range.
float UIWeeklyEvent::Progress() const {
  const auto rooms = std::ssize(
      ConfigUtils::GetDatabase<DungeonScriptableObject>()->GetCampaignData(_weeklyEventConfig->worldId)->rooms);
  const int64_t furthest = Record().GetRoomId(static_cast<int>(_difficultyType)).value;
  return std::clamp(float(furthest) / float(rooms - 1), 0.0f, 1.0f);
}

bool UIWeeklyEvent::CanClaim(int index) const {
  // The first reward needs half the dungeon, any other the whole. The badge rules hold the same
  // shares in kMilestones, so change both together.
  const float threshold = index == 0 ? 0.5f : 1;
  return Record().GetDifficulty(_difficultyType).GetCanClaimed(index).value == 0 && Progress() >= threshold;
}

void UIWeeklyEvent::RefreshAchievements() {
  AchievementProgression->SetValue(Progress());
  const auto* achievement =
      ConfigUtils::GetDatabase<WeeklyEventScriptableObject>()->GetAchievementReward(_eventId, _difficultyType);
  for (int i = 0; i < std::ssize(AchievementRewards); ++i) {
    const bool isClaimed = Record().GetDifficulty(_difficultyType).GetCanClaimed(i).value > 0;
    // The index is passed along so that the tap comes back with it. The reward table needs an
    // entry for each slot in the view.
    AchievementRewards[i]->SetData(i, achievement->rewards.at(i).GetBaseItem(), CanClaim(i), isClaimed,
                                   [this](int index) { HandleOnClaimAchievement(index); });
  }
}

void UIWeeklyEvent::RefreshPlays() {
  const int used = Record().CountPlay;
  // A card that has run out leaves more plays used than there are.
  const int limit = FindPlayLimit();
  // With a limit back at 3 and 4 plays used, this gives 0 instead of -1, and the bar and label
  // follow.
  const int left = std::max(0, limit - used);
  progressionLimit->SetValue(std::clamp(float(left) / float(limit), 0.0f, 1.0f));
  textLimit->SetText(LocalizeUtils::GetLocalizeCommon("limit", {left, limit}));
  for (const Ref<Label>& price : textSpent) ShowPrice(price, PlayCost());
  buttonPlay->SetActiveButton(left > 0, true);
  buttonSweep->SetActiveButton(left > 0, true);
  const auto ads = gameData->GetAdsRuntime(AdsType::WeeklyEvent);
  // An ad is offered when the ordinary plays are used up and the record still permits one. Its
  // button then takes the place of the play button, so the two are not shown together.
  const bool playsForAd = ads && ads->CanShowAds() && left <= 0 && Record().CanShowAds();
  ShowPart(buttonPlayAds, playsForAd);
  ShowPart(buttonPlay, !playsForAd);
  RefreshWhenCardEnds().Forget();
}

// Waits for the month card to run out and then redraws the plays. RefreshPlays calls this again,
// and that round ends at once when the card is no longer valid.
Task<> UIWeeklyEvent::RefreshWhenCardEnds() {
  const CancelToken token = cardEnd.Renew() | DestroyToken();
  if (!HasMonthCard()) co_return;
  const DateTime began = Events().dungeonSweepCard.lastTimeEnabled;
  const int64_t left = DungeonSweepCard::kDuration - (TimeOfMonthCard() - began).WholeSeconds();
  // The extra second puts the redraw past the end of the card, not on it.
  co_await UntilDate(TimeManager::Instance().NowInSeconds() + left + 1, token);
  RefreshPlays();
}

// Items passed in come first, followed by those of the pool. Outside hero dungeons the pool's
// equipment is left out, since the caller passes the chosen piece itself.
void UIWeeklyEvent::UpdateItemPossibleReward(ItemList extraItems) {
  const bool isHeroDungeon = _weeklyEventConfig->dungeonType == DungeonType::Hero;
  for (const ItemPtr& item : DungeonPool(_weeklyEventConfig->worldId, _difficultyType)) {
    if (isHeroDungeon || item->ItemType != ItemType::Equipment) extraItems.push_back(item);
  }
  const bool isTaken = Record().IsDropedSpecialItem(_difficultyType);
  std::vector<bool> taken;
  // Built in the order of the list, one flag for each item, and before the list is moved away on
  // the next line.
  for (const ItemPtr& item : extraItems) taken.push_back(isTaken && ComesOnlyOnce(item));
  ShowPossibleRewards(*itemPossibleReward, std::move(extraItems));
  itemPossibleReward->SetClaimed(taken);
}

void UIWeeklyEvent::SetIconBonus(const ::BaseItem& item) {
  Utils::ShowSprite(iconBonus, Utils::GetIcon(item)).Forget();
}

void UIWeeklyEvent::HandleOnClaimAchievement(int index) {
  // The button stays until its reward has loaded anew.
  if (!CanClaim(index)) return;
  const auto* achievement =
      ConfigUtils::GetDatabase<WeeklyEventScriptableObject>()->GetAchievementReward(_eventId, _difficultyType);
  // A clone is given, so the item in the reward table stays separate from what the player
  // receives.
  Utils::AddRewards(achievement->rewards.at(index).GetBaseItem()->Clone(),
                    ZQAnalyticsServiceSource::weekly_event_achievement);
  // Raising the counter from 0 is what marks the reward as claimed, so CanClaim refuses a second
  // tap from here on.
  ++Record().GetDifficulty(_difficultyType).GetCanClaimed(index).value;
  PlayerData::Manager().EventRoammingData.Save();
  Refresh();
}

void UIWeeklyEvent::OnClickButtonPlay() {
  // The order matters: nothing is charged when MayPlay refuses, and the run starts after a
  // successful payment.
  if (MayPlay() && PayForPlay()) OnPlay();
}

void UIWeeklyEvent::HandleOnClickButtonPlayAds() {
  // The play limit is not asked here, since this button appears once the limit is used up. The ad
  // allowance is checked again at the tap.
  if (!PopupUtility::IsUnlockHero(_heroId) || !Record().CanShowAds()) return;
  // The period is noted before the ad starts, so that ShowAdsComplete can tell whether it ended
  // meanwhile. The view is tested too, as it may be gone by then.
  gameData->ShowAds(AdsType::WeeklyEvent, [self = Ref(this), day = PeriodBegun()] {
    if (self) self->ShowAdsComplete(day);
  });
}

void UIWeeklyEvent::ShowAdsComplete(const PeriodBegun& day) {
  if (!PopupUtility::IsUnlockHero(_heroId)) return;
  // If the period ended during the ad, the ad is not charged to the new one, yet the player still
  // gets the run. CountPlay is untouched either way.
  if (!day.IsOver()) ++Record().NumberShowAds;
  OnPlay();
  PlayerData::Manager().EventRoammingData.Save();
}

// Clears the flag that the new-event badge reads. Both a started run and a sweep count as having
// seen the event.
void UIWeeklyEvent::MarkSeen() const {
  PlayerData::Manager().EventRoammingData.Update(
      [id = _eventId](EventRoammingData& record) { record.GetWeeklyEvent(id).IsNew = false; });
}

void UIWeeklyEvent::OnPlay() {
  MarkSeen();
  heroController->SetData(PlayerData::Manager().HeroRoammingData->HeroSelected);
  // Must precede the analytics call, which is given battleData, and the departure for battle.
  battleData->SetDungeonData(_difficultyType, _weeklyEventConfig->dungeonType, _eventId, _weeklyEventConfig->worldId);
  Utils::AnalyticsStartGame(*gameData, *battleData);
  PopupUtility::LeaveForBattle().Forget();
}
