#include "platform/services/report_log.h"

#include <fstream>

#include "platform/core/log.h"
#include "platform/core/wait.h"
#include "platform/storage/files.h"
#include "platform/time/date_time.h"

namespace {

template <class T>
void PushBounded(std::deque<T>& queue, T item, size_t limit) {
  if (queue.size() == limit) queue.pop_front();
  queue.push_back(std::move(item));
}

}  // namespace

void ReportLog::Add(Json report) {
  PushBounded(recent, report, kMostRecent);
  if (collecting == false) return;
  report["time"] = DateTime::UtcNow().ToUnixSeconds();
  PushBounded(waiting, report.Dump(), kMostWaiting);
  DeliverSoon();
}

void ReportLog::SetCollecting(bool on) {
  collecting = on;
  on ? DeliverSoon() : waiting.clear();
}

void ReportLog::DeliverSoon() {
  const float latency = Network::With(conditions).latency;
  if (latency <= 0) return Deliver();
  CallAfter(latency, DestroyToken(), [this] { Deliver(); }, TimeKind::Unscaled);
}

void ReportLog::Deliver() {
  if (collecting != true || waiting.empty() || !Network::With(conditions).Delivers()) return;
  try {
    const std::filesystem::path path = Files::InDataFolder(fileName);
    std::filesystem::create_directories(path.parent_path());
    for (; !waiting.empty(); waiting.pop_front()) {
      if (exists(path) && file_size(path) + waiting.front().size() >= maxFileBytes) {
        rename(path, Files::InDataFolder(fileName + ".old"));
      }
      std::ofstream file(path, std::ios::app);
      if (!(file << waiting.front() << '\n' << std::flush)) throw std::runtime_error("the write failed");
    }
  } catch (const std::exception& error) {
    Log::Warning("{} is given up for this run: {}", fileName, error.what());
    SetCollecting(false);
  }
}
