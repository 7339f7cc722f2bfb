/*
 * Checks animated figures by the events they raise, the clip a track is playing and the places
 * their bones end up in. Most tests spawn a figure, set or queue clips on a track, let time pass
 * through Update or Step, and then compare the text from Heard or a bone position through Where
 * and IsAt. Tests that need special clips, poses or skins write a small rig on top of an existing
 * one with RigFrom, which reuses a single asset key. Many expected numbers rest on the stick rig:
 * its hit lasts 0.4 seconds, its idle loops every 0.2, and its hand rests at (10, 20).
 */
#include "figure_fixture.h"
#include "platform/animation/figure_graphic.h"
#include "platform/core/clock.h"
#include "platform/draw/renderer.h"
#include "platform/physics/collider_2d.h"

namespace {

using testing::HasSubstr, testing::ThrowsMessage;

MATCHER_P2(IsAt, x, y, "") {
  *result_listener << "which is " << arg.x << ", " << arg.y;
  // The conversion drops z from three-dimensional positions, so one matcher serves both bones and
  // transforms.
  return glm::distance(Vec2(arg), Vec2(x, y)) < 0.01f;
}

Vec2 Where(const Figure& figure, std::string_view bone) {
  return figure.BoneTransform(figure.GetRig().FindBone(bone)).origin;
}

// The members are spliced in behind the base and a comma, so they must be at least one JSON field
// without outer braces: "skin": "red" becomes {"base": "rigs/stick", "skin": "red"}. The key is
// the same for each call, hence the Release: a rig cached by an earlier call could otherwise be
// returned.
std::shared_ptr<const Rig> RigFrom(std::string_view members, std::string_view base = "rigs/stick") {
  Global<AssetStore>().Add("rigs/derived.json", fmt::format(R"({{"base": "{}", {}}})", base, members));
  Assets::Release("rigs/derived");
  return Assets::Load<Rig>("rigs/derived");
}

TEST_F(FigureTest, ReportsTheSameWhateverTheFrameRate) {
  // Each run covers 0.9 seconds. The hit takes 0.4 of them, so idle has run for 0.5: two full
  // loops of 0.2 and part of a third, which gives three breaths and two ends. A frame that crosses
  // several events must raise them all, in order.
  for (const int frames : {1, 3, 27, 130}) {
    Figure& figure = Spawn();
    figure.SetAnimation(0, "hit", false);
    figure.AddAnimation(0, "idle", true);
    for (int i = 0; i < frames; ++i) figure.Update(0.9f / frames);
    EXPECT_EQ(Heard(), "+hit swing cancel complete -hit +idle breath -idle breath -idle breath") << frames;
    EXPECT_NEAR(figure.GetCurrent(0)->Time(), 0.5, 1e-4);
  }
}

TEST_F(FigureTest, AQueuedClipWaitsForTheLoopsEndOrItsDelay) {
  Figure& figure = Spawn();
  figure.SetAnimation(0, "idle", true);
  figure.Update(0.25f);
  figure.AddAnimation(0, "walk", true);
  figure.AddAnimation(0, "wave", false, 0.3f);
  figure.timeScale = 2;
  // At double speed, 0.07 brings idle from 0.25 to 0.39, just short of its loop end at 0.4, and
  // the next 0.01 crosses it. The delay of wave counts from the start of walk and runs at double
  // speed too: it is due at 0.7, between 0.69 and 0.71.
  for (const auto& [seconds, expected] :
       {std::pair{0.07f, "idle"}, {0.01f, "walk"}, {0.14f, "walk"}, {0.01f, "wave"}}) {
    figure.Update(seconds);
    EXPECT_EQ(figure.AnimationName(), expected);
  }
}

TEST_F(FigureTest, AClipThatAHandlerReplacesRaisesNothingMore) {
  Figure& figure = Spawn();
  figure.event.Subscribe([&](TrackEntry&, const AnimationEvent& event) {
    // This runs in the middle of Update(1), which would also have reached complete, the end of hit
    // and the queued idle. Replacing the clip must drop all three.
    if (event.name == "cancel") figure.SetAnimation(0, "wave", false);
  });
  figure.SetAnimation(0, "hit", false);
  figure.AddAnimation(0, "idle", true);
  figure.Update(1);
  EXPECT_EQ(Heard(), "+hit swing cancel +wave");

  // Swing now destroys the unit while its events are being raised, so cancel must not follow.
  figure.event.Subscribe([&] { unit->DestroyNow(); });
  figure.SetAnimation(0, "hit", false);
  figure.timeScale = 20;  // so that one frame holds the whole clip
  Step(2);
  EXPECT_EQ(Heard(), "+hit swing");
}

TEST_F(FigureTest, BlendsBetweenClipsAndLayersTracks) {
  Figure& figure = Spawn();
  figure.SetAnimation(0, "idle", true);
  figure.Update(0.1f);
  figure.SetAnimation(0, "walk", true);
  figure.Update(0.1f);
  EXPECT_THAT(Where(figure, "root").x, testing::AllOf(testing::Gt(1), testing::Lt(7)));
  figure.Update(0.1f);
  EXPECT_THAT(Where(figure, "hand"), IsAt(8, 10));

  figure.SetAnimation(1, "wave", false);
  // Wave lifts the arm but leaves the root to track 0, so the hand keeps its x of 8. The pose is
  // current without an Update in between.
  EXPECT_THAT(Where(figure, "hand"), IsAt(8, 30));
  figure.SetEmptyAnimation(1, 0.1f);
  figure.Update(0.11f);
  EXPECT_THAT(Where(figure, "hand"), IsAt(8, 10));
  EXPECT_EQ(figure.GetCurrent(1), nullptr);

  // Emptying a track just before a clip makes a cut, not a blend from the rest pose.
  figure.SetEmptyAnimation(0, 0);
  figure.SetAnimation(0, "walk", true);
  EXPECT_THAT(Where(figure, "hand"), IsAt(8, 10));
}

TEST_F(FigureTest, ALegBendsToItsFootAndNeverComesApart) {
  // Both leg bones are 5 long and y points down in the keys. The first key lowers the hip from 10
  // to 6, so the knee moves out by 4 (a 3-4-5 triangle) and the foot stays on its target at 0. The
  // second lifts the hip to 17, beyond the leg's reach of 10, so the leg hangs straight and the
  // foot ends at 7.
  Figure figure(RigFrom(R"("clips": {"squat": {"keys": [[0, {"thigh": [0, 4]}], [1, {"thigh": [0, -7]}]]}})"));
  figure.SetAnimation(0, "squat", false);
  EXPECT_THAT(Where(figure, "shin"), IsAt(4, 3));
  EXPECT_THAT(Where(figure, "foot"), IsAt(0, 0));
  figure.Update(1);
  EXPECT_THAT(Where(figure, "foot"), IsAt(0, 7));
}

TEST_F(FigureTest, AHitBoxIsOnForAFrameHoweverShortAndOffWhenInterrupted) {
  Figure& figure = Spawn(R"({"children": {"Blade": {"BoxCollider2D": {"enabled": false}}}})");
  const auto blade = unit->GetComponentInChildren<BoxCollider2D>();
  std::string frames;
  figure.SetAnimation(0, "hit", true);
  for (int i = 0; i < 13; ++i) {
    Step();
    frames += blade->IsEnabled() ? '#' : '.';
  }
  // Eight steps make one loop of hit. The box is due for less than a step, between two frames, and
  // must still be on for the frame that passes over it.
  EXPECT_EQ(frames, "....#.......#");
  figure.SetAnimation(0, "idle", true);
  EXPECT_FALSE(blade->IsEnabled());

  figure.SetAnimation(0, "hit", false);
  // The fifth step is the one with the box on, so the deactivation has something to switch off.
  Step(5);
  unit->SetActive(false);
  EXPECT_FALSE(blade->IsEnabled()) << "or a pooled unit would come back with its hit box on";
  figure.SetAnimation(0, "walk", true);
  EXPECT_THAT(Where(figure, "hand"), IsAt(8, 10)) << "and it does not blend from its last life";
}

TEST_F(FigureTest, IsPosedOnlyForAFollowerWhichMirrorsWithIt) {
  Figure& figure = Spawn(R"({"position": [100, 0], "scale": [-2, 2], "FigureRenderer": {"play": ["walk"]},
      "children": {"Muzzle": {"active": false, "BoneFollower": {"bone": "hand", "offset": [1, 0]}}}})");
  Step(10);
  EXPECT_EQ(figure.TimesPosed(), 0);

