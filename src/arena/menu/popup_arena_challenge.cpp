/*
 * Offers the player opponents drawn from his leaderboard group and starts the fight he picks.
 * Initialize reads the leaderboard, then fills the ticket count, the player's own card and the
 * row. For the row, RefreshChallengeScroller removes the player from a copy of the entries, lets
 * FindMatchOpponent draw from it and hands the result to the scroller, which pairs each entry with
 * its cached profile as a card is painted. A card keeps its profile and slot index, and its
 * buttons pass them to the ArenaModeController.
 */
#include "arena/menu/popup_arena_challenge.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "arena/season/arena_mode_controller.h"
#include "config/core/config_utils.h"
#include "config/modes/arena_table.h"
#include "config/setup/game_setup.h"
#include "domain/messages/economy_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"
#include "foundation/helpers/number_extensions.h"
#include "foundation/logging/debug.h"
#include "foundation/math/random_utils.h"
#include "meta/leaderboards/profile_hero.h"
#include "platform/core/bus.h"
#include "platform/core/scope.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/figures/hero_figure.h"
#include "ui/framework/icons/item_icons.h"
#include "ui/framework/widgets/show.h"

REGISTER_COMPONENT(UIArenaChallengeItem)
REGISTER_COMPONENT(UIArenaChallengeScroller)
REGISTER_COMPONENT(PopupArenaChallenge)

namespace {

/// A value that cannot be right is not shown. Test builds report it.
void ShowNumber(const Ref<Label>& text, int64_t value, std::string_view complaint) {
  // A negative value leaves the label as it is, which on a card is blank, since Repaint clears the
  // labels first.
  if (value >= 0) return text->SetText(std::to_string(value));
  if (GameSetup::Instance()->IsTest) Debug::LogError(fmt::format("{}: {}", complaint, value));
}

}  // namespace

// A card

void UIArenaChallengeItem::Inject(Scope& scope) { arena = scope.Resolve<ArenaModeController>(); }

void UIArenaChallengeItem::OnStart() {
  // Either button may be absent, as on a card that offers no fight.
  if (challengeButton) challengeButton->AddListener(this, &UIArenaChallengeItem::OnClickChallengeButton);
  if (inforButton) inforButton->AddListener(this, &UIArenaChallengeItem::OnShowInforPlayerActionHandler);
}

void UIArenaChallengeItem::Repaint(std::shared_ptr<const UserModels> profile, int64_t score,
                                   const ArenaSlotConfig* slot, int slotIndex, const ItemPtr& cost) {
  userChosen = std::move(profile);
  _slotIndex = slotIndex;
  // Cards are reused, so the old texts go first; otherwise a blank card, or a number that is held
  // back, would still show the previous opponent's.
  for (const auto& text : {nameTxt, attackTxt, defendTxt, eloTxt, eloWinChangeTxt, eloDefeatChangeTxt}) {
    if (text) text->SetText("");
  }
  for (const auto& button : {challengeButton, inforButton}) {
    if (button) button->SetActiveButton(userChosen != nullptr);
  }
  ShowPart(avatarImg, userChosen != nullptr);
  ShowPart(figure, userChosen != nullptr);
  // The paints repeat when there are more slots than paints: with three paints, slot 4 gets paint
  // 1. The list must not be empty if the card has a ground.
  if (ground) ground->box->fill = grounds.at(slotIndex % grounds.size());
  if (!userChosen) return;

  if (!userChosen->Username.empty()) {
    nameTxt->SetText(userChosen->Username);
  } else if (GameSetup::Instance()->IsTest) {
    Debug::LogError("Invalid UserName: ");
  }
  if (avatarImg) avatarImg->sprite = Utils::GetHeroIcon(KnownHero(userChosen->Hero.HeroId));
  if (figure) ShowHeroOf(figure, *userChosen).Forget();
  ShowNumber(attackTxt, userChosen->Power.Attack, "Invalid point");
  ShowNumber(defendTxt, userChosen->Power.Health, "Invalid point");
  ShowNumber(eloTxt, score, "Invalid elo");
  if (cost && challengeCostTxt) challengeCostTxt->SetText(fmt::format("x{}", cost->Quantity));
  if (slot) SetSlotData(*slot);
}

void UIArenaChallengeItem::SetSlotData(const ArenaSlotConfig& slot) {
  eloWinChangeTxt->SetText(std::to_string(slot.offenseWinPoint));
  // The table's loss is negated for display, so a lose point of 10 reads -10.
  eloDefeatChangeTxt->SetText(std::to_string(-slot.offenseLosePoint));
}

void UIArenaChallengeItem::OnClickChallengeButton() {
  if (userChosen) arena->StartBattle(*userChosen, _slotIndex);
}

void UIArenaChallengeItem::OnShowInforPlayerActionHandler() {
  if (userChosen) arena->OpenCharacterInfo({.Models = *userChosen});
}

// The row

void UIArenaChallengeScroller::SetData(std::vector<LeaderboardScoreModel> opponents,
                                       const LeaderboardData& leaderboardData, ItemPtr cost) {
  // An empty draw leaves the previous row in place; the popup hides the scroller in that case and
  // does not call this.
  if (opponents.empty()) {
    return Debug::LogWarning("UIArenaChallengeScroller: SetData failed, slotData is empty or leaderboardData is null.");
  }
  _pickData = std::move(opponents);
  profiles = leaderboardData.UserModelsCache;
  _costChallenge = std::move(cost);
  Init();
}

