/*
 * Queues reports as lines of text and appends them to a file once collecting is allowed and the
 * network delivers. Add and SetCollecting both lead to DeliverSoon, and Deliver empties the whole
 * queue, so later calls may find nothing to do.
 */
#include "platform/services/report_log.h"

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
  // An unset choice is not equal to false, so undecided reports go on to the queue.
  if (collecting == false) return;
  // Stamped here, so a report that waits keeps the time at which it was made.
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

void ReportLog::Open() {
  const std::filesystem::path path = Files::InDataFolder(fileName);
  std::filesystem::create_directories(path.parent_path());
  // `ate` starts at the end, so tellp gives the file's size before the first write.
  file.open(path, std::ios::app | std::ios::ate);
  if (!file) throw std::runtime_error("it cannot be opened");
}

void ReportLog::Deliver() {
  if (collecting != true || waiting.empty() || !Network::With(conditions).Delivers()) return;
  try {
    for (; !waiting.empty(); waiting.pop_front()) {
      if (!file.is_open()) Open();
      if (const auto size = static_cast<uintmax_t>(file.tellp());
          size > 0 && size + waiting.front().size() >= maxFileBytes) {
        file.close();
        rename(Files::InDataFolder(fileName), Files::InDataFolder(fileName + ".old"));
        Open();
      }
      if (!(file << waiting.front() << '\n' << std::flush)) throw std::runtime_error("the write failed");
    }
  } catch (const std::exception& error) {
    Log::Warning("{} is given up for this run: {}", fileName, error.what());
    SetCollecting(false);
  }
}
