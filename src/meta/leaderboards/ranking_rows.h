#pragma once

#include <array>
#include <optional>
#include <vector>

#include "config/enums/rank_tier.h"
#include "platform/data/fields.h"
#include "platform/draw/sprite.h"
#include "platform/math/color.h"
#include "platform/scene/component.h"
#include "server/boards/leaderboard_models.h"

class Image;
class Label;
class UserModelsServices;

/// What sets a place on a ladder apart.
struct PlayerAvatarSetings {
  Sprite border;
  Color StarColor;
  FIELDS(PlayerAvatarSetings, border, StarColor)
};

struct AvatarData {
  std::string AvatarId;
  std::string BorderId;
  std::string OtherIconId;
};

/// A player's portrait, in the frame of their place.
class PlayerAvatar : public Component {
 public:
  /// The id is a hero's. One that no table knows leaves the portrait as it is, and is logged.
  void SetAvatar(int rank, const std::string& avatarId, const std::string& borderId = {},
                 const std::string& otherIconId = {});
  /// Reads the id out of "?|hero|border".
  void SetAvatar(int rank, std::string_view metaData);
  void SetDefaultAvatar();
  static AvatarData ExtractAvatarData(std::string_view metaData);

 private:
  void SetPicture(int heroId);
  void SetFrame(int rank);

  Ref<Image> avatarImage;
  Ref<Image> borderImage;
  Ref<Image> otherIcon;  // a star for the first three; a small portrait has none
  bool enableConfig = true;
  PlayerAvatarSetings top1Settings;
  PlayerAvatarSetings top2Settings;
  PlayerAvatarSetings top3Settings;
  PlayerAvatarSetings defaultSettings;
  FIELDS(PlayerAvatar, avatarImage, borderImage, otherIcon, enableConfig, top1Settings, top2Settings, top3Settings,
         defaultSettings)
};

/// One place of the ranking on a start screen.
class UIBaseLeaderboardItemMenu : public Component {
 public:
  /// `userModels` may be null. A place beyond `maxRank`, or -1, reads as "100+".
  void SetData(int rank, const LeaderboardScoreModel& entry, const UserModels* userModels, int maxRank);

  void Inject(Scope& scope) override;

 private:
  Ref<Label> nameText;
  Ref<PlayerAvatar> playerAvatar;
  Ref<Label> rankText;
  FIELDS(UIBaseLeaderboardItemMenu, nameText, playerAvatar, rankText)

  Ref<UserModelsServices> player;
};

/// The first three of a ladder and the player's own place, on a start screen.
class UIBaseMenuRanking : public Component {
 public:
  static constexpr int kUnranked = 1000;

  /// `myRank` is none for a player who is not on the ladder.
  template <class TScore>
  void Refresh(const LeaderboardModels<TScore>& data, const std::optional<TScore>& myRank, RankTier rankTier,
               const std::vector<UserModels>& users) {
    std::vector<LeaderboardScoreModel> leaders;
    for (const auto& member : data.Members) leaders.push_back(member.ScoreModel);
    Fill(leaders, myRank ? &*myRank : nullptr, rankTier, users);
  }

  void Inject(Scope& scope) override;

 private:
  void Fill(const std::vector<LeaderboardScoreModel>& leaders, const LeaderboardScoreModel* myRank, RankTier rankTier,
            const std::vector<UserModels>& users);

  std::vector<Ref<UIBaseLeaderboardItemMenu>> towerLeaderboardItemMenus;  // the player's own is the last
  FIELDS(UIBaseMenuRanking, towerLeaderboardItemMenus)

  Ref<UserModelsServices> player;
};
