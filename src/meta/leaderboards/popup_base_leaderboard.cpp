/*
 * Paints a ladder from one LeaderboardData: the podium, the scrolling list and the player's own
 * row. The popup reads its argument, fills the podium and hands a copy of the data to the list's
 * controller, which paints a row whenever the list asks for a cell. Profiles are looked up by UID
 * among those that came with the board, except that the player's own comes from the user service.
 * A tap on a row or a podium place goes on to ShowCharacter, with the known profile as fallback
 * for the server's answer.
 */
#include "meta/leaderboards/popup_base_leaderboard.h"

#include <algorithm>

#include "foundation/helpers/number_extensions.h"
#include "meta/leaderboards/popup_leaderboard_character_info.h"
#include "meta/leaderboards/profile_hero.h"
#include "meta/leaderboards/ranking_rows.h"
#include "platform/core/scope.h"
#include "platform/device/desktop.h"
#include "platform/ui/button.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "server/sync/user_models_services.h"
#include "ui/framework/figures/hero_figure.h"
#include "ui/framework/popup_utility.h"

REGISTER_COMPONENT(UIBaseLeaderboardItem)
REGISTER_COMPONENT(UIBaseTopLeaderboardItem)
REGISTER_COMPONENT(UIBaseLeaderboardScrollerController)
REGISTER_COMPONENT(PopupBaseLeaderboard)

namespace {

using Profile = std::shared_ptr<const UserModels>;

// The rank given to the player's own row when the board does not list them. Above the ladder's
// limit it makes Repaint write the limit plus one and a "+".
constexpr int kNotListed = 10000;

/// The player's own profile in its latest form, or the one among those known. Null when there is none.
Profile ProfileOf(const UserModelsServices& player, const std::vector<UserModels>& known, int uid) {
  if (player.UserModels && player.UID() == uid) return player.UserModels;
  const auto user = std::ranges::find(known, uid, &UserModels::UID);
  // A copy, so that a row can keep the profile after the board's vector is replaced.
  return user == known.end() ? nullptr : std::make_shared<const UserModels>(*user);
}

}  // namespace

// Below the lowest score the place is extrapolated, as if the players further down were spaced by
// DistanceBy2PlayerLast. With 50 entries, a lowest score of 1000, an own score of 900 and a
// distance of 20, that is 50 + 100 / 20 + 1 = 56. A score that reaches the board but whose UID is
// not on it gives 0.
int LeaderboardData::GetCurrentRank() const {
  if (Data.empty()) return 0;
  const int64_t lowest = std::ranges::min_element(Data, {}, &LeaderboardScoreModel::Score)->Score;
  if (myRank.Score < lowest) {
    return static_cast<int>(std::ssize(Data) + (lowest - myRank.Score) / DistanceBy2PlayerLast()) + 1;
  }
  const auto own = std::ranges::find(Data, myRank.UID, &LeaderboardScoreModel::UID);
  return own == Data.end() ? 0 : static_cast<int>(own - Data.begin()) + 1;
}

// A row

void UIBaseLeaderboardItem::Inject(Scope& scope) {
  player = scope.Resolve<UserModelsServices>();
  userService = scope.Resolve<IUserServices>();
}

void UIBaseLeaderboardItem::OnStart() {
  // Subscribed once, not at each repaint. The handlers read the row's members at the time of the
  // tap, so a recycled row opens the player it shows by then.
  button->onClick.Subscribe(this, [this] { ShowPlayer().Forget(); });
  buttonLiveOps->onClick.Subscribe(this, &UIBaseLeaderboardItem::CopyUserId);
}

// The list reuses rows, so a repaint has to overwrite what the last player left behind, including
// the name and portrait when there is no profile.
void UIBaseLeaderboardItem::Repaint(Profile profile, LeaderboardUserItemInfo entry, int rank, int maxMember,
                                    RankTier rankTier) {
  models = std::move(profile);
  _entry = std::move(entry);
  buttonLiveOps->Owner().SetActive(models && player->IsAdmin());
  // With a limit of 100, rank 100 reads "100" and anything beyond reads "101+".
  rankText->SetText(rank > maxMember ? fmt::format("{}+", maxMember + 1) : std::to_string(rank));
  scoreText->SetText(NumberExtensions::FormatNumber(_entry._entry.Score, 1));
  nameText->SetText(models ? models->Username : "");
  if (models) {
    playerAvatar->SetAvatar(rank, std::to_string(models->Hero.HeroId));
  } else {
    playerAvatar->SetDefaultAvatar();
  }
  // The icons run from Challenger down to Silver, and then on from Challenger up.
  constexpr int kSilver = 3;
  const int tier = static_cast<int>(rankTier);
  // A tier of value 1, up to Challenger, takes icon 3 - 1 = 2, while a tier past Challenger takes
  // the icon at its own value. `at` throws if the icon list is too short.
  rankIcon->sprite = rankIcons.at(rankTier <= RankTier::Challenger ? kSilver - tier : tier);
}

