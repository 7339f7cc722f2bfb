/*
 * Declares the operators' leaderboard lists, one view for each of two modes on a common base. The
 * base owns the controls, the fetching and the list, while a derived view supplies the mode, the
 * tier names, the success message and the two requests. Rows are told the mode in Setup, so the
 * same row type serves both views.
 */
#pragma once

#include "config/enums/game_mode.h"
#include "config/enums/rank_tier.h"
#include "server/boards/leaderboard_services.h"
#include "server/live_ops/live_ops_service.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/widgets/page_list.h"

class Dropdown;
class TextInput;

/// A board in the operators' list, which opens its ranking.
class UIAdminLiveOpsLeaderboardItem : public ListCell {
 public:
  // Has to be called before the row is tapped, as Watch sends these values to the server.
  void Setup(int groupId, int seasonId, GameMode mode, RankTier rank);

  void Inject(Scope& scope) override;
  void OnStart() override;

 private:
  Task<> Watch();

  Ref<Label> m_Title;
  Ref<BaseButton> _watch;
  FIELDS(UIAdminLiveOpsLeaderboardItem, m_Title, _watch)

  int groupId = 0;
  int seasonId = 0;
  GameMode mode = GameMode::BossRaid;
  RankTier rank = RankTier::Silver;
  // Both services are held because the row is injected without knowing its mode; Watch picks one
  // by it.
  Ref<ILeaderboardServices<BossRaidLeaderboardScoreModel>> m_leaderboardBossRaid;
  Ref<ILeaderboardServices<ArenaLeaderboardScoreModel>> m_leaderboardArena;
};

/// Lists one mode's boards of a season and tier for operators.
class UIAdminLiveOpsBoardsView : public Component {
 public:
  // What it takes to ask for one board's ranking. The ranking itself is fetched when a row is
  // opened.
  struct Board {
    int GroupId;
    int SeasonId;
    ::RankTier RankTier;
  };

  // Optional: without a sink, messages are dropped.
  void SetDelegateLog(AdminLogOps sink) { log = std::move(sink); }

  void Inject(Scope& scope) override;
  void OnStart() override;

 protected:
  virtual GameMode Mode() const = 0;
  // The order matters, since the position of the chosen name is turned into a RankTier. A new name
  // must sit at the position equal to its enum value.
  virtual std::vector<std::string> Tiers() const = 0;
  virtual const char* SuccessMessage() const = 0;
  /// Empty when the server refuses.
  virtual Task<std::optional<std::vector<Board>>> GetBoards(int season, RankTier rank) = 0;
  /// Empty when there is no telling.
  virtual Task<std::optional<int>> GetSeason() = 0;

  Ref<BaseButton> fetchSeasons;
  Ref<Label> seasonId;
  // Protected because the derived views send their GetBoards requests through it.
  Ref<ILiveOpsService> _liveOps;

 private:
  Task<> FetchSeason();
  Task<> FetchBoards();
  void Log(const std::string& message, Color color) const;

  Ref<Dropdown> rankChoiceDropDown;
  Ref<TextInput> seasonChoice;
  Ref<BaseButton> fetchLeaderboards;
  Ref<PageList> scroller;
  FIELDS(UIAdminLiveOpsBoardsView, rankChoiceDropDown, seasonChoice, seasonId, fetchLeaderboards, fetchSeasons,
         scroller)

  std::vector<Board> _data;
  // Empty until SetDelegateLog is called.
  AdminLogOps log;
};

class UIAdminLiveOpsBossRaidView : public UIAdminLiveOpsBoardsView {
 protected:
  GameMode Mode() const override { return GameMode::BossRaid; }
  std::vector<std::string> Tiers() const override { return {"Silver", "Gold", "Diamond", "Challenge"}; }
  const char* SuccessMessage() const override { return "Lấy thông tin leaderboard boss raid thành công"; }
  Task<std::optional<std::vector<Board>>> GetBoards(int season, RankTier rank) override;
  Task<std::optional<int>> GetSeason() override;
};

class UIAdminLiveOpsArenaView : public UIAdminLiveOpsBoardsView {
 protected:
  GameMode Mode() const override { return GameMode::ArenaPvP; }
  std::vector<std::string> Tiers() const override {
    // The arena offers two tiers more than the boss raid: "Challenge1" is at position 4 and so is
    // sent as RankTier{4}.
    return {"Silver", "Gold", "Diamond", "Challenge", "Challenge1", "Challenge2"};
  }
  const char* SuccessMessage() const override { return "Lấy thông tin leaderboard arena thành công"; }
  Task<std::optional<std::vector<Board>>> GetBoards(int season, RankTier rank) override;
  Task<std::optional<int>> GetSeason() override;
};
