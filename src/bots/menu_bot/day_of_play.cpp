#include <algorithm>
#include <cmath>
#include <sstream>

#include "bots/autoplay/auto_player.h"
#include "bots/commands/menu_command.h"
#include "bots/menu_bot/menu_visitor.h"
#include "combat/attributes/agent_attributes.h"
#include "combat/heroes/hero_controller.h"
#include "config/core/config_constants.h"
#include "domain/messages/battle_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/campaign_record.h"
#include "domain/records/feature_unlock_record.h"
#include "platform/core/bus.h"
#include "platform/core/clock.h"
#include "platform/playtest/playtest.h"
#include "platform/playtest/showing.h"
#include "platform/scene/scenes.h"
#include "platform/scene/transform.h"
#include "platform/storage/files.h"
#include "platform/text/strings.h"

namespace {

constexpr double kMinutesOfRun = 8;  // in the campaign, on average

/// The hero's attack and health together, as the menu's hero has them.
double Power() {
  const Ref<AgentAttributes> hero = Scenes::FindComponent<HeroController>()->GetHeroAttributes();
  return std::sqrt(static_cast<double>(hero->GetAttack()) * hero->GetMaxHealth());
}

int64_t Today() { return Clock::UtcTicks() / (Clock::kTicksPerSecond * ConfigConstants::TimeOfDaySeconds); }

/// When and how often the newest world was lost, and which power it takes to try again. The next day still knows it.
class LastDefeat {
 public:
  /// After a defeat he plays an easier world, which pays for what he lacks, for the rest of the day or of so many
  /// minutes, and until he has grown. The more often he has lost, the sooner he tries all the same.
  static bool IsOvercome(double power, double minuteOfDay) {
    constexpr int64_t kMostDays = 12, kLeastDays = 2;
    constexpr double kMinutes = 40;
    const LastDefeat last = Read();
    const int64_t wait = std::max(kMostDays - 2 * last.defeats, kLeastDays);
    const bool isLater = Today() > last.day || minuteOfDay >= last.minute + kMinutes;
    return (isLater && power >= last.enough) || Today() >= last.day + wait;
  }

  /// Who falls early lacks more than who falls to the boss.
  static void Set(double power, int rooms, double minuteOfDay) {
    constexpr double kRoomsOfWorld = 21;
    const double growth = 1.04 + 0.13 * std::max(0.0, 1 - rooms / kRoomsOfWorld);
    Files::WriteAtomically(File(),
                           fmt::format("{} {} {} {}", power * growth, Today(), minuteOfDay, Read().defeats + 1));
  }
  static void Forget() { std::filesystem::remove(File()); }

 private:
  static std::filesystem::path File() { return Files::InDataFolder("bot-last-defeat"); }
  static LastDefeat Read() {
    LastDefeat last;
    std::istringstream(Files::Read(File()).value_or("")) >> last.enough >> last.day >> last.minute >> last.defeats;
    return last;
  }

  double enough = 0, minute = 0;
  int64_t day = 0, defeats = 0;
};

/// One evening: what waits in the menus, the modes, and the campaign for as long as there is time.
class DayOfPlay {
 public:
  DayOfPlay(Playtest& playtest, double minutes) : playtest(playtest), menus(playtest), minutes(minutes) {}

  /// Fights until the battle has been gone for a moment.
  void PlayOut(const std::string& mode) {
    constexpr double kLongestInRoom = 1800;  // a strong hero holds out for 17 minutes in the survival event
    constexpr double kQuiet = 2;
    double entered = Clock::RealTime();
    rooms = 0;
    Subscriptions counting;
    counting += Bus::Subscribe<OnRoomStarted>([&] {
      ++rooms;
      entered = Clock::RealTime();
    });
    AutoPlayer player(playtest);
    for (double seen = entered; Clock::RealTime() < seen + kQuiet;) {
      player.Play();
      if (MenuVisitor::IsInRun()) seen = Clock::RealTime();
      if (seen < entered + kLongestInRoom) continue;
      playtest.Screenshot(Files::InDataFolder("endless-room.png"));
      throw PlaytestFailure(fmt::format("a room of {} does not end: {}", mode, player.Situation()));
    }
  }

  void Play() {
    ClaimGifts();
    LookAround();
    // Two thirds of the time stay for the campaign. The first two modes are played every day; the others take turns,
    // and the day's own comes between those two.
    std::vector<ModeChore> modes = menus.Habits().modes;
    std::rotate(modes.begin() + 2, modes.begin() + 2 + Today() % (std::ssize(modes) - 2), modes.end());
    std::swap(modes[1], modes[2]);
    for (const ModeChore& mode : modes) {
      for (int play = 0; play < mode.plays && spent + mode.minutes <= minutes / 3 + 1; ++play) {
        if (!menus.DoChore(mode.start) || !MenuVisitor::IsInRun()) break;
        FinishRun(mode.name);
      }
    }
    while (spent + kMinutesOfRun / 2 <= minutes && StartCampaign()) FinishRun("Campaign");
    LookAround();
  }

 private:
  void ClaimGifts() {
    const double start = Clock::RealTime();
    const auto windows = menus.ClaimGifts();
    fmt::print("Claims: {:.0f} s\n", Clock::RealTime() - start);
    for (const auto& [window, seconds] : windows) fmt::print("  {:.0f} s in {}\n", seconds, window);
  }

