#include "platform/draw/picture_crew.h"

#include "platform/core/global.h"
#include "platform/core/memory.h"

namespace {

constexpr int kThreads = 3;

struct CurrentCrew {
  PictureCrew* crew = nullptr;
};

}  // namespace

PictureCrew::PictureCrew() { Global<CurrentCrew>().crew = this; }

PictureCrew::~PictureCrew() {
  if (CurrentCrew* current = FindGlobal<CurrentCrew>()) current->crew = nullptr;
  {
    const std::scoped_lock lock(mutex);
    isClosing = true;
  }
  wake.notify_all();
}

void PictureCrew::Enlist() {
  while (std::ssize(threads) < kThreads) threads.emplace_back([this] { Work(); });
}

void PictureCrew::Measure(const std::shared_ptr<const Picture>& picture) {
  PictureCrew* crew = Global<CurrentCrew>().crew;
  if (!crew || !picture) return;
  crew->Enlist();
  {
    const std::scoped_lock lock(crew->mutex);
    crew->unmeasured.push_back(picture);
  }
  crew->wake.notify_one();
}

bool PictureCrew::IsAtWork() { return Global<CurrentCrew>().crew != nullptr; }

void PictureCrew::Add(Job job) {
  Enlist();
  {
    const std::scoped_lock lock(mutex);
    waiting.push_back(std::move(job));
  }
  wake.notify_one();
}

void PictureCrew::Populate(std::span<std::byte> bytes) {
  Enlist();
  {
    const std::scoped_lock lock(mutex);
    unpopulated.push_back(bytes);
  }
  wake.notify_one();
}

std::optional<PictureCrew::Job> PictureCrew::TakeFinished() {
  const std::scoped_lock lock(mutex);
  if (finished.empty()) return {};
  Job job = std::move(finished.front());
  finished.pop_front();
  return job;
}

void PictureCrew::Work() {
  std::unique_lock lock(mutex);
  for (;;) {
    wake.wait(lock, [this] { return isClosing || !unpopulated.empty() || !unmeasured.empty() || !waiting.empty(); });
    if (isClosing) return;
    if (!unpopulated.empty()) {
      const std::span<std::byte> bytes = unpopulated.front();
      unpopulated.pop_front();
      lock.unlock();
      Memory::Populate(bytes);
      lock.lock();
      continue;
    }
    if (!unmeasured.empty()) {
      const auto picture = std::move(unmeasured.front());
      unmeasured.pop_front();
      lock.unlock();
      try {
        picture->LongerSide();
      } catch (const std::exception&) {
        // Whoever draws it will be told.
      }
      lock.lock();
      continue;
    }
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
