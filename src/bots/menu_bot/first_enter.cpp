/*
 * Checks that a player who presses Enter without thinking comes to no harm. One command presses it
 * on the control that has the ring, and compares belongings and run with those before. The other
 * does so throughout the gallery, each time as a new player, and reports all failures together at
 * the end. Starting anew empties the data folder, so whatever was saved there is gone.
 */
#include <algorithm>
#include <map>

#include "bots/menu_bot/menu_visitor.h"
#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"
#include "domain/records/inventory_record.h"
#include "platform/core/global.h"
#include "platform/device/desktop.h"
#include "platform/playtest/gallery.h"
#include "platform/playtest/playtest.h"
#include "platform/playtest/playtest_command.h"
#include "platform/playtest/showing.h"
#include "platform/storage/files.h"
#include "platform/text/strings.h"
#include "platform/ui/key_focus.h"
#include "platform/ui/selectable.h"

namespace {

/// What the menu is for, and all that an outdated game has to offer.
constexpr std::string_view kExpected[] = {"BattleButton", "Update"};

/// Pictures of parts without the page that they belong to.
constexpr std::string_view kBareParts[] = {"ItemSlots", "offers/BestDeals"};

// Maps each kind and id, such as "Energy 0", to its amount. The keys are the same in every call,
// which the comparison by `at` relies on.
std::map<std::string, int64_t> Belongings() {
  constexpr int kMostIds = 12;
  std::map<std::string, int64_t> amounts;
  const PlayerData& player = PlayerData::Manager();
  for (const ItemType type : EnumValues<ItemType>()) {
    const int ids = type == ItemType::Energy ? 1 : kMostIds;
    for (int id = 0; id < ids; ++id) {
      amounts[fmt::format("{} {}", EnumName(type), id)] = player.CurrencyRoammingData->GetQuantityCurrency(type, id);
    }
  }
  amounts["pieces of gear"] = std::ssize(player.InventoryRoammingData->Items);
  return amounts;
}

/// As a new player.
void StartAnew(Playtest& playtest, const std::string& scene) {
  // The file name does not matter; it only serves to get at the folder around it.
  const std::filesystem::path folder = Files::InDataFolder("any").parent_path();
  // The game has to be down before its files go, or it might still write to the folder. It starts
  // again only when that is empty.
  playtest.Quit();
  for (const auto& file : std::filesystem::directory_iterator(folder)) std::filesystem::remove_all(file);
  playtest.RestartIn(scene);
}

}  // namespace

PLAYTEST_COMMAND(
    FirstEnter, "first-enter",
    "presses Enter on what a window chose by itself; fails if that pays, leaves the game or starts a run") {
  // Asked anew each time, since a press may move the ring or take it away.
  const auto ring = [] { return Global<KeyFocus>().Focused(); };
  PlayerData::Manager().CurrencyRoammingData->SetCurrency(ItemType::Gem, 100000);  // Who has none can't pay.
  if (!ring()) playtest.Hold({Control::Enter}, 0);  // A first press only brings the ring, if there may be one.
  if (!ring() || std::ranges::count(kExpected, ring()->Owner().name) > 0) return;
  // Put into words before the press, after which the control may no longer exist.
  const std::string choice = fmt::format("{} \"{}\"", ring()->Owner().Path(), Showing::TextOf(ring()->Owner()));
  const auto before = Belongings();
  const bool wasInRun = MenuVisitor::IsInRun();
  playtest.Hold({Control::Enter}, 0);
  // This second also gives the other effects looked for below their time to appear.
  const bool asksForMoney = playtest.RunUntil([] { return !Showing::Find("StoreCard").empty(); }, 1);

  std::string harm = asksForMoney ? " opens the store's card;" : "";
  for (const auto& [kind, amount] : Belongings()) {
    // Only a loss counts: 500 before and 400 after costs 100, while a gain passes.
    if (amount < before.at(kind)) harm += fmt::format(" costs {} of {};", before.at(kind) - amount, kind);
  }
  if (!Desktop::Current().openedUrls.empty()) harm += " leaves the game;";
  if (!wasInRun && MenuVisitor::IsInRun()) harm += " starts a run;";
  if (!harm.empty()) throw PlaytestFailure(choice + harm);
}

PLAYTEST_COMMAND(
    TryKeys, "try-keys PART PARTS",
    "tries `key-walk` and `first-enter` in every window of the gallery, or in every PARTS-th from PART on") {
  // With 1 and 4, the entries 1, 5, 9 and so on are tried, so the parts 0 to 3 cover the gallery
  // once. PARTS has to be at least 1, or the loop does not advance.
  const int part = words.Whole(), parts = words.Whole();
  const std::vector<Gallery::Entry> entries = Gallery::Entries();
  std::vector<std::string> problems;
  for (int i = part; i < std::ssize(entries); i += parts) {
    const Gallery::Entry& entry = entries[i];
    if (entry.save || std::ranges::count(kBareParts, entry.name) > 0) continue;
    const auto attempt = [&](const char* command) {
      try {
        PlaytestCommands::Run(playtest, command);
      } catch (const PlaytestFailure& failure) {
        // Noted instead of passed on, so that one bad window does not keep the others from being
        // tried.
        problems.push_back(fmt::format("{}: {}", entry.name, failure.what()));
      }
    };
    StartAnew(playtest, entry.scene);
    entry.show(playtest);
    playtest.Wait(entry.settleSeconds);
    attempt("key-walk");
    // A touch takes the ring away, so that the window chooses anew. Near the screen it would close the popup.
    playtest.TapAt(Vec2(-1e5f));
    attempt("first-enter");
  }
  if (!problems.empty()) throw PlaytestFailure(Strings::Join(problems, "\n"));
}