void UIArenaChallengeScroller::SetDataItem(Ref<ListCell> item, int dataIndex) {
  const LeaderboardScoreModel& opponent = _pickData.at(dataIndex);
  // The board's entry holds only the id and score used here; name, hero and power come from the
  // profile with the same UID. If none is cached, the card gets a null profile and is painted
  // blank.
  const auto profile = std::ranges::find(profiles, opponent.UID, &UserModels::UID);
  const ArenaSlotConfig& slot = ConfigUtils::GetDatabase<ArenaPvPConfig>()->GetArenaSlotData(dataIndex);
  item.As<UIArenaChallengeItem>()->Repaint(
      profile == profiles.end() ? nullptr : std::make_shared<const UserModels>(*profile), opponent.Score, &slot,
      dataIndex, _costChallenge);
}

// The popup

PopupArenaChallenge::Entries PopupArenaChallenge::FindMatchOpponent(const Entries& candidates,
                                                                    const std::vector<ArenaSlotConfig>& slots) {
  const int count = static_cast<int>(candidates.size());
  Entries drawn;
  std::set<int> drawnUids;
  // Bands are shares of the candidate list, and each begins at the upper share of the last slot
  // that found somebody. With 10 candidates and upper shares of 0.25 and 0.5, the first band is
  // places 0 to 2 and the second 3 to 4. Had the first slot found nobody, the second would cover 0
  // to 4.
  float lower = 0;
  for (int number = 1; const ArenaSlotConfig& slot : slots) {
    const auto placeAt = [count](float share) {
      return static_cast<int>(std::ceil(share * static_cast<float>(count)));
    };
    const float upper = slot.GetProbability();
    const int start = placeAt(lower);
    // A band holds at least one place while its start lies inside the list, even if rounding makes
    // both ends equal. With 2 candidates and shares from 0.25 to 0.5, both ends round up to 1, and
    // the band becomes place 1 alone. The last cut to count keeps the loop from reading past the
    // end.
    const int end = std::min(std::max(std::clamp(placeAt(upper), 0, count), start + 1), count);
    // The pointers lead into candidates, which does not change during the draw. Filtering by UID
    // matters where a band overlaps places already drawn from, or where the board lists somebody
    // twice.
    std::vector<const LeaderboardScoreModel*> pool;
    for (int place = start; place < end; ++place) {
      if (!drawnUids.contains(candidates[place].UID)) pool.push_back(&candidates[place]);
    }
    if (const auto* pick = MathUtils::Random(pool)) {
      Debug::Log(fmt::format("Slot {}: Range [{} - {}) => Picked: {}", number, start, end, (*pick)->UID));
      drawn.push_back(**pick);
      drawnUids.insert((*pick)->UID);
      // Moved only after a pick, so that the share of a slot without one passes to the next slot.
      lower = upper;
    } else {
      Debug::LogWarning(fmt::format("Slot {} not found in range [{} - {})", number, start, end));
    }
    ++number;
  }
  return drawn;
}

void PopupArenaChallenge::Inject(Scope& scope) {
  BasePopup::Inject(scope);
  arena = scope.Resolve<ArenaModeController>();
  users = scope.Resolve<UserModelsServices>();
}

void PopupArenaChallenge::OnStart() {
  BasePopup::OnStart();
  btnRefresh->AddListener(this, &PopupArenaChallenge::RefreshChallengeScroller);
  // Keeps the ticket count right when the currency changes while the popup is open.
  Bus::Subscribe<ChangeCurrency>(this, [this] { RefreshTotalCurrency(); });
  btnAttackSelf->AddListener(this, [this] { arena->StartBattle(*users->UserModels, 0); });
}

Task<> PopupArenaChallenge::Initialize(Args args) {
  // Must come first, because both the player's card and the draw read the leaderboard.
  args.Read(_leaderboardData);
  ShowPart(btnAttackSelf, false);
  RefreshTotalCurrency();
  RefreshMyChallenge();
  RefreshChallengeScroller();
  return BasePopup::Initialize(args);
}

void PopupArenaChallenge::RefreshTotalCurrency() const {
  // The cost only says which currency to count; the label shows how many the player holds, not the
  // price.
  const ItemPtr ticket = arena->GetCostPlay();
  const int64_t held = PlayerData::Manager().CurrencyRoammingData->GetQuantityCurrency(*ticket);
  totalTicketTxt->SetText("x" + NumberExtensions::FormatNumber(held));
}

void PopupArenaChallenge::RefreshMyChallenge() const {
  users->UpdateHero();  // Masteries, for one, have raised the power since.
  const auto own = std::ranges::find(_leaderboardData.Data, users->UID(), &LeaderboardScoreModel::UID);
  const auto record = arena->UserServerData();
  // The board's score wins over the one in the player's record, and with neither the card shows 0.
  const int64_t score = own != _leaderboardData.Data.end() ? own->Score : record ? record->CurrentElo : 0;
  myChallengeItem->Repaint(users->UserModels, score);
}

void PopupArenaChallenge::RefreshChallengeScroller() {
  Entries candidates = _leaderboardData.Data;
  // Removed before the draw, so the player cannot meet himself and the bands are measured over the
  // others alone.
  std::erase_if(candidates, [&](const LeaderboardScoreModel& entry) { return entry.UID == users->UID(); });
  const Entries drawn = FindMatchOpponent(candidates, arena->ArenaConfig->arenaSlotConfig);
  // Exactly one of the row and the empty notice is shown, and a refresh can switch between them.
  ShowPart(scroller, !drawn.empty());
  ShowPart(empty, drawn.empty());
  if (!drawn.empty()) scroller->SetData(drawn, _leaderboardData, arena->GetCostPlay());
}