  const auto muzzle = unit->GetTransform().Find("Muzzle");
  muzzle->Owner().SetActive(true);
  Step();
  // In walk the hand is at (8, 10) and its own x axis points down, so the offset of 1 leads to (8,
  // 9). The scale of -2, 2 and the position of 100 turn that into (100 - 16, 18).
  EXPECT_THAT(muzzle->Position(), IsAt(84, 18));
  EXPECT_THAT(muzzle->TransformPoint({1, 0, 0}), IsAt(84, 16));
}

TEST_F(FigureTest, AnObjectCanDriveABone) {
  Figure& figure =
      Spawn(R"({"children": {"Grip": {"position": [3, 4], "BoneFollower": {"bone": "arm", "drivesBone": true}}}})");
  Step();
  // The arm is moved to the grip at (3, 4) and the hand lies 10 further along it. Once the grip is
  // inactive, the rest pose must be back without another step.
  EXPECT_THAT(Where(figure, "hand"), IsAt(13, 4));
  unit->GetTransform().Find("Grip")->Owner().SetActive(false);
  EXPECT_THAT(Where(figure, "hand"), IsAt(10, 20));
}

TEST_F(FigureTest, AClipExtendsAndRetimesAnother) {
  const auto rig = RigFrom(R"("poses": {"up": {"arm": 180}}, "clips": {
      "hit": {"base": "hit", "length": 0.8},
      "shot": {"base": "hit", "retime": [[0.2, 1]], "events": {"shoot": [1, 1.2]}, "with": {"root": [5, 0]}}})");
  // Doubling the length stretches the times inside the clip as well. The retiming of shot then
  // moves 0.2 to 1 and all that follows by the same 0.8: the switch goes from 0.42 to 1.22, the
  // end from 0.8 to 1.6. The events of shot replace the inherited ones, so no swing is heard.
  EXPECT_FLOAT_EQ(rig->GetClip("hit").timeline.cues.at(0).event.time, 0.2f);
  EXPECT_FLOAT_EQ(rig->GetClip("shot").timeline.switches.at(0).span.from, 1.22f);
  EXPECT_FLOAT_EQ(rig->GetClip("shot").Duration(), 1.6f);

  Figure& figure = Spawn();
  figure.SetRig(rig);
  figure.SetAnimation(0, "shot", false);
  figure.Update(2);
  EXPECT_EQ(Heard(), "+shot shoot shoot -shot");
  // The arm at 180 degrees puts the hand 10 to the left, and the root adds 5.
  EXPECT_THAT(Where(figure, "hand"), IsAt(-5, 20)) << "an inherited clip uses the replaced pose";
}

