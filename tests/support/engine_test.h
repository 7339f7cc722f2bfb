#pragma once

#include <gtest/gtest.h>

#include <filesystem>
#include <functional>
#include <optional>
#include <stdexcept>

#include "platform/core/task.h"
#include "platform/scene/engine.h"
#include "platform/scene/transform.h"
#include "platform/storage/temporary_folder.h"
#include "support/logged.h"

/// A test with a running engine, on virtual time, with a data folder of its own.
class EngineTest : public testing::Test {
 protected:
  /// Monday, 5 January 2026, 12:00 UTC.
  static constexpr int64_t kStartTicks = 639'032'112'000'000'000;

  EngineTest();
  /// Quits while the derived fixture's members, which handlers may point at, still exist.
  void TearDown() override { engine.reset(); }

  void Step(int frames = 1);
  /// Lets this much real time pass.
  void Run(double seconds);
  /// False if the condition did not come true in time.
  bool RunUntil(const std::function<bool()>& condition, double seconds = 60);
  /// Runs frames until the task is done, and gives its result.
  template <class T>
  T Await(const Task<T>& task, double seconds = 60) {
    if (!RunUntil([&] { return task.IsDone(); }, seconds)) throw std::runtime_error("The task did not end in time");
    return task.Result();
  }
  /// Quits and starts again on the same data folder, at the date reached plus the seconds.
  void Restart(double secondsAway = 0);

  /// A new object with one component.
  template <class T>
  Ref<T> Make(Ref<Transform> parent = {}) {
    return SceneObject::Create(TypeName(typeid(T)), parent)->template AddComponent<T>();
  }

  const TemporaryFolder temporaryFolder;
  std::filesystem::path dataFolder = temporaryFolder.Path();
  std::optional<Engine> engine;
  double frameSeconds = 1.0 / 60;
};
