/*
 * Draws a short ranking with names, portraits and places, the player's own row last. Fill matches
 * leaders to profiles by UID and hands both to the rows, whose SetData picks the name and passes
 * the hero id to the portrait. PlayerAvatar turns that id into a picture and the rank into a
 * frame. The rows and the list take the player service from Inject, which has to run before they
 * are filled.
 */
#include "meta/leaderboards/ranking_rows.h"

#include <algorithm>

#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "foundation/logging/debug.h"
#include "meta/leaderboards/profile_hero.h"
#include "platform/core/scope.h"
#include "platform/text/number_text.h"
#include "platform/text/strings.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "server/sync/user_models_services.h"
#include "ui/framework/icons/item_icons.h"

REGISTER_COMPONENT(PlayerAvatar)
REGISTER_COMPONENT(UIBaseLeaderboardItemMenu)
REGISTER_COMPONENT(UIBaseMenuRanking)

// The portrait

void PlayerAvatar::SetAvatar(int rank, const std::string& avatarId, const std::string&, const std::string&) {
  // Text that is no number keeps the old picture, while a number no table knows still gets the
  // default hero through KnownHero.
  if (const auto hero = TryParse<int>(avatarId)) {
    SetPicture(*hero);
  } else {
    Debug::LogError("Failed to parse avatarId: " + avatarId);
  }
  if (enableConfig) SetFrame(rank);
}

void PlayerAvatar::SetAvatar(int rank, std::string_view metaData) {
  const std::string id = ExtractAvatarData(metaData).AvatarId;
  SetAvatar(rank, id.empty() ? "0" : id, {}, {});
}

void PlayerAvatar::SetDefaultAvatar() {
  SetPicture(0);
  SetFrame(0);
}

AvatarData PlayerAvatar::ExtractAvatarData(std::string_view metaData) {
  const std::vector<std::string> parts = Strings::Split(metaData, "|");
  // "a|12|3" gives hero "12" and border "3"; the first part is skipped, and anything with fewer
  // parts falls through to the zeros.
  if (parts.size() >= 3) return {.AvatarId = parts[1], .BorderId = parts[2]};
  Debug::LogWarning(fmt::format("Failed to extract avatar data: {}", metaData));
  return {.AvatarId = "0", .BorderId = "0"};
}

void PlayerAvatar::SetPicture(int heroId) { avatarImage->sprite = Utils::GetHeroIcon(KnownHero(heroId)); }

void PlayerAvatar::SetFrame(int rank) {
  const PlayerAvatarSetings* places[] = {&top1Settings, &top2Settings, &top3Settings};
  // Ranks count from 1, so rank 2 reads places[1], which is top2Settings, while 0, -1 and 4 get
  // the default frame.
  const bool isAmongFirst = rank >= 1 && rank <= std::ssize(places);
  const PlayerAvatarSetings& place = isAmongFirst ? *places[rank - 1] : defaultSettings;
  borderImage->sprite = place.border;
  if (!otherIcon) return;
  otherIcon->Owner().SetActive(isAmongFirst);
  if (isAmongFirst) otherIcon->color = place.StarColor;
}

// The rows

void UIBaseLeaderboardItemMenu::Inject(Scope& scope) { player = scope.Resolve<UserModelsServices>(); }

void UIBaseLeaderboardItemMenu::SetData(int rank, const LeaderboardScoreModel& entry, const UserModels* userModels,
                                        int maxRank) {
  // The player's own loaded profile wins over the one passed in, which may be missing.
  if (const auto& own = player->UserModels; own && own->UID == entry.UID) userModels = own.get();
  // The player's own profile may still be on its way.
  const bool isOwn = entry.UID == player->UID();
  nameText->SetText(userModels ? userModels->Username
                    : isOwn    ? PlayerData::Manager().AccountRoamingData->UserName()
                               : "");
  if (userModels) {
    playerAvatar->SetAvatar(rank, std::to_string(userModels->Hero.HeroId));
  } else {
    playerAvatar->SetDefaultAvatar();
  }
  // With a maxRank of 100, rank 100 reads "100", while 101 and -1 read "100+".
  if (rankText) rankText->SetText(rank > maxRank || rank == -1 ? fmt::format("{}+", maxRank) : std::to_string(rank));
}

void UIBaseMenuRanking::Inject(Scope& scope) { player = scope.Resolve<UserModelsServices>(); }

void UIBaseMenuRanking::Fill(const std::vector<LeaderboardScoreModel>& leaders, const LeaderboardScoreModel* myRank,
                             RankTier rankTier, const std::vector<UserModels>& users) {
  // The tower and the boss raid have the same places.
  const int max = RankTierExtensions::GetMaxLeaderboardCount(rankTier, GameMode::Tower);
  // The last row is kept for the player, so four rows show up to three leaders.
  const int shown = static_cast<int>(towerLeaderboardItemMenus.size()) - 1;
  for (int place = 0; place < shown; ++place) {
    UIBaseLeaderboardItemMenu& row = *towerLeaderboardItemMenus[place];
    row.Owner().SetActive(place < std::ssize(leaders));
    if (place >= std::ssize(leaders)) continue;
    const auto user = std::ranges::find(users, leaders[place].UID, &UserModels::UID);
    row.SetData(place + 1, leaders[place], user == users.end() ? nullptr : &*user, max);
  }
  // Without myRank, the own UID lets SetData recognise the player, and kUnranked (1000) reads as
  // "100+" when max is 100.
  LeaderboardScoreModel own;
  own.UID = player->UID();
  own.UserId = player->UserId();
  own.Rank = kUnranked;
  if (myRank) own = *myRank;
  towerLeaderboardItemMenus.back()->SetData(own.Rank, own, player->UserModels.get(), max);
}