// The player's own profile and those of bots are shown without asking the server: an empty
// response that is already complete takes the place of the request. For the own profile `models`
// is passed, because Refresh fills the own row without a `_fallback`.
Task<> UIBaseLeaderboardItem::ShowPlayer() {
  const bool isOwn = models && models->UID == player->UID();
  const bool isUpToDate = isOwn || (models && models->IsBot);
  return ShowCharacter(isOwn ? models : _entry._fallback,
                       isUpToDate ? Completed(ResponsePtr()) : userService->GetUserById(_entry._entry.UID, false));
}

// Needs a profile. Repaint guarantees it by hiding this button while `models` is null.
void UIBaseLeaderboardItem::CopyUserId() {
  PopupUtility::ShowToastMessage("Copy UserID: " + models->UserId).Forget();
  Desktop::Current().SetClipboard(models->UserId);
}

// The podium

void UIBaseTopLeaderboardItem::Inject(Scope& scope) { userService = scope.Resolve<IUserServices>(); }

void UIBaseTopLeaderboardItem::OnStart() {
  button->onClick.Subscribe(this,
                            [this] { ShowCharacter(known, userService->GetUserById(_entry.UID, false)).Forget(); });
}

// The texts are set before the hero is awaited, so they do not wait for it to load. `userModels`
// belongs to this coroutine and stays alive during the wait, even if a later call replaces
// `known`.
Task<> UIBaseTopLeaderboardItem::SetDataAsync(LeaderboardScoreModel user, Profile userModels) {
  _entry = std::move(user);
  known = userModels;
  if (_entry.Score >= 0) floor->SetText(NumberExtensions::FormatNumber(_entry.Score, 1));
  rank->SetText(std::to_string(_entry.Rank));
  nickName->SetText(userModels ? userModels->Username : "");
  if (userModels) co_await ShowHeroOf(skeletonHero, *userModels);
}

// The list

void UIBaseLeaderboardScrollerController::Inject(Scope& scope) { player = scope.Resolve<UserModelsServices>(); }

// The data has to be in place before the reload, which makes the list ask this delegate for its
// count and cells. The delegate is set on the first call and kept.
void UIBaseLeaderboardScrollerController::Initialize(const LeaderboardData& board) {
  data = board;
  if (!scroller->Delegate()) scroller->SetDelegate(this);
  scroller->ReloadData(0);
}

Task<Ref<ListCell>> UIBaseLeaderboardScrollerController::GetCellView(Ref<RecyclingList> list, int dataIndex) {
  // With three templates in `topItem`, indexes 0 to 2 use them and index 3 onwards uses
  // `commonItem`.
  const AssetRef& kind = dataIndex < std::ssize(topItem) ? topItem[dataIndex] : commonItem;
  const auto row = list->GetCellView<UIBaseLeaderboardItem>(kind.key);
  const LeaderboardScoreModel& entry = data.Data.at(dataIndex);
  const Profile profile = ProfileOf(*player, data.UserModelsCache, entry.UID);
  // The index plus one equals the entry's Rank, as LeaderboardData::Of numbers the members in
  // board order.
  row->Repaint(profile, {entry, profile}, dataIndex + 1,
               RankTierExtensions::GetMaxLeaderboardCount(data.RankTier, data.GameMode), data.RankTier);
  co_return row;
}

// The popup

void PopupBaseLeaderboard::Inject(Scope& scope) {
  BasePopup::Inject(scope);
  player = scope.Resolve<UserModelsServices>();
}

Task<> PopupBaseLeaderboard::Initialize(Args args) {
  args.Read(data);
  Refresh();
  return BasePopup::Initialize(args);
}

void PopupBaseLeaderboard::Refresh() {
  for (int place = 0; place < std::ssize(topPlayer); ++place) {
    // With two entries and three podium places, the third place is hidden.
    const bool isTaken = place < std::ssize(data.Data);
    topPlayer[place]->Owner().SetActive(isTaken);
    if (!isTaken) continue;
    const LeaderboardScoreModel& entry = data.Data[place];
    topPlayer[place]->SetDataAsync(entry, ProfileOf(*player, data.UserModelsCache, entry.UID)).Forget();
  }
  scrollerController->Initialize(data);

  // Operators, and players whose profile is not loaded, get no row of their own.
  const bool isPlayer = !player->IsAdmin() && player->UserModels;
  you->Owner().SetActive(isPlayer);
  if (!isPlayer) return;
  const auto own = std::ranges::find(data.Data, player->UID(), &LeaderboardScoreModel::UID);
  const bool isListed = own != data.Data.end();
  // A listed player is shown with the board's entry and rank. Otherwise the score comes from
  // `myRank` but the rank from kNotListed, not from the Rank inside `myRank`.
  you->Repaint(player->UserModels, {isListed ? *own : data.myRank}, isListed ? own->Rank : kNotListed,
               RankTierExtensions::GetMaxLeaderboardCount(data.RankTier, data.GameMode), data.RankTier);
  _leaderboardUID->SetText("");
}
