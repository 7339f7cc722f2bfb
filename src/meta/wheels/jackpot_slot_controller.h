#pragma once

#include <functional>
#include <string>
#include <vector>

#include "platform/math/curve.h"
#include "platform/ui/recycling_list.h"
#include "ui/framework/popups/lucky_wheel_items.h"

class UIBaseLuckyWheelItem;

/// One stretch of a reel's spin.
struct JackpotPhase {
  std::string label;
  float duration = 0;
  float speed = 2000;             // canvas units a second, where the curve is 1
  Curve curve = Curve::Linear();  // from 0 to 1 over the duration
  FIELDS(JackpotPhase, label, duration, speed, curve)

  Event<> onPhaseStart;
  /// The reel has stopped, and this was the last phase of its spin.
  Event<> onEndHere;
};

/// A slot machine's reel: a few entries, repeated so often that the strip never runs out. It decides nothing, but spins
/// onto the entry that it is told, which comes to rest in the middle of its list. It runs on unscaled time.
class JackpotSlotController : public Component, public IListDelegate {
 public:
  static constexpr int kRepeats = 10'000;

  void SetUp(std::vector<LuckyWheelItemPtr> entries);
  /// Runs so many phases, glides onto the entry and calls back. A spin that is stopped ends cancelled, without that.
  Task<> StartJackpot(int index, int phaseCount, std::function<void()> callback);
  /// Shows the target at once. It does not call back.
  void Skip();
  /// Leaves the strip where it is.
  void StopScrolling() { _source.Cancel(); }

  int GetNumberOfCells(RecyclingList&) override { return EntryCount() * kRepeats; }
  float GetCellViewSize(RecyclingList&, int) override { return _cellSize; }
  Task<Ref<ListCell>> GetCellView(Ref<RecyclingList> list, int dataIndex) override;

  Ref<RecyclingList> _scroller;
  std::vector<Ref<UIBaseLuckyWheelItem>> _prefabPoolItem;  // a hidden cell for each kind of entry
  float _cellSize = 200;
  std::vector<JackpotPhase> _phases;
  Curve _jumpCurve = Curve::EaseInOut();
  float _jumpDuration = 2;
  FIELDS(JackpotSlotController, _scroller, _prefabPoolItem, _cellSize, _phases, _jumpCurve, _jumpDuration)

  /// It has been given entries.
  Event<> _startJackpot;

 private:
  int EntryCount() const { return static_cast<int>(reward.size()); }
  /// Where the next copy of the target lies, beyond the cell that is nearest to `position`.
  double LandingAfter(double position) const;
  void RaiseEnd();

  std::vector<LuckyWheelItemPtr> reward;
  CancelSource _source;
  int targetIndex = 0;
  int targetPhase = 0;
};
