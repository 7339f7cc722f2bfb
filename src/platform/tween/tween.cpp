/*
 * Runs tweens once a frame. Tweens::Start and Sequence make a shared TweenState through Launch,
 * which registers it with the global TweenRunner; handles change that same state. In the Animation
 * phase the runner advances its clock, Seek shows the moment, and Finish ends it. A sequence takes
 * over its members and seeks them on its own time. Killing only marks the state; the runner's next
 * update removes it and settles its awaiters.
 */
#include "platform/tween/tween.h"

#include <map>

#include "platform/core/clock.h"
#include "platform/core/frame_loop.h"
#include "platform/core/global.h"
#include "platform/core/log.h"
#include "platform/scene/component.h"

struct detail::TweenState {
  enum class Status { Running, Completed, Killed, Abandoned };
  using Index = std::multimap<const Object*, std::shared_ptr<TweenState>>;

  struct Step {
    float start;
    std::shared_ptr<TweenState> tween;
    // Ended in the current pass. The step's own status stays Running, so that the next pass can
    // play it again.
    bool done = false;
  };

  // A destroyed target or a cancelled token ends the tween without changing its status, so ask
  // this rather than the status alone.
  bool IsRunning() const { return status == Status::Running && !target.WasDestroyed() && !token.IsCancelled(); }
  /// A tween that loops for ever counts as one pass.
  float Length() const { return delay + duration * std::max(passes, 1); }
  /// Shows the moment `time`, which never runs backwards but for a restart. True once that is past the end.
  bool Seek(double time);
  void SeekSteps(float time);
  void Finish();

  Ref<const Object> target;
  // Multimap iterators stay valid while other entries come and go, so this one can be kept until
  // the runner erases it.
  Index::iterator listing;  // its place among the tweens of that target
  CancelToken token;
  float duration = 0;
  float delay = 0;
  int passes = 1;
  LoopType loopType = LoopType::Restart;
  bool unscaled = false;
  std::function<float(float)> curve = std::bind_front(Eased, Ease::OutQuad);
  std::function<std::function<void(float)>()> begin;  // none for a sequence
  std::function<void(float)> show;
  std::function<void()> onComplete;

  std::vector<Step> steps;
  float lastAppended = 0;
  bool inSequence = false;

  Status status = Status::Running;
  double elapsed = 0;
  // The pass last shown. Seek compares it to notice that a sequence restarts, and Complete uses it
  // to end an endless tween.
  int pass = 0;
  std::vector<TaskSource<>> awaiters;
};

namespace {

using detail::TweenState;
using Status = TweenState::Status;

class TweenRunner : public Object {
 public:
  TweenRunner() { FrameLoop::On(Phase::Animation).Subscribe(this, &TweenRunner::Update); }

  void Add(const std::shared_ptr<TweenState>& tween) {
    tween->listing = byTarget.emplace(tween->target.Get(), tween);
    tweens.push_back(tween);
  }

  /// The target's tweens that are running, oldest first.
  std::vector<Tween> TweensOf(const Ref<const Object>& target) const {
    std::vector<Tween> found;
    // Tweens started without a target are all listed under null; an empty argument must not match
    // them.
    if (!target) return found;
    for (auto [each, end] = byTarget.equal_range(target.Get()); each != end; ++each) {
      if (each->second->IsRunning()) found.emplace_back(each->second);
    }
    return found;
  }

 private:
  void Update() {
    // Those that a callback starts wait for the next frame.
    for (size_t i = 0, count = tweens.size(); i < count; ++i) {
      // Holds its own pointer, because a callback may start a tween and make the vector
      // reallocate.
      const auto tween = tweens[i];
      if (tween->inSequence || !tween->IsRunning()) continue;
      try {
        tween->elapsed += tween->unscaled ? Clock::UnscaledDeltaTime() : Clock::DeltaTime();
        if (tween->Seek(tween->elapsed)) tween->Finish();
      } catch (...) {
        // This also replaces the Completed that Finish sets before a throwing callback, so
        // awaiters end cancelled.
        tween->status = Status::Abandoned;
        Log::Exception("a tween");
      }
    }

    // Awaiters resume only here, never inside the code that killed their tween.
    std::vector<std::shared_ptr<TweenState>> ended;
    std::erase_if(tweens, [&](const auto& tween) {
      if (!tween->IsRunning()) ended.push_back(tween);
      // A member of a sequence leaves the list and the index here, even while running; from then
      // on its sequence's steps keep it alive.
      const bool leaves = tween->inSequence || !tween->IsRunning();
      if (leaves) byTarget.erase(tween->listing);
      return leaves;
    });
    for (const auto& tween : ended) {
      const bool stoppedByHand = tween->status == Status::Killed && !tween->token.IsCancelled();
      for (const TaskSource<>& awaiter : std::exchange(tween->awaiters, {})) {
        tween->status == Status::Completed || stoppedByHand ? awaiter.SetResult() : awaiter.SetCancelled();
      }
    }
  }

