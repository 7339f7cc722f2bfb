/*
 * Checks 2D queries, touch events and moving bodies in a small world built anew for each test.
 * Queries are compared with positions worked out by hand. For events, Record subscribes handlers
 * that write into one list, Step runs the physics, and Heard() returns the list and empties it.
 * The body tests work in physics steps of 0.02 s, from which most of their expected numbers
 * follow.
 */
#include "platform/physics/physics_2d.h"

#include <gmock/gmock.h>

#include "platform/core/clock.h"
#include "platform/data/fields.h"
#include "platform/math/geometry.h"
#include "support/physics_test.h"

namespace {

using testing::ElementsAre;

class Physics2DTest : public PhysicsTest {
 protected:
  static Ref<BoxCollider2D> Trigger(Vec2 center, Vec2 size = Vec2(1)) {
    const auto box = Box(center, size, "Damage");
    box->isTrigger = true;
    return box;
  }

  // A line names the other collider and not the one that heard it, so with several recorders only
  // the order and the number of lines tell them apart.
  void Record(TouchEvents<Collider2D>& events) {
    events.OnTriggerEnter.Subscribe([this](Collider2D& other) { heard.push_back("enter " + other.Owner().name); });
    events.OnTriggerStay.Subscribe([this](Collider2D& other) { heard.push_back("stay " + other.Owner().name); });
    events.OnTriggerExit.Subscribe([this](Collider2D& other) { heard.push_back("exit " + other.Owner().name); });
  }
  std::vector<std::string> Heard() { return std::exchange(heard, {}); }

  static int Layer(std::string_view name) { return PhysicsSettings::Get().NameToLayer(name); }