TEST_F(FigureTest, AMistakeInARigNamesItsPlace) {
  const std::pair<const char*, const char*> cases[] = {
      {R"("clips": {"a": {"keys": [[0, "up"], [1, {"tail": 1}]]}})", R"(clips.a.keys[1].tail: unknown bone "tail")"},
      {R"("clips": {"a": {"keys": [[0, "down"]]}})", R"(unknown pose or ease "down")"},
      {R"("clips": {"a": {"keys": [[1, "up"], [1, "up"]]}})", "clips.a: the keys are out of order"},
      {R"("clips": {"a": {"base": "hit", "events": {"late": 9}}})", "the clip ends at 0.4"},
      {R"("clips": {"a": {"base": "b"}, "b": {"base": "a"}})", "its own base"},
      {R"("clips": {"a": {"length": 1, "calls": {"Nothing": 0}}})", R"(unknown method "Nothing")"},
      {R"("poses": {"a": ["a"]})", "contains itself"},
      {R"("skin": "red")", R"(rigs/derived.json: skin: unknown skin "red")"},
  };
  for (const auto& [members, message] : cases) {
    EXPECT_THAT([members] { RigFrom(members); }, ThrowsMessage<JsonError>(HasSubstr(message)));
  }
}

TEST_F(FigureTest, SkinsCombineAndRecolourOnScreen) {
  RigFrom(
      R"("skins": {"default": "skins/sword", "red": {"base": "gloam", "palette": {"#5ff0dc": "#ff0000", "#1a9fa8": "#ff0000"}}})",
      "rigs/humanoid");
  Figure& figure = Spawn(R"({"scale": 4, "FigureRenderer": {"rig": "rigs/derived"}})");
  const auto redPixels = [] { return std::ranges::count(Global<Renderer>().Capture().pixels, Pixel{0xff0000ff}); };
  EXPECT_EQ(redPixels(), 0);
  const float withSword = figure.RestBounds().XMax();
  figure.SetSkins({"gloam", "red"});
  EXPECT_GT(redPixels(), 500);
  // Choosing skins must not take away the default one, whose sword reaches the right edge.
  EXPECT_EQ(figure.RestBounds().XMax(), withSword);
  EXPECT_GT(withSword, 2);
}

TEST_F(FigureTest, InTheUiItFillsItsRectangleAndMovesInAPause) {
  Global<AssetStore>().Add("templates/Portrait.json", R"({"RectTransform": {"size": [300, 400]},
      "FigureGraphic": {"rig": "rigs/hero_sword", "play": ["appear", "idle"]}})");
  const auto portrait = Instantiate<FigureGraphic>("Portrait");
  // The rectangle is 400 high with its origin in the middle, so the top of the figure belongs at
  // 200.
  EXPECT_THAT(portrait->FigureToLocal() * Vec2(0, portrait->figure.RestBounds().YMax()), IsAt(0, 200));
  Clock::SetTimeScale(0);
  Run(1);
  EXPECT_EQ(portrait->figure.AnimationName(), "idle");
  portrait->Owner().SetActive(false);
  portrait->Owner().SetActive(true);
  // Activation starts the list of clips afresh instead of going on with idle.
  EXPECT_EQ(portrait->figure.AnimationName(), "appear");
}

}  // namespace
