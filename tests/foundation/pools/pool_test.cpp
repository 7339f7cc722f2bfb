/*
 * Tests pooling from the single pool up to the manager, its spawn requests and the asset
 * preloader. The fixture puts JSON templates in the global asset store and starts a scene whose
 * only root holds the pools; tests then rent through PoolManager and read the pool's counts or the
 * object's state. Many cases concern timing: giving back twice, during destruction, after a delay,
 * or once the pool is gone.
 */
#include <gmock/gmock.h>

#include "foundation/pools/addressable_pool.h"
#include "foundation/pools/addressable_preloader.h"
#include "foundation/pools/pool_manager.h"
#include "platform/assets/asset_store.h"
#include "platform/audio/audio.h"
#include "platform/core/global.h"
#include "platform/core/scope.h"
#include "platform/core/wait.h"
#include "platform/data/fields.h"
#include "platform/scene/scenes.h"
#include "support/engine_test.h"

namespace {

class Pooling : public EngineTest {
 protected:
  Pooling() {
    for (const char* key : {"Spark", "Aura"}) store.Add(fmt::format("templates/{}.json", key), R"({"scale": 2})");
    StartScene();
  }

  // Also called in the middle of a test to stand for a scene change; the manager has to be
  // initialized again each time, since the pools hang under a root of the new scene.
  void StartScene() {
    Scenes::Define("Battle", [](Scene&) { SceneObject::Create("Pools"); });
    PoolManager::Initialize(&scope, *Scenes::LoadNow("Battle")->Roots().front());
  }
  Ref<SceneObject> Spawn(PoolKey key, SpawnOptions options = {}) { return Await(PoolManager::Spawn(key, options)); }

