#include "bots/autoplay/auto_player.h"

#include <algorithm>

#include "platform/assets/assets.h"
#include "platform/core/clock.h"
#include "platform/input/input.h"
#include "platform/navigation/window_layers.h"
#include "platform/navigation/window_stack.h"
#include "platform/playtest/playtest.h"
#include "platform/playtest/showing.h"
#include "platform/scene/scene_object.h"

namespace {

constexpr int kFramesBetweenLooks = 15;
constexpr double kPatienceSeconds = 30;

}  // namespace

AutoPlayer::AutoPlayer(Playtest& playtest, bool byThumbs)
    : playtest(playtest),
      habits(Assets::Load<AutoplayHabits>(AutoplayHabits::kKey)),
      pilot(Engine::Options().seed),
      taste(Engine::Options().seed + 1) {
  if (byThumbs) thumbs.emplace();
}

void AutoPlayer::Play() {
  if (const auto button = ChooseButton()) {
    Hold({});
    playtest.TapAt(*button);
  }
  for (int frame = 0; frame < kFramesBetweenLooks; ++frame) {
    Hold(pilot.Decide());
    playtest.Step();
  }
  witness.Look();
}

std::optional<Vec2> AutoPlayer::ChooseButton() {
  const auto layers = WindowLayers::Current();
  const bool isAskedAtStart = !Showing::Find("PopupActivityYesNo").empty();
  const Ref<StackedWindow> popup = layers ? layers->Find<ModalContainer>()->Top() : nullptr;
  const Ref<StackedWindow> before = std::exchange(unanswered, nullptr);
  if (!popup && !isAskedAtStart) return std::nullopt;
  for (const auto& group : habits->buttons) {
    std::vector<Vec2> points;
    for (const std::string& name : group) {
      for (const auto& button : Showing::Find(name)) {
        if (const auto point = Showing::TapPoint(*button)) points.push_back(*point);
      }
    }
    if (!points.empty()) return taste.Pick(points);
  }
  unanswered = popup;
  if (!popup || popup != before) {
    unansweredSince = Clock::RealTime();
  } else if (Clock::RealTime() - unansweredSince > kPatienceSeconds) {
    throw PlaytestFailure(
        fmt::format("{} waits, and assets/{}.json lists none of its buttons", popup->Key(), AutoplayHabits::kKey));
  }
  return std::nullopt;
}

void AutoPlayer::Hold(std::vector<Control> keys) {
  if (thumbs) return thumbs->Hold(keys);
  for (const Control key : held) {
    if (std::ranges::count(keys, key) == 0) InputFeed::Release(key);
  }
  for (const Control key : keys) {
    if (std::ranges::count(held, key) == 0) InputFeed::Press(key);
  }
  held = std::move(keys);
}