  std::vector<std::string> heard;
};

TEST_F(Physics2DTest, CastsListWhatTheyMeetNearestFirst) {
  const auto far = Box({10, 0}, {2, 2});
  const auto near = Trigger({5, 0}, {2, 2});
  const auto around = Box({0, 0}, {2, 2}, "Player");
  Box({7, 0}, {1, 1}, "Ignore_Raycast");

  // The direction needn't have length 1. The box around the start counts as a hit at distance 0,
  // and the one in Ignore_Raycast is left out by default.
  const auto hits = Physics2D::RaycastAll({0, 0}, {3, 0}, Math::kInfinity);
  ASSERT_EQ(hits.size(), 3u);
  EXPECT_EQ(hits[0].collider, around);
  EXPECT_EQ(hits[0].distance, 0);
  EXPECT_EQ(hits[1].collider, near);
  EXPECT_EQ(hits[2].point, Vec2(9, 0));

  // Everything() brings the Ignore_Raycast box back, whose near side is at 7 - 0.5 = 6.5. The two
  // false flags leave out the trigger and the box around the start.
  EXPECT_EQ(Physics2D::Raycast({0, 0}, {1, 0}, 20, {LayerMask::Everything(), false, false}).distance, 6.5f);
  EXPECT_EQ(Physics2D::Linecast({0, 0}, {20, 0}, LayerMask::Of(Layer("Wall"))).collider, far);
  EXPECT_FALSE(Physics2D::Linecast({0, 0}, {8.9f, 0}, LayerMask::Of(Layer("Wall"))));
  // With no direction the long distance means nothing, and the cast becomes an overlap test. The
  // shape spans 5.5 to 10.5 and so meets the trigger and the far box.
  EXPECT_EQ(Physics2D::CastAll(ConvexShape::Box({8, 0}, {5, 1}), {0, 0}, 1000).size(), 2u);
  // The limit of 2 keeps the nearest: far is touched by the center itself, near is 3 away, and the
  // box at the origin, 8 away, drops out.
  EXPECT_THAT(Physics2D::OverlapCircle({9, 0}, 20, {}, 2), ElementsAre(far, near));
}

TEST_F(Physics2DTest, CollidersFollowScaleMirroringAndTheirFields) {
  const auto figure = ObjectAt({10, 0});
  const auto box = Make<BoxCollider2D>(figure->GetTransform());
  box->offset = {2, 0};
  figure->GetTransform().SetLocalScale({-2, 3, 1});
  // The mirrored offset is 2 * -2 = -4, which puts the center at x = 6, while the size stays
  // positive at 2 by 3.
  EXPECT_EQ(box->GetBounds().ToRect(), Rect::FromCenter({6, 0}, {2, 3}));
  EXPECT_EQ(Physics2D::Raycast({0, 0}, {1, 0}, 20).normal, Vec2(-1, 0));

  figure->GetTransform().SetLocalScale(Vec3(1));
  // Half a turn about y also flips the offset: the center is 10 - 2 = 8, and a width of 6 puts the
  // near side at 5.
  figure->GetTransform().SetEulerAngles({0, 180, 0});
  box->size = {6, 1};
  Step();
  EXPECT_NEAR(Physics2D::Raycast({0, 0}, {1, 0}, 20).distance, 5, 1e-4);

  const auto cup = ObjectAt({0, 20})->AddComponent<PolygonCollider2D>();
  // The outline is hollow, with a floor 1 thick, so the ray falls between the walls to y = 21.
  // Treating it as its convex hull would fill the inside.
  cup->points = {{-3, 0}, {-3, 4}, {-2, 4}, {-2, 1}, {2, 1}, {2, 4}, {3, 4}, {3, 0}};
  EXPECT_EQ(Physics2D::Raycast({0, 30}, {0, -1}, 20).point, Vec2(0, 21));
  EXPECT_FALSE(cup->OverlapPoint({0, 22}));
  EXPECT_TRUE(cup->OverlapPoint({2.5f, 22}));
}

TEST_F(Physics2DTest, ATriggerWithoutABodyEntersStaysAndExits) {
  const auto hero = Box({5, 0}, {1, 1}, "Player");
  const auto blade = Trigger({0, 0});
  Record(*blade);
  Step();
  blade->GetTransform().SetPosition({5, 0, 0});
  Step(2);
  // The first step, with the two apart, gives nothing. After the move one step enters and the next
  // stays.
  EXPECT_THAT(Heard(), ElementsAre("enter Player", "stay Player"));

  // Both changes fall between two steps and still count as leaving and coming back.
  blade->SetEnabled(false);
  blade->SetEnabled(true);
  Step();
  EXPECT_THAT(Heard(), ElementsAre("exit Player", "enter Player"));

  // Layers and colliders can be named in either order: what is set from one side is undone from
  // the other. Each ban ends the touch with one exit although two steps run, and each lifting
  // starts it anew.
  PhysicsSettings::Get().IgnoreLayerCollision(Layer("Player"), Layer("Damage"));
  Step(2);
  PhysicsSettings::Get().IgnoreLayerCollision(Layer("Damage"), Layer("Player"), false);
  Step();
  blade->IgnoreCollision(*hero);
  Step(2);
  hero->IgnoreCollision(*blade, false);
  Step();
  hero->Owner().DestroyNow();
  Step();
  EXPECT_THAT(Heard(), ElementsAre("exit Player", "enter Player", "exit Player", "enter Player", "exit Player"));
}

TEST_F(Physics2DTest, LayersAboveSixteenWorkToo) {
  const auto a = Trigger({0, 0});
  const auto b = Box({0, 0}, {1, 1});
  a->Owner().SetLayer(31);
  b->Owner().SetLayer(17);
  Record(*a);
  Step();
  // This pair starts out ignored. Had the step before already found the touch, a stay would follow
  // the enter below.
  PhysicsSettings::Get().IgnoreLayerCollision(17, 31, false);
  Step();
  EXPECT_THAT(Heard(), ElementsAre("enter Wall"));
  EXPECT_THAT(Physics2D::OverlapCircle({0, 0}, 1, LayerMask::Of(31)), ElementsAre(a));
}

TEST_F(Physics2DTest, AListeningTriggerDoesNotGetItsObjectHitTwice) {
  const auto hero = Box({0, 0}, {1, 1}, "Player");
  const auto feet = hero->Owner().AddComponent<CircleCollider2D>();
  feet->isTrigger = feet->listensOnly = true;
  // Two colliders of the hero overlap the trigger, but the listening one doesn't count as a
  // target. So the trigger hears Player once, and the hero's shared events hear Damage once.
  Record(*feet);
  Record(Physics2D::TouchesOf(hero->Owner()));
  Record(*Trigger({0, 0}));
  Step();
  EXPECT_THAT(Heard(), ElementsAre("enter Damage", "enter Player", "enter Damage"));
  EXPECT_THAT(Physics2D::OverlapCircle({0, 0}, 1, LayerMask::Of(Layer("Player"))), ElementsAre(hero));
}

TEST_F(Physics2DTest, AnObjectsHandlersGoWithIt) {
  const auto hero = ObjectAt({0, 0}, "Player");
  const auto captured = std::make_shared<int>();
  Physics2D::TouchesOf(*hero).OnTriggerEnter.Subscribe([captured] {});
  hero->DestroyNow();
  // The handler's copy of the pointer has to be gone, or whatever a handler captures would outlive
  // its object.
  EXPECT_EQ(captured.use_count(), 1);
}

TEST_F(Physics2DTest, AFastShotEndsAtTheFirstThingOnItsPath) {
  const auto behindWall = Box({8, 0}, {1, 4}, "Player");
  const auto wall = Box({4, 0}, {0.1f, 4});
  const auto shot = ObjectAt({0, 0}, "Damage");
  // At 600 a second the shot covers 12 in one step, past both the wall at 4 and the player at 8.
  // Only a test along the path finds the wall first.
  shot->AddComponent<Rigidbody2D>()->velocity = {600, 0};
  const auto tip = Make<CircleCollider2D>(shot->GetTransform());
  tip->Owner().SetLayer(shot->Layer());
  tip->Owner().name = "tip";
  tip->isTrigger = true;
  // Switching the shot off in its handler ends the step for it, so the player behind the wall
  // hears nothing. The wall still gets its exit.
  Physics2D::TouchesOf(*shot).OnTriggerEnter.Subscribe([&] { shot->SetActive(false); });
  Record(*behindWall);
  Record(*wall);
  Step(2);
  EXPECT_THAT(Heard(), ElementsAre("enter tip", "exit tip"));
  EXPECT_EQ(shot->GetComponent<Rigidbody2D>()->velocity, Vec2(0));
}

TEST_F(Physics2DTest, AHandlerMayDestroyOrThrowWithoutSpoilingTheOthers) {
  const auto blast = Trigger({0, 0});
  const auto first = Box({0, 0}, {1, 1}, "Player");
  const auto second = Box({0, 0}, {1, 1}, "GroundEnemy");
  Box({0, 0}, {1, 1}, "AirEnemy");
  Record(*blast);
  // The handler removes its own object and one whose turn hasn't come. The first still gets a
  // matching exit, GroundEnemy is never announced, and the exception is reported without keeping
  // AirEnemy from its turn.
  first->OnTriggerEnter.Subscribe([&] {
    second->Owner().DestroyNow();
    first->Owner().DestroyNow();
    throw std::runtime_error("oops");
  });
  ExpectError("oops");
  Step();
  EXPECT_THAT(Heard(), ElementsAre("enter Player", "exit Player", "enter AirEnemy"));
}

TEST_F(Physics2DTest, ATossedBodyComesToRestAndStopsWithTime) {
  Floor();
  const auto orb = Box({0, 2}, {1, 1}, "ItemDrop");
  orb->bounciness = 0.4f;
  const auto body = AddBody(orb, {0, 0});
  body->gravityScale = 6;
  body->mass = 2;
  body->AddForce({12, 20}, ForceMode::Impulse);
  Step();
  // The impulse of 20 on a mass of 2 gives a speed of 10, and one step of sixfold gravity takes
  // off 6 * 9.81 * 0.02, about 1.18.
  EXPECT_NEAR(body->velocity.y, 10 - 6 * 9.81f * 0.02f, 1e-4);

  Clock::SetTimeScale(0);
  const Vec2 paused = body->Position();
  Step(5);
  EXPECT_EQ(body->Position(), paused);

  Clock::SetTimeScale(1);
  Run(4);
  // The speed has to be exactly zero, so the body must come to a full rest and not just slow down.
  // Its center then lies half its height above the floor.
  EXPECT_EQ(body->velocity, Vec2(0));
  EXPECT_NEAR(body->Position().y, 0.5f, 0.02);
  EXPECT_GT(body->Position().x, 2);
}

TEST_F(Physics2DTest, FastBodiesKeepTheirSpeedAndStopAtThinWalls) {
  Floor();
  ObjectAt({50, 0}, "Wall")->AddComponent<EdgeCollider2D>()->points = {{0, 0}, {0, 10}};
  const auto puck = ObjectAt({0, 1.002f}, "Player")->AddComponent<CapsuleCollider2D>();
  puck->friction = 0;
  const auto body = AddBody(puck, {400, 0});
  body->freezeRotation = true;
  Step(5);
  // Five steps at 400 * 0.02 = 8 each make 40. Five more would reach 80, but the edge at 50, which
  // has no thickness, stops the puck half its width short, at 49.5.
  EXPECT_NEAR(body->Position().x, 40, 0.01);
  Step(5);
  EXPECT_NEAR(body->Position().x, 49.5f, 0.02);
}

TEST_F(Physics2DTest, AKinematicBodyPushesAndItsContactsCarryItsVelocity) {
  const auto lift = AddBody(Box({0, -0.5f}, {4, 1}), {0, 0}, BodyType::Kinematic);
  const auto crate = Box({0, 0.5f}, {1, 1}, "Default");
  AddBody(crate, {0, 0})->gravityScale = 1;
  std::vector<ContactPoint> contacts;
  crate->OnCollisionStay.Subscribe([&](const Collision2D& collision) { contacts = collision.contacts; });
  // Moving the lift by 0.06 in each step amounts to 0.06 / 0.02 = 3 a second, the speed the
  // contact has to report. After 50 steps the crate is 50 * 0.06 = 3 higher.
  Physics2D::BeforeStep().Subscribe([&] { lift->MovePosition(lift->Position() + Vec2(0, 0.06f)); });
  Step(50);
  EXPECT_NEAR(crate->GetBounds().Min().y, 3, 0.02);
  ASSERT_EQ(contacts.size(), 1u);
  EXPECT_NEAR(contacts[0].normal.y, 1, 1e-3);
  EXPECT_NEAR(contacts[0].pointVelocity.y, 3, 1e-3);
}

TEST_F(Physics2DTest, BodiesAreShownBetweenStepsAndTakeTheSamePathAtAnyFrameRate) {
  std::vector<std::vector<Vec2>> paths;
  for (const int rate : {30, 60, 144}) {
    Restart();
    frameSeconds = 1.0 / rate;
    Floor();
    const auto body = AddBody(Box({0, 3}, {1, 2}, "ItemDrop"), {5, 0});
    body->gravityScale = 3;
    body->angularVelocity = 200;
    const auto glider = AddBody(Trigger({0, 50}), {10, 0});
    std::vector<Vec2> path;
    // Sampled once per physics step and not per frame, so paths from different frame rates can be
    // compared point by point.
    const Subscription watch = Physics2D::AfterStep().Subscribe([&] { path.push_back(body->Position()); });
    Run(0.2);
    while (path.size() < 100) {
      const float before = glider->GetTransform().Position().x;
      Step();
      // The body itself moves 0.2 per step, yet the transform has to advance evenly with each
      // frame, about 0.07 at 144 frames a second.
      ASSERT_NEAR(glider->GetTransform().Position().x - before, 10.0 / rate, 1e-3);
    }
    // The handler refers to path, which ends with this round of the loop.
    watch.Dispose();
    // At 30 frames a second one frame can run two steps and overshoot 100, so the paths are cut to
    // equal length.
    path.resize(100);
    paths.push_back(path);

    // Setting the transform has to move the body as well. The tolerance leaves room for the glide
    // during the step, 0.2 for each physics step.
    glider->GetTransform().SetPosition({-20, 50, 0});
    Step();
    EXPECT_NEAR(glider->Position().x, -20, 0.5);
  }
  // Compared without tolerance: the frame rate may not change even the last bit of a position.
  EXPECT_EQ(paths[0], paths[1]);
  EXPECT_EQ(paths[0], paths[2]);
}

TEST_F(Physics2DTest, MasksAreReadByName) {
  const auto read = [](const char* text) { return FromJson<LayerMask>(Json::Parse(text)).value; };
  // Named layers are joined into one mask with a bit for each, while a plain number, as in "13",
  // is taken as the mask itself and not as a layer.
  EXPECT_EQ(read(R"(["One_Way_Platform", "Wall"])"), 0x2100u);
  EXPECT_EQ(read(R"("Everything")"), 0xffffffffu);
  EXPECT_EQ(read("13"), 13u);
  // An unknown name throws, so a typing error can't quietly become a mask that matches nothing.
  EXPECT_THROW(read(R"("Walls")"), JsonError);
}

}  // namespace
