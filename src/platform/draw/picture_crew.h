#pragma once

#include <condition_variable>
#include <deque>
#include <memory>
#include <mutex>
#include <optional>
#include <span>
#include <thread>
#include <vector>

#include "platform/draw/picture.h"

/// Measures and rasterises pictures beside the frames. All but the work itself happens on the thread that owns it.
class PictureCrew {
 public:
  /// Has a new picture measured before it is first drawn. Without a window there is no crew, and nothing is done ahead.
  static void Measure(const std::shared_ptr<const Picture>& picture);
  /// Whether there is one.
  static bool IsAtWork();

  struct Job {
    std::shared_ptr<const Picture> picture;
    float texelsPerUnit = 0;
    int level = 0;  // these two are for whoever asked
    int variant = 0;
    Picture::Raster raster;
    std::exception_ptr failure;
  };

  PictureCrew();
  ~PictureCrew();

  void Add(Job job);
  /// Has a part of a new buffer ready before it is written to.
  void Populate(std::shared_ptr<void> buffer, std::span<std::byte> part);
  /// Whether all parts that `Populate` was given are ready.
  bool HasPopulated();
  /// Destroys something large, which can take as long as a frame.
  void Dispose(std::shared_ptr<void> object);
  /// The next that is finished.
  std::optional<Job> TakeFinished();

 private:
  void Work();
  void Enlist();
  void HandOverNewcomers();

  std::vector<std::shared_ptr<const Picture>> newcomers;  // the owner's
  std::mutex mutex;
  std::condition_variable wake;
  std::deque<std::pair<std::shared_ptr<void>, std::span<std::byte>>> unpopulated;  // these come first
  int populating = 0;
  std::vector<std::shared_ptr<void>> unwanted;
  std::deque<std::shared_ptr<const Picture>> unmeasured;
  std::deque<Job> waiting;
  std::deque<Job> finished;
  bool isClosing = false;
  std::vector<std::jthread> threads;  // the last member, so that they end first
};
