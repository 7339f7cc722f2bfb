/*
 * Drives tweens with a fixed frame length and checks where the moved object stands after whole
 * eighths of a second. A tween belongs to a target, here mostly the fixture's mover, and runs as
 * Step lets time pass. It may end by finishing, by a kill, by cancellation or with its target, and
 * the tests tell these endings apart by callbacks and task status.
 */
#include "platform/tween/tween.h"

#include "platform/core/clock.h"
#include "support/engine_test.h"

namespace {

struct Lamp : Component {
  Color color;
};

class TweenTest : public EngineTest {
 protected:
  // A power of two is exact in binary, so an eighth of a second is exactly four frames.
  TweenTest() { frameSeconds = 1.0 / 32; }
  /// Sums of these have no rounding.
  void Step(int eighthsOfASecond = 1) { Run(eighthsOfASecond / 8.0); }
  float X() const { return mover->LocalPosition().x; }

  Ref<Transform> mover = SceneObject::Create("Mover")->GetTransform();
};

Task<> MoveThenScale(Ref<Transform> mover, CancelToken token) {
  co_await Tweens::LocalMove(mover, {8, 0, 0}, 0.5f).Until(token);
  mover->SetLocalScale(Vec3(3));
}

TEST(EaseTest, EveryCurveRunsFromNoughtToOneWithoutAJump) {
  for (const Ease ease : EnumValues<Ease>()) {
    // Step jumps by nature and would fail the check on neighbouring points.
    if (ease == Ease::Step) continue;
    for (int i = 0; i < 1000; ++i) {
      ASSERT_NEAR(Eased(ease, i / 1000.0f), Eased(ease, (i + 1) / 1000.0f), 0.05) << EnumName(ease) << " at " << i;
    }
  }
  EXPECT_FLOAT_EQ(Eased(Ease::OutQuint, 0.5f), 1 - 1 / 32.0f);
  EXPECT_FLOAT_EQ(Eased(Ease::InOutCubic, 0.25f), 1 / 16.0f);
  EXPECT_LT(Eased(Ease::InBack, 0.3f), 0);
}

TEST_F(TweenTest, StartsFromWhatItFindsAfterItsDelayAndCompletesOnce) {
  int completions = 0;
  const Tween tween = Tweens::LocalMove(mover, {10, 0, 0}, 0.5f).SetEase(Ease::Linear).SetDelay(0.25f).OnComplete([&] {
    ++completions;
  });
  Step();
  mover->SetLocalPosition({2, 0, 0});
  Step(3);
  // Half a second has passed, 0.25 of it as delay: the move is half done, from the 2 it found when
  // it began to 10.
  EXPECT_FLOAT_EQ(X(), 6);
  Step(5);
  // The tween has ended by now, so this must not count a second completion.
  tween.Complete();
  EXPECT_EQ(X(), 10);
  EXPECT_EQ(completions, 1);
  EXPECT_FALSE(Tweens::IsTweening(mover));
}

TEST_F(TweenTest, OnlyUnscaledTweensRunInAPause) {
  const Ref<Lamp> lamp = Make<Lamp>();
  Clock::SetTimeScale(0);
  Tweens::LocalMove(mover, {10, 0, 0}, 0.25f);
  Tweens::Fade(lamp, 0, 0.25f).SetUnscaled();
  Step(3);
  EXPECT_EQ(X(), 0);
  EXPECT_EQ(lamp->color.a, 0);
}

TEST_F(TweenTest, AnAwaiterGoesOnAfterAKillButNotAfterACancellation) {
  const Task<> killed = MoveThenScale(mover, {});
  Step();
  Tweens::Kill(mover);
  // A kill does not resume the awaiter on the spot; it goes on in the step that follows.
  EXPECT_FALSE(killed.IsDone());
  const float stoppedAt = X();
  Step();
  EXPECT_EQ(killed.Status(), TaskStatus::Succeeded);

  const CancelSource source;
  const Task<> cancelled = MoveThenScale(mover, source.Token());
  source.Cancel();
  Step();
  EXPECT_EQ(cancelled.Status(), TaskStatus::Cancelled);
  EXPECT_EQ(X(), stoppedAt);

  const Task<> orphaned = MoveThenScale(mover, {});
  mover->Owner().DestroyNow();
  Step();
  EXPECT_EQ(orphaned.Status(), TaskStatus::Cancelled);
}

TEST_F(TweenTest, DoesNotOutliveItsTargetsRental) {
  mover->Owner().BeginRental();
  Tweens::LocalMove(mover, {10, 0, 0}, 0.5f).OnComplete([] { FAIL(); });
  // Ends the move as well, so the next rental of the same object is not moved by an old tween.
  mover->Owner().EndRental();
  mover->Owner().BeginRental();
  Step(8);
  EXPECT_EQ(X(), 0);
}

TEST_F(TweenTest, ASequenceKeepsItsOrderHoweverLongAFrameIs) {
  std::vector<float> seen;
  // A frame lasts 0.03125 s, longer than the first move. Each round gives 4 * 2 = 8 at the
  // callback and ends at 4 + 1 = 5.
  Tweens::Sequence(mover)
      .Append(Tweens::LocalMove(mover, {4, 0, 0}, 0.02f))
      .Join(Tweens::Scale(mover, 2, 0.01f))
      .AppendCallback([&] { seen.push_back(X() * mover->LocalScale().x); })
      .AppendInterval(0.03f)
      .Append(Tweens::LocalMoveBy(mover, {1, 0, 0}, 0.05f))
      .SetLoops(2)
      .OnComplete([&] { seen.push_back(X()); });
  Step(3);
  EXPECT_EQ(seen, (std::vector<float>{8, 8, 5}));
}

TEST_F(TweenTest, YoyosAndPunchesComeBack) {
  Tweens::LocalMove(mover, {4, 0, 0}, 0.25f).SetEase(Ease::Linear).SetLoops(Tween::kForever, LoopType::Yoyo);
  // One way takes 0.25 s, so each step covers half of it.
  for (const float expected : {2, 4, 2, 0, 2}) {
    Step();
    EXPECT_FLOAT_EQ(X(), expected);
  }
  Tweens::Kill(mover);

  // The kill left x at 2, and the punch of 15 is added to that.
  Tweens::PunchPosition(mover, {15, 0, 0}, 1, 4, 0);
  Step();
  EXPECT_NEAR(X(), 17, 1e-4);
  Step(2);
  EXPECT_EQ(X(), 2) << "without elasticity it does not swing past the start";
  Step(6);
  EXPECT_EQ(X(), 2);
}

TEST_F(TweenTest, AFailingTweenStopsAlone) {
  Tweens::Number(mover, 0, 1, 1, [](double) { throw std::runtime_error("broken label"); });
  Tweens::LocalMove(mover, {10, 0, 0}, 0.25f);
  // Has to be announced before the step in which the setter throws.
  ExpectError("broken label");
  Step(2);
  EXPECT_EQ(X(), 10);
}

}  // namespace
