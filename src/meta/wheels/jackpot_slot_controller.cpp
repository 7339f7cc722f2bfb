/*
 * Turns a short list of entries into a long strip of cells and moves it frame by frame until the
 * target rests in place. `SetUp` has to come first, since each index is wrapped by the number of
 * entries. `StartJackpot` then runs the phases at the speed of their curves and glides to a
 * landing computed from where the last phase stopped. `Skip` cancels that movement and jumps to
 * the target remembered by the spin.
 */
#include "meta/wheels/jackpot_slot_controller.h"

#include <cmath>

#include "meta/wheels/wheel_cells.h"
#include "platform/core/clock.h"
#include "platform/core/wait.h"

namespace {

constexpr float kStartShare = 0.3f;  // of the strip
constexpr int kCopiesBeforeSkipTarget = 3;

}  // namespace

void JackpotSlotController::SetUp(std::vector<LuckyWheelItemPtr> entries) {
  reward = std::move(entries);
  _scroller->SetDelegate(this);
  // The strip opens at 30% of its length. With 5 entries that is copy 3000, and the middle entry
  // adds 2, so cell 15002 is shown at 15002 * 200 = 3,000,400 units. The prize would be cell
  // 15004.
  _scroller->ReloadData(kStartShare);
  // The last entry wins, so another one stands in the middle before the spin.
  const int cell = static_cast<int>(kStartShare * kRepeats) * EntryCount() + (EntryCount() - 1) / 2;
  _scroller->SetScrollPosition(_cellSize * static_cast<float>(cell));
  _startJackpot();
}

Task<Ref<ListCell>> JackpotSlotController::GetCellView(Ref<RecyclingList> list, int dataIndex) {
  const LuckyWheelItemPtr entry = reward.at(dataIndex % EntryCount());
  const auto prototype =
      std::ranges::find_if(_prefabPoolItem, [&](const auto& cell) { return cell->wheelType == entry->Wheel(); });
  // The list needs a prototype whose `wheelType` matches the entry's, so a new kind of entry also
  // needs a cell in `_prefabPoolItem`.
  if (prototype == _prefabPoolItem.end()) throw std::out_of_range("The reel has no cell for " + entry->ToString());

  const auto view = list->GetCellView<UIBaseLuckyWheelItem>(**prototype);
  view->SetData(entry).Forget();
  co_return view;
}

double JackpotSlotController::LandingAfter(double position) const {
  // With 5 entries of 200 units, position 3,000,600 is nearest to cell 15003, in the copy that
  // begins at 15000. Target 4 gives cell 15004, which lies ahead. Target 2 gives 15002, which has
  // passed, so the next copy's 15007 is taken. A target equal to the nearest cell also moves on by
  // a copy, so the glide always runs forward.
  const int64_t nearest = std::llrint(position / _cellSize);
  const int64_t inThisCopy = targetIndex + nearest / EntryCount() * EntryCount();
  return double{_cellSize} * (inThisCopy > nearest ? inThisCopy : inThisCopy + EntryCount());
}

Task<> JackpotSlotController::StartJackpot(int index, int phaseCount, std::function<void()> callback) {
  if (reward.empty()) throw std::logic_error("The reel has nothing to land on");
  _scroller->velocity = Vec2(0);
  targetIndex = index;
  // More phases than are set up are cut to those that exist, and 0 goes straight to the glide.
  targetPhase = std::clamp(phaseCount, 0, static_cast<int>(_phases.size()));
  const CancelToken token = _source.Renew() | DestroyToken();

  // So far down the strip, a float would lose a slow frame's whole movement.
  double position = _scroller->ScrollPosition();
  const auto moveTo = [&](double to) { _scroller->SetScrollPosition(static_cast<float>(position = to)); };
  const double stripLength = double{_cellSize} * EntryCount() * kRepeats;
  for (int i = 0; i < targetPhase; ++i) {
    JackpotPhase& phase = _phases[i];
    phase.onPhaseStart();
    for (float elapsed = 0; elapsed < phase.duration;) {
      const float frame = Clock::UnscaledDeltaTime();
      // The step is speed times frame time, 2000 * 0.016 = 32 units where the curve is 1. The
      // remainder brings a spin that passes the end back to the start of the strip, where the same
      // entries repeat.
      moveTo(std::fmod(position + phase.curve.Evaluate(elapsed / phase.duration) * phase.speed * frame, stripLength));
      elapsed += frame;
      co_await NextFrame(token);
    }
  }

  const double start = position;
  const double landing = LandingAfter(start);
  for (float elapsed = 0; elapsed < _jumpDuration;) {
    // Each frame is measured from the fixed `start`, so rounding does not add up, and the clamp
    // keeps a curve that overshoots from passing the landing.
    moveTo(std::lerp(start, landing, std::clamp<double>(_jumpCurve.Evaluate(elapsed / _jumpDuration), 0, 1)));
    elapsed += Clock::UnscaledDeltaTime();
    co_await NextFrame(token);
  }
  RaiseEnd();
  // The loop's last frame falls short of the full duration, so the exact landing is set here,
  // before the callback may look at the reel.
  moveTo(landing);
  if (callback) callback();
}

void JackpotSlotController::Skip() {
  // The spin has to stop first, or its next frame would move the strip away again. With 5 entries
  // and target 4 the strip then jumps to cell 4 + 3 * 5 = 19, which has cells on both sides.
  StopScrolling();
  RaiseEnd();
  _scroller->SetScrollPosition(_cellSize * (targetIndex + kCopiesBeforeSkipTarget * EntryCount()));
}

void JackpotSlotController::RaiseEnd() {
  if (targetPhase > 0) _phases.at(targetPhase - 1).onEndHere();
}

REGISTER_COMPONENT(JackpotSlotController)