  void LookAround() {
    menus.FollowDots();
    menus.Spend();
    menus.FollowDots();
    menus.Glance();
  }

  bool StartCampaign() {
    CampaignRoammingData& campaign = *PlayerData::Manager().CampaignRoammingData;
    menus.GoHome();
    power = Power();
    const bool isReady = campaign.WorldUnlock == 0 || LastDefeat::IsOvercome(power, spent);
    const int goal = campaign.WorldUnlock - (isReady ? 0 : 1);
    for (int taps = 0; taps < 12 && campaign.WorldSelected != goal; ++taps) {
      if (!menus.Go({campaign.WorldSelected < goal ? "NextWorld" : "PreviousWorld"})) break;
    }
    menus.Go({"BattleButton"});
    return playtest.RunUntil(MenuVisitor::IsInRun, 5);
  }

  void FinishRun(const std::string& mode) {
    const auto& campaign = PlayerData::Manager().CampaignRoammingData;
    const bool isCampaign = mode == "Campaign";
    const int world = campaign->WorldSelected, unlocked = campaign->WorldUnlock;
    const double start = Clock::RealTime();
    PlayOut(mode);
    const double seconds = Clock::RealTime() - start;
    spent += seconds / 60;
    const bool hasWon = campaign->WorldUnlock > unlocked;
    if (isCampaign && world == unlocked) hasWon ? LastDefeat::Forget() : LastDefeat::Set(power, rooms, spent);
    fmt::print("Run: {}{} in {:.0f} s{}{}\n", mode, isCampaign ? fmt::format(" {}", world + 1) : "", seconds,
               hasWon ? ", won" : "", isCampaign ? fmt::format(", {} rooms", rooms) : "");
    menus.FollowDots();
    menus.Spend();
  }

  Playtest& playtest;
  MenuVisitor menus;
  const double minutes;
  double spent = 0;
  double power = 0;  // at the start of the last campaign run
  int rooms = 0;     // entered in the last run
};

constexpr int kMostAnnouncements = 40;  // each of which may cover the menu again

void GoHome(Playtest& playtest) {
  if (MenuVisitor::IsInRun()) DayOfPlay(playtest, 0).PlayOut("some mode");
  MenuVisitor(playtest).GoHome();
}

/// What is only hidden or locked is there all the same; a misspelt name is not.
void RequireInMenu(const std::string& name) {
  const std::string object = name.substr(0, name.find_first_of("/#"));
  const bool exists = std::ranges::any_of(
      Scenes::Roots(), [&](const auto& root) { return bool(root->GetTransform().FindDescendant(object)); });
  if (!exists) throw PlaytestFailure(fmt::format("the menu has no \"{}\"", name));
}

}  // namespace

PLAYTEST_COMMAND(GoHome, "go-home", "ends the run, if one is on, and closes whatever covers the menu") {
  constexpr double kBetweenAnnouncements = 2;
  const MenuVisitor visitor(playtest);
  for (int time = 0; time < kMostAnnouncements; ++time) {
    GoHome(playtest);
    if (!playtest.RunUntil([&] { return !visitor.IsAtMenu(); }, kBetweenAnnouncements)) return;
  }
}

PLAYTEST_COMMAND(Visit, "visit NAME...", "goes home, and from there taps its way to a page, as far as there is one") {
  const std::string entry = words.Word();
  std::vector<std::string> way;
  while (!words.AtEnd()) way.push_back(words.Word());
  for (int time = 0; time < kMostAnnouncements; ++time) {
    GoHome(playtest);
    MenuVisitor visitor(playtest);
    if (!visitor.Go({entry})) continue;
    const auto missed = std::ranges::find_if_not(way, [&](const auto& name) { return visitor.Go({name}); });
    if (missed != way.end()) RequireInMenu(*missed);
    return;
  }
  RequireInMenu(entry);
}

MENU_COMMAND(TidyUp, "tidy-up", "a bot claims and spends what it can; fails if a red dot stays lit") {
  DayOfPlay(playtest, 0).Play();
  playtest.Step(2);
  if (const auto dots = MenuVisitor(playtest).LitDots(); !dots.empty()) {
    throw PlaytestFailure("these red dots stay lit: " + Strings::Join(dots, ", "));
  }
}

MENU_COMMAND(PlayDay, "play-day MINUTES", "a bot spends what it has, and plays for so long") {
  DayOfPlay(playtest, words.Number()).Play();
}

MENU_COMMAND(Status, "status", "prints the hero's strength, and which features are open and which red dots lit") {
  playtest.Step(2);
  const Ref<AgentAttributes> hero = Scenes::FindComponent<HeroController>()->GetHeroAttributes();
  fmt::print("Attack: {:.0f}\nHealth: {:.0f}\n", hero->GetAttack(), hero->GetMaxHealth());
  for (const EFeature feature : PlayerData::Manager().FeatureUnlockRoamingData->Features) {
    fmt::print("Open: {}\n", EnumName(feature));
  }
  for (const std::string& dot : MenuVisitor(playtest).LitDots()) fmt::print("Dot: {}\n", dot);
}
