#include <algorithm>
#include <array>
#include <deque>
#include <map>
#include <set>

#include "platform/core/global.h"
#include "platform/input/input.h"
#include "platform/input/on_screen_controls.h"
#include "platform/playtest/playtest.h"
#include "platform/playtest/playtest_command.h"
#include "platform/playtest/showing.h"
#include "platform/scene/scenes.h"
#include "platform/text/strings.h"
#include "platform/ui/inspect.h"
#include "platform/ui/key_focus.h"
#include "platform/ui/recycling_list.h"
#include "platform/ui/selectable.h"
#include "platform/ui/tree.h"

namespace {

constexpr std::array kArrows{Control::RightArrow, Control::LeftArrow, Control::UpArrow, Control::DownArrow};
constexpr int kMostPresses = 1500;
constexpr int kMostSeeks = 40;
constexpr float kEnd = 0.06f;  // of a list's length, which its padding may take

Ref<Selectable> Focused() { return Global<KeyFocus>().Focused(); }

/// Names an object for as long as it stands for the same thing, though its row may be shown by another cell.
std::string AddressOf(const SceneObject& object) {
  std::string address;
  for (const SceneObject* place = &object; place; place = UiTree::Parent(*place)) {
    const auto cell = place->GetComponent<ListCell>();
    const bool isRow = cell && cell->DataIndex() >= 0;
    const int index = isRow ? cell->DataIndex() : place->GetTransform().SiblingIndex();
    address = fmt::format("/{}{}{}{}", place->name, isRow ? "@" : "#", index, address);
  }
  return address;
}

/// Takes the ring, by the arrow keys alone, to all that a finger could tap.
class KeyWalk {
 public:
  explicit KeyWalk(Playtest& playtest) : playtest(playtest) {}

  std::vector<std::string> Problems() {
    // A text field that has the keyboard gives it back, and other parts may show to those who use keys.
    Selectable::ClearSelection();
    if (!Focused()) Press(Control::DownArrow);
    Look();
    if (controls.empty()) return {};
    if (!Focused()) {
      // In a fight they steer the hero.
      const auto buttons = Scenes::FindComponents<OnScreenButton>();
      const bool isPlaying = std::ranges::any_of(
          buttons, [](const auto& button) { return Showing::TapPoint(button->Owner()).has_value(); });
      if (isPlaying) return {};
      return {"the arrow keys show no ring"};
    }
    for (int presses = 0; Focused() && presses < kMostPresses; ++presses) {
      Visit();
      const std::string from = AddressOf(Focused()->Owner());
      const int arrow = NextArrow(from);
      if (arrow < 0) break;
      const float before = ScrolledBy();
      Press(kArrows[arrow]);
      const std::string to = Focused() ? AddressOf(Focused()->Owner()) : "";
      // A text that has moved on may have more to show.
      if (to != from || ScrolledBy() == before) ways[from][arrow] = to;
    }
    // Scrolling changes the ways, so what is left is sought as a player would.
    for (const auto& [address, name] : std::map(controls)) {
      if (!visited.contains(address)) Seek(address);
    }
    return Report();
  }

 private:
  void Press(Control control) {
    constexpr int kFrames = 3;
    InputFeed::Press(control);
    playtest.Step(kFrames);
    InputFeed::Release(control);
    playtest.Step(kFrames);
  }

  static float ScrolledBy() {
    float sum = 0;
    for (const Ref<ScrollView>& scroll : Scenes::FindComponents<ScrollView>()) {
      sum += scroll->Offset().x + scroll->Offset().y;
    }
    return sum;
  }

