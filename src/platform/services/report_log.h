#pragma once

#include <cstdint>
#include <deque>
#include <fstream>
#include <optional>
#include <string>

#include "platform/core/object.h"
#include "platform/data/json.h"
#include "platform/net/network.h"

/// Where a stand-in for a reporting service puts what it is told: a file in the data folder, one JSON object to a line.
/// A full file becomes "<name>.old", in place of the one before. Reports that cannot be delivered yet wait, up to a
/// limit, for the next one that can.
class ReportLog : public Object {
 public:
  static constexpr size_t kMostWaiting = 500;
  static constexpr size_t kMostRecent = 50;

  explicit ReportLog(std::string fileName) : fileName(std::move(fileName)) {}

  void Add(Json report);
  /// Until this has been said one way or the other, reports wait.
  void SetCollecting(bool on);

  /// The latest reports, oldest first, whether collected or not.
  std::deque<Json> recent;
  uintmax_t maxFileBytes = 512 * 1024;
  NetworkConditions conditions;

 private:
  void DeliverSoon();
  void Deliver();
  void Open();

  const std::string fileName;
  std::ofstream file;  // stays open, since one action of the player can bring hundreds of reports
  std::optional<bool> collecting;
  std::deque<std::string> waiting;
};