  AssetStore& store = Global<AssetStore>();
  Scope scope;
};

TEST_F(Pooling, GrowsInStepsAndReusesTheLatestReturn) {
  // Both requests are under way before either is awaited, so they must share one pool and still
  // get different objects.
  const auto first = PoolManager::Spawn("Spark"), second = PoolManager::Spawn("Spark");
  EXPECT_NE(Await(first), Await(second));
  const auto pool = PoolManager::FindPool("Spark");
  EXPECT_EQ(pool->Parent()->Path(), "Pools/AddressablePool (Spark)");
  // The first step makes 5 objects, of which 2 are out. Four more rentals need 6, so the pool
  // grows to 10.
  EXPECT_EQ(pool->UsableObjectsCount(), 3);
  for (int i = 0; i < 4; ++i) Spawn("Spark");
  EXPECT_EQ(pool->Capacity(), 10);

  const Rental stale(first.Result());
  PoolManager::Despawn(first.Result());
  // The second return must be ignored: 10 objects with 6 out leave 4, and one return makes 5.
  PoolManager::Despawn(first.Result());
  EXPECT_EQ(pool->UsableObjectsCount(), 5);
  EXPECT_EQ(Spawn("Spark"), first.Result());
  // The object has been rented again since this rental was taken, so the outdated rental must not
  // end the new one.
  PoolManager::Despawn(stale);
  EXPECT_TRUE(first.Result()->IsActive());
}

TEST_F(Pooling, AnObjectGivenBackWhileItIsDestroyedIsNotRentedAgain) {
  const auto doomed = Spawn("Spark");
  // Destroying the object cancels its disable token, so the give-back runs in the middle of the
  // destruction. The pool must not keep the dying object for the next Spawn.
  const auto giveBack = doomed->DisableToken().OnCancel([doomed] { PoolManager::Despawn(doomed); });
  doomed->DestroyNow();
  EXPECT_TRUE(Spawn("Spark"));
}

TEST_F(Pooling, GivingBackWhatHangsInSomethingSwitchedOffDoesNotWakeIt) {
  store.Add("templates/Beam.json", R"({"SoundOnEnable": {"sound": "click"}})");
  const auto wheel = Spawn("Spark"), beam = Spawn("Beam", {.parent = wheel->GetTransform()});
  wheel->SetActive(false);
  PoolManager::Despawn(beam);
  // The one sound comes from the spawn. Despawning moves the beam out from under the inactive
  // wheel, and a second click would mean that it had been enabled on the way.
  EXPECT_EQ(Audio::RecentSounds().size(), 1);
}

TEST_F(Pooling, OnlyAReferenceKeepsTheScaleAndNoneKeepsItsParents) {
  Transform& giant = SceneObject::Create("Giant")->GetTransform();
  giant.SetLocalScale(Vec3(3));
  // A local x of 1 under a parent scaled by 3 is a world x of 3, which the object keeps after it
  // is given back.
  const auto onGiant = Spawn(AssetRef("Spark"), {.position = {1, 0, 0}, .parent = giant});
  PoolManager::Despawn(onGiant);
  EXPECT_EQ(onGiant->GetTransform().Position(), Vec3(3, 0, 0));
  // The template's scale of 2 holds for a spawn by reference, whereas a spawn by plain key resets
  // it to 1. The giant's 3 must show in neither.
  EXPECT_EQ(Spawn(AssetRef("Spark"))->GetTransform().LocalScale().x, 2);
  EXPECT_EQ(Spawn("Spark")->GetTransform().LocalScale().x, 1);
}

TEST_F(Pooling, PersistenceBelongsToThePoolAndEndsWithTheScene) {
  const auto spark = Spawn("Spark");
  // The first spawn of a key settles persistence for its pool: the later Aura is persistent
  // without asking, while lateSpark asks too late because the Spark pool already exists.
  Spawn("Aura", {.isPersistent = true});
  const auto aura = Spawn("Aura"), lateSpark = Spawn("Spark", {.isPersistent = true});
  const auto timed = Await(PoolManager::SpawnTimed("Spark", 1));
  PoolManager::DespawnAll(true);
  EXPECT_FALSE(spark->IsActive() || lateSpark->IsActive());
  EXPECT_TRUE(aura->IsActive() && timed->IsActive());

  Scenes::KeepAcrossLoads(*aura);
  PoolManager::Cleanup();
  StartScene();
  // Two seconds let the 1 s timer of the timed object run out after its pool has gone, which must
  // do no harm.
  Run(2);
  EXPECT_FALSE(spark || aura || timed);
  EXPECT_TRUE(Spawn("Aura")->IsActive());
}

TEST_F(Pooling, DelayedGiveBackEndsOnTimeOrWhenCancelled) {
  EXPECT_FALSE(Await(PoolManager::SpawnAndWait("Spark", 2))->IsActive());
  CancelSource source;
  const auto spark = Spawn("Spark");
  const auto giveBack = PoolManager::Despawn(spark, 5, source.Token());
  // One give-back is already pending for this object, so the second call only logs a warning.
  PoolManager::Despawn(spark, 5).Forget();
  EXPECT_EQ(CountLogged(LogLevel::Warning, "not spawned from a pool"), 1);
  source.Cancel();
  EXPECT_TRUE(Await(giveBack.WasCancelled(), 0.1));
  // Cancelling the delay gives the object back early instead of leaving it out: it is inactive
  // within 0.1 s, not after 5.
  EXPECT_FALSE(spark->IsActive());
}

TEST_F(Pooling, WarmupAimsAtATotalAndSurvivesCancellation) {
  const auto pool = std::make_shared<AddressablePool>("Spark");
  Await(pool->Warmup(5));
  const auto rented = Await(pool->Rent());
  // The target counts rented objects too: a total of 3 with 1 out leaves 2 usable, so the pool
  // shrinks from 5.
  Await(pool->Warmup(3));
  EXPECT_EQ(pool->UsableObjectsCount(), 2);
  EXPECT_THROW(Await(pool->Warmup(0)), std::out_of_range);

  // Dropping the loaded template makes the next warmup load it again, and the 1 s delay keeps that
  // warmup running while a second one is refused.
  Assets::Release("Spark");
  store.SetDelay("Spark", 1);
  CancelSource source;
  const auto cancelled = pool->Warmup(20, source.Token());
  EXPECT_THROW(Await(pool->Warmup(4)), std::logic_error);
  source.Cancel();
  // A cancelled warmup ends without throwing, and the total stays at 3.
  Await(cancelled);
  EXPECT_EQ(pool->Capacity(), 3);

  pool->Parent()->DestroyNow();
  EXPECT_THROW(Await(pool->Rent()), ObjectDisposedError);
  // Renting from a disposed pool throws, but returning an object to it only logs this error.
  ExpectError("AddressablePool Is Disposed");
  rented->Dispose();
}

TEST_F(Pooling, AnObjectStillOnItsWayIsCancelledWithItsPool) {
  const auto late = PoolManager::Spawn("Spark");
  PoolManager::Release("Spark");
  EXPECT_TRUE(Await(late.WasCancelled()));
}

TEST_F(Pooling, RequestsAnswerInsteadOfThrowing) {
  using PoolManager::CreateSpawnRequest;
  CancelSource source;
  const auto delayed =
      CreateSpawnRequest("Spark").SetDelayRequest(0.5f).SetCancellationToken(source.Token()).CallRequest();
  Run(0.2);
  source.Cancel();
  EXPECT_EQ(Await(delayed).ErrorMessages, "Task had been cancelled!");
  // The cancellation fell at 0.2 s, inside the delay of 0.5 s, before any pool was made for the
  // key.
  EXPECT_FALSE(PoolManager::FindPool("Spark"));

  CancelSource inWarmup;
  const auto warming = CreateSpawnRequest("Aura").SetCancellationToken(inWarmup.Token()).CallRequest();
  inWarmup.Cancel();
  EXPECT_TRUE(Await(warming).IsFailed());
  EXPECT_THAT(Await(CreateSpawnRequest("Nothing").CallRequest()).ErrorMessages, testing::StartsWith("Exception Msg: "));
  EXPECT_TRUE(Await(CreateSpawnRequest("").CallRequest()).IsFailed());

  const Ref<SceneObject> aura = Await(CreateSpawnRequest("Aura").SetPosition({4, 5, 0}).CallRequest());
  EXPECT_EQ(aura->GetTransform().Position(), Vec3(4, 5, 0));
  PoolManager::Despawn(aura);
  EXPECT_FALSE(aura->IsActive());
}

TEST_F(Pooling, ParticleReleaseEventIsRaisedOncePerRun) {
  store.Add("templates/Puff.json", R"({"ParticleSystem": {"burst": 3, "duration": 0.1}, "ParticleReleaseEvent": {}})");
  const auto puff = Spawn("Puff");
  int raised = 0;
  puff->GetComponent<IReleaseEvent>()->Dispatched.Subscribe([&] { ++raised; });
  // Five seconds are many times the 0.1 s duration, so an event repeated after the end would show
  // in the count.
  Run(5);
  EXPECT_EQ(raised, 1);
}

struct Recipe {
  int eggs = 0;
  FIELDS(Recipe, eggs)
};

TEST_F(Pooling, PreloaderHoldsAssetsUntilItsOwnerGoes) {
  store.Add("data/Cake.json", R"({"eggs": 3})");
  store.Add("data/Pie.json", R"({"eggs": 1})");
  // The delay keeps Pie loading while GetAsset is called below, which must throw rather than wait.
  store.SetDelay("Pie", 0.1f);
  const auto owner = SceneObject::Create("Owner", {}, false);
  AddressablePreloader preloader;
  AddressablePreloaderExtensions::BindTo(preloader, owner);
  const AssetHandle handle = HandleBindingExtensions::BindTo(AssetHandle::Load<Recipe>("Cake"), owner);

  std::vector<float> progress;
  const auto preload =
      preloader.PreloadKeysAsync<Recipe>({"Cake", "Pie"}, [&](float done) { progress.push_back(done); });
  EXPECT_THROW(preloader.GetAsset<Recipe>("Pie"), std::logic_error);
  Await(preload);
  // One of two assets loaded makes 0.5, both make 1; further reports in between are allowed.
  EXPECT_THAT(progress, testing::IsSupersetOf({0.5f, 1.f}));
  EXPECT_EQ(preloader.GetAsset<Recipe>("Cake")->eggs, 3);
  owner->DestroyNow();
  EXPECT_THROW(preloader.GetAsset<Recipe>("Cake"), ObjectDisposedError);
  EXPECT_FALSE(handle.IsValid());
}

}  // namespace
