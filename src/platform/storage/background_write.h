#pragma once

#include <filesystem>
#include <future>
#include <string>
#include <string_view>

#include "platform/core/object.h"

/// Writes one file while the game goes on, so that the wait for the disk costs no frame.
class BackgroundWrite : public Object {
 public:
  BackgroundWrite();
  ~BackgroundWrite() override { Finish(); }

  bool IsRunning() const { return write.valid(); }
  /// Whether the last write, here or at once, did not work.
  bool HasFailed() const { return hasFailed; }
  /// Replaces the file, once an earlier write has finished, and then its copy, if it has one.
  void Start(std::filesystem::path path, std::string text, std::filesystem::path copy = {});
  /// Replaces the file before it returns, and tells whether that worked.
  bool StoreNow(const std::filesystem::path& path, std::string_view text);
  /// Waits for the write, if there is one, and reports its failure. Call it before touching the file otherwise.
  void Finish();

 private:
  std::string fileName;
  std::future<void> write;
  bool hasFailed = false;
};