  std::vector<std::shared_ptr<TweenState>> tweens;
  TweenState::Index byTarget;
};

std::shared_ptr<TweenState> Launch(Ref<const Object> target) {
  auto tween = std::make_shared<TweenState>();
  const Ref<const Component> component = target.As<const Component>();
  if (const Ref<const SceneObject> object = component ? &component->Owner() : target.As<const SceneObject>()) {
    // A pool may still be preparing the object, and then its rental is yet to begin.
    if (const CancelToken rental = object->RentalToken(); !rental.IsCancelled()) tween->token = rental;
  }
  tween->target = std::move(target);
  // Comes after the target is set, because Add files the tween under it.
  Global<TweenRunner>().Add(tween);
  return tween;
}

}  // namespace

bool TweenState::Seek(double time) {
  time -= delay;
  if (time < 0) return false;
  // With a duration of 2 and 3 passes, time 5 gives pass 2 at share 0.5. Time 6 is the end and
  // stays in pass 2 at share 1, where plain division would open a fourth pass at 0. A duration of
  // 0 with finite passes ends at once.
  const bool ended = passes != Tween::kForever && time >= duration * passes;
  const int passNow = ended ? passes - 1 : duration > 0 ? static_cast<int>(time / duration) : 0;
  const float share = ended || duration <= 0 ? 1 : static_cast<float>(time / duration - passNow);

  if (begin) {
    // Called at the first moment after the delay, so the starting value is read then and not when
    // the tween was made. Later passes reuse it.
    if (!show) show = begin();
    // Odd passes run backwards under Yoyo, so an even number of passes ends at the curve's value
    // for 0.
    show(curve(loopType == LoopType::Yoyo && passNow % 2 == 1 ? 1 - share : share));
  } else {
    if (passNow != pass) {
      // Steps that the old pass had not finished are brought to their end before they are cleared
      // to run again.
      SeekSteps(Math::kInfinity);
      for (Step& step : steps) step.done = false;
    }
    SeekSteps(ended ? Math::kInfinity : share * duration);
  }
  pass = passNow;
  // What was shown, or a step's callback, may have killed or completed the tween; then the caller
  // must not finish it.
  return ended && IsRunning();
}

void TweenState::SeekSteps(float time) {
  for (size_t i = 0; i < steps.size() && IsRunning(); ++i) {
    // A copy, since a callback may append to this sequence and move its steps.
    const auto [start, tween, done] = steps[i];
    if (done || !tween->IsRunning() || !tween->Seek(time - start)) continue;
    // Marked before the callback, so that completing the sequence from inside it does not end this
    // step twice. The callback is not moved out as in Finish, because it runs again in the next
    // pass.
    steps[i].done = true;
    if (tween->onComplete) tween->onComplete();
  }
}

void TweenState::Finish() {
  // Set before the callback, in which Kill and Complete on this tween then do nothing. Moving the
  // callback out releases what it captured once it returns.
  status = Status::Completed;
  if (const auto callback = std::move(onComplete)) callback();
}

Tween Tween::SetEase(Ease ease) const { return SetEase(std::bind_front(Eased, ease)); }

Tween Tween::SetEase(std::function<float(float)> curve) const {
  if (state) state->curve = std::move(curve);
  return *this;
}

Tween Tween::SetDelay(float seconds) const {
  if (state) state->delay = seconds;
  return *this;
}

Tween Tween::SetUnscaled(bool unscaled) const {
  if (state) state->unscaled = unscaled;
  return *this;
}

