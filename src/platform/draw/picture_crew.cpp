#include "platform/draw/picture_crew.h"

namespace {

constexpr int kThreads = 3;

}  // namespace

PictureCrew::~PictureCrew() {
  {
    const std::scoped_lock lock(mutex);
    isClosing = true;
  }
  wake.notify_all();
}

void PictureCrew::Add(Job job) {
  while (std::ssize(threads) < kThreads) threads.emplace_back([this] { Work(); });
  {
    const std::scoped_lock lock(mutex);
    waiting.push_back(std::move(job));
  }
  wake.notify_one();
}

std::vector<PictureCrew::Job> PictureCrew::TakeFinished() {
  const std::scoped_lock lock(mutex);
  return std::exchange(finished, {});
}

void PictureCrew::Work() {
  std::unique_lock lock(mutex);
  for (;;) {
    wake.wait(lock, [this] { return isClosing || !waiting.empty(); });
    if (isClosing) return;
    Job job = std::move(waiting.front());
    waiting.pop_front();
    lock.unlock();
    try {
      job.raster = job.picture->Rasterise(job.texelsPerUnit);
    } catch (...) {
      job.failure = std::current_exception();
    }
    lock.lock();
    finished.push_back(std::move(job));
  }
}