  /// Notes what a finger could tap, also after scrolling to it. Veils are left to the back key.
  void Look() {
    for (const Ref<Selectable>& control : Scenes::FindComponents<Selectable>()) {
      if (!control->IsActiveAndEnabled() || !control->IsInteractable() || !control->feedback) continue;
      // A row's button has no width while it has nothing to offer.
      if (control->LocalRect().IsEmpty()) continue;
      const SceneObject& object = control->Owner();
      const Ref<ScrollView> scroll = control->GetComponentInParent<ScrollView>();
      const bool canScrollTo = scroll && scroll->scrollable && Showing::TapPoint(scroll->Owner());
      const bool isAway = canScrollTo && !UiInspect::IsShowing(object);
      if (!isAway && !Showing::TapPoint(object)) continue;
      controls.try_emplace(AddressOf(object), fmt::format("{} \"{}\"", object.Path(), Showing::TextOf(object)));
    }
    for (const Ref<ScrollView>& scroll : Scenes::FindComponents<ScrollView>()) {
      if (!scroll->IsActiveAndEnabled() || !scroll->scrollable || !Showing::TapPoint(scroll->Owner())) continue;
      const Vec2 length = scroll->MaxOffset(), share = scroll->NormalizedOffset();
      if (std::max(length.x, length.y) < 2) continue;
      const float place = length.x > length.y ? share.x : share.y;
      auto& [least, most] = seen.try_emplace(scroll->Owner().Path(), place, place).first->second;
      least = std::min(least, place);
      most = std::max(most, place);
    }
  }

  void Visit() {
    visited.insert(AddressOf(Focused()->Owner()));
    Look();
  }

  /// One that was not pressed here, or the first on the way to a control where one was not; -1 when all are known.
  int NextArrow(const std::string& from) {
    std::map<std::string, int> first;
    std::deque<std::string> next{from};
    for (; !next.empty(); next.pop_front()) {
      const std::string at = next.front();
      for (int arrow = 0; arrow < std::ssize(kArrows); ++arrow) {
        const auto way = ways[at].find(arrow);
        if (way == ways[at].end()) {
          if (at == from) return arrow;
          if (++seeks[at] < kMostSeeks) return first[at];
        } else if (!way->second.empty() && way->second != from) {
          if (first.try_emplace(way->second, at == from ? arrow : first[at]).second) next.push_back(way->second);
        }
      }
    }
    return -1;
  }

  void Seek(const std::string& address) {
    constexpr int kMostSteps = 30, kPatience = 4;
    bool turns = false;
    for (int step = 0, idle = 0; Focused() && step < kMostSteps && idle < kPatience; ++step) {
      const auto all = Scenes::FindComponents<Selectable>();
      const auto goal =
          std::ranges::find(all, address, [](const auto& control) { return AddressOf(control->Owner()); });
      const Ref<Selectable> from = Focused();
      if (goal == all.end() || *goal == from) return;
      const Vec2 way =
          (*goal)->GetRectTransform().ScreenRect().Center() - from->GetRectTransform().ScreenRect().Center();
      const bool across = (std::abs(way.x) > std::abs(way.y)) != turns;
      Press(kArrows[across ? (way.x > 0 ? 0 : 1) : (way.y > 0 ? 2 : 3)]);
      if (Focused()) Visit();
      const bool isStuck = Focused() == from;
      turns ^= isStuck;
      idle = isStuck ? idle + 1 : 0;
    }
  }

  std::vector<std::string> Report() const {
    std::vector<std::string> problems;
    for (const auto& [address, name] : controls) {
      if (!visited.contains(address)) problems.push_back("the arrow keys do not reach " + name);
    }
    for (const auto& [path, range] : seen) {
      if (range.first < kEnd && range.second > 1 - kEnd) continue;
      problems.push_back(
          fmt::format("the arrow keys scroll {} only from {:.2f} to {:.2f}", path, range.first, range.second));
    }
    return problems;
  }

  Playtest& playtest;
  std::map<std::string, std::string> controls;             // by address
  std::map<std::string, std::pair<float, float>> seen;     // of each scroll view
  std::map<std::string, std::map<int, std::string>> ways;  // where each arrow led
  std::map<std::string, int> seeks;
  std::set<std::string> visited;
};

}  // namespace

PLAYTEST_COMMAND(KeyWalk, "key-walk", "fails if the arrow keys do not reach all that a finger could tap") {
  const std::vector<std::string> problems = KeyWalk(playtest).Problems();
  if (!problems.empty()) throw PlaytestFailure(Strings::Join(problems, "\n"));
}
