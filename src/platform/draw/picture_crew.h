#pragma once

#include <condition_variable>
#include <deque>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

#include "platform/draw/picture.h"

/// Rasterises pictures beside the frames. All but the work itself happens on the thread that owns it.
class PictureCrew {
 public:
  struct Job {
    std::shared_ptr<const Picture> picture;
    float texelsPerUnit = 0;
    int level = 0;  // these two are for whoever asked
    int variant = 0;
    Picture::Raster raster;
    std::exception_ptr failure;
  };

  PictureCrew() = default;
  ~PictureCrew();

  void Add(Job job);
  /// What has been finished since the last call.
  std::vector<Job> TakeFinished();

 private:
  void Work();

  std::mutex mutex;
  std::condition_variable wake;
  std::deque<Job> waiting;
  std::vector<Job> finished;
  bool isClosing = false;
  std::vector<std::jthread> threads;  // the last member, so that they end first
};
