/*
 * Checks a component that plays one of two timeline track groups and mutes the other, and the
 * drivers that write values into an image's material. Stages are built from inline JSON, and the
 * engine clock is then run forward.
 */
#include "foundation/presentation/material_drivers.h"
#include "foundation/presentation/random_track_group_unmuter.h"
#include "platform/assets/instantiate.h"
#include "platform/assets/template_node.h"
#include "platform/core/clock.h"
#include "support/engine_test.h"

namespace {

class Presentation : public EngineTest {
 protected:
  static Ref<SceneObject> Build(std::string_view json) {
    return Instantiate(TemplateNode::Parse(Json::Parse(json), "Stage"));
  }

  // Both groups carry the same markers, so the timings below hold whichever group is picked first.
  static Ref<RandomTrackGroupUnmuter> TwoGroups() {
    const auto stage =
        Build(R"({"RandomTrackGroupUnmuter": {"director": "."}, "TrackDirector": {"duration": 5, "tracks": [
      {"name": "Calm", "tracks": [{"name": "Sway", "markers": [[2.5, "LoopStart"], [3, "LoopEnd"]]}]},
      {"name": "Storm", "tracks": [{"name": "Sway", "markers": [[2.5, "LoopStart"], [3, "LoopEnd"]]}]}]}})");
    return stage->GetComponent<RandomTrackGroupUnmuter>();
  }
};

TEST_F(Presentation, AGroupLoopsFromItsMarkerOrGivesWayToTheOther) {
  const auto unmuter = TwoGroups();
  const std::string first = unmuter->currentActiveTrackName;
  Run(3.8);
  // The end marker at 3 s jumps back to 2.5 s, so loops fall at 3 and 3.5 s; the next is due at 4
  // s, after this check.
  EXPECT_EQ(CountLogged(LogLevel::Info, "Looping from 'Sway' at 2.50s (~frame 150)"), 2);
  unmuter->autoTransitionAfterCurrent = true;
  Run(1);
  EXPECT_NE(unmuter->currentActiveTrackName, first);
  Run(3);
  EXPECT_EQ(unmuter->currentActiveTrackName, first);
}

TEST_F(Presentation, GroupsOfOneNameCanStillBePicked) {
  const auto unmuter = TwoGroups();
  // With equal names a lookup by name could match both groups, yet exactly one may end up unmuted.
  for (DirectedTrack& group : unmuter->director->tracks) group.name = unmuter->currentActiveTrackName;
  unmuter->TransitionToNextGroup();
  EXPECT_EQ(std::ranges::count(unmuter->director->tracks, false, &DirectedTrack::muted), 1);
}

TEST_F(Presentation, MaterialDriversRunInAPause) {
  const auto image = Build(R"({"Image": {}, "Blur_Para": {"_Blur": 3}, "UnscaledTime": {}})")->GetComponent<Image>();
  // A time scale of 0 stops scaled time, so the value of 1 below can only come from unscaled time.
  Clock::SetTimeScale(0);
  Run(1);
  EXPECT_EQ(image->material.GetFloat("_Blur"), 3);
  EXPECT_FLOAT_EQ(image->material.GetFloat("_UnscaledTime"), 1);
}

}  // namespace