Tween Tween::SetLoops(int passes, LoopType type) const {
  if (!state) return *this;
  // A negative number means for ever, and 0 counts as 1.
  state->passes = passes < 0 ? kForever : std::max(passes, 1);
  state->loopType = type;
  return *this;
}

Tween Tween::OnComplete(std::function<void()> callback) const {
  if (state) state->onComplete = std::move(callback);
  return *this;
}

Tween Tween::Until(const CancelToken& token) const {
  // Joined to the token already there, so that the end of a rental still stops the tween.
  if (state && token.CanBeCancelled()) state->token = state->token | token;
  return *this;
}

bool Tween::IsActive() const { return state && state->IsRunning(); }

void Tween::Kill() const {
  if (IsActive()) state->status = Status::Killed;
}

void Tween::Complete() const {
  if (!IsActive()) return;
  const auto tween = state;  // the callback may drop this handle
  // Makes the current pass the last: in pass 4, passes becomes 5. Without a finite count, Seek
  // would divide infinity and convert it to an int.
  if (tween->passes == kForever) tween->passes = tween->pass + 1;
  if (tween->Seek(Math::kInfinity)) tween->Finish();
}

Task<> Tween::AsTask(const CancelToken& token) const {
  // Tests the status and not IsActive: a tween whose target is gone or whose token is cancelled
  // may still say Running, and must give a cancelled task.
  if (!state || (state->status != Status::Running && !token.IsCancelled())) return {};
  const TaskSource<> source;
  // Dropped without an outcome, the source ends cancelled.
  if (Until(token).IsActive()) state->awaiters.push_back(source);
  return source.GetTask();
}

TweenSequence TweenSequence::Insert(float time, const Tween& tween) const {
  if (!state || !tween.state) return *this;
  tween.state->inSequence = true;
  // An endless member would leave the sequence without an end, so it plays once.
  if (tween.state->passes == kForever) tween.state->passes = 1;
  state->steps.push_back({time, tween.state});
  // The length is read now; a delay or loop count set on the member later does not extend the
  // sequence. Inserted at 1, a delay of 0.5 and two passes of 2 seconds end at 5.5.
  state->duration = std::max(state->duration, time + tween.state->Length());
  return *this;
}

TweenSequence TweenSequence::Append(const Tween& tween) const {
  // The new step starts where everything so far ends. Append 2 seconds, Join 3 seconds and Append
  // again: the first two start at 0, the last at 3.
  if (state) state->lastAppended = state->duration;
  return Join(tween);
}

TweenSequence TweenSequence::Join(const Tween& tween) const { return Insert(state ? state->lastAppended : 0, tween); }

TweenSequence TweenSequence::AppendInterval(float seconds) const {
  // A Join after the interval starts together with it, at the old end.
  if (state) state->lastAppended = std::exchange(state->duration, state->duration + seconds);
  return *this;
}

TweenSequence TweenSequence::AppendCallback(std::function<void()> callback) const {
  // Made without Launch, so the runner never sees it. With no length, it ends as soon as the
  // sequence reaches its time, and SeekSteps then calls the callback.
  return Append(Tween(std::make_shared<TweenState>()).OnComplete(std::move(callback)));
}

Tween Tweens::Start(Ref<const Object> target, float seconds, std::function<std::function<void(float)>()> begin) {
  const auto tween = Launch(std::move(target));
  tween->duration = std::max(seconds, 0.0f);
  tween->begin = std::move(begin);
  return Tween(tween);
}

TweenSequence Tweens::Sequence(Ref<const Object> target) { return TweenSequence(Launch(std::move(target))); }

void Tweens::Kill(const Ref<const Object>& target) {
  for (const Tween& tween : Global<TweenRunner>().TweensOf(target)) tween.Kill();
}

void Tweens::Complete(const Ref<const Object>& target) {
  // TweensOf returns a separate list, so callbacks may start tweens on the same target meanwhile.
  // One that an earlier callback killed is skipped by the check in Complete.
  for (const Tween& tween : Global<TweenRunner>().TweensOf(target)) tween.Complete();
}

bool Tweens::IsTweening(const Ref<const Object>& target) { return !Global<TweenRunner>().TweensOf(target).empty(); }
