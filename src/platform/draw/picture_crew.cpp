/*
 * Runs slow picture and memory work on a few threads beside the owner's. The owner queues work
 * under the mutex and wakes a worker, which takes it by priority, does it unlocked and, for raster
 * jobs, queues the result for the owner to collect. New pictures reach the crew through a global
 * pointer and gather in a list that needs no lock, as only the owner touches it.
 */
#include "platform/draw/picture_crew.h"

#include "platform/core/global.h"
#include "platform/core/memory.h"

namespace {

constexpr int kThreads = 3;
constexpr size_t kBatch = 8;  // a window has dozens of pictures, and each wake-up costs

struct CurrentCrew {
  PictureCrew* crew = nullptr;
};

}  // namespace

PictureCrew::PictureCrew() { Global<CurrentCrew>().crew = this; }

PictureCrew::~PictureCrew() {
  if (CurrentCrew* current = FindGlobal<CurrentCrew>()) current->crew = nullptr;
  {
    const std::scoped_lock lock(mutex);
    // Set under the lock, so that a worker about to sleep cannot miss the wake-up. Work still
    // queued is abandoned.
    isClosing = true;
  }
  wake.notify_all();
}

// Threads start with the first work, not with the crew.
void PictureCrew::Enlist() {
  while (std::ssize(threads) < kThreads) threads.emplace_back([this] { Work(); });
}

void PictureCrew::Measure(const std::shared_ptr<const Picture>& picture) {
  PictureCrew* crew = Global<CurrentCrew>().crew;
  if (!crew || !picture) return;
  crew->newcomers.push_back(picture);
  // A smaller batch waits until the owner next calls `TakeFinished`.
  if (crew->newcomers.size() >= kBatch) crew->HandOverNewcomers();
}

void PictureCrew::HandOverNewcomers() {
  if (newcomers.empty()) return;
  Enlist();
  {
    const std::scoped_lock lock(mutex);
    unmeasured.insert(unmeasured.end(), newcomers.begin(), newcomers.end());
  }
  newcomers.clear();
  wake.notify_all();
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

void PictureCrew::Populate(std::shared_ptr<void> buffer, std::span<std::byte> part) {
  Enlist();
  {
    const std::scoped_lock lock(mutex);
    unpopulated.emplace_back(std::move(buffer), part);
  }
  wake.notify_one();
}

bool PictureCrew::HasPopulated() {
  const std::scoped_lock lock(mutex);
  // An empty queue is not enough: a part that a worker has taken may still be in progress.
  return unpopulated.empty() && populating == 0;
}

void PictureCrew::Dispose(std::shared_ptr<void> object) {
  Enlist();
  {
    const std::scoped_lock lock(mutex);
    unwanted.push_back(std::move(object));
  }
  wake.notify_one();
}

// Does not wait for work: empty when nothing is done. Jobs come in the order they finished, which
// can differ from the order they were added.
std::optional<PictureCrew::Job> PictureCrew::TakeFinished() {
  HandOverNewcomers();
  const std::scoped_lock lock(mutex);
  if (finished.empty()) return {};
  Job job = std::move(finished.front());
  finished.pop_front();
  return job;
}

void PictureCrew::Work() {
  std::unique_lock lock(mutex);
  for (;;) {
    wake.wait(lock, [this] {
      return isClosing || !unpopulated.empty() || !unwanted.empty() || !unmeasured.empty() || !waiting.empty();
    });
    if (isClosing) return;
    if (!unpopulated.empty()) {
      auto [buffer, part] = std::move(unpopulated.front());
      unpopulated.pop_front();
      ++populating;
      lock.unlock();
      Memory::Populate(part);
      buffer.reset();  // perhaps the last to hold it
      lock.lock();
      --populating;
      continue;
    }
    if (!unwanted.empty()) {
      // Takes the whole list at once, so that the destructors run without holding up the owner at
      // the lock.
      std::vector<std::shared_ptr<void>> destroyed = std::move(unwanted);
      unwanted.clear();
      lock.unlock();
      destroyed.clear();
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
    // The wait's condition and the branches above leave only this queue, so it cannot be empty
    // here.
    Job job = std::move(waiting.front());
    waiting.pop_front();
    lock.unlock();
    try {
      job.raster = job.picture->Rasterise(job.texelsPerUnit);
    } catch (...) {
      // An exception that left the thread would end the program, so it travels to the owner inside
      // the job.
      job.failure = std::current_exception();
    }
    lock.lock();
    finished.push_back(std::move(job));
  }
}
