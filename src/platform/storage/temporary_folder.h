#pragma once

#include <filesystem>

/// A new, empty folder that is removed, with all that is in it, when this goes.
class TemporaryFolder {
 public:
  TemporaryFolder();
  TemporaryFolder(const TemporaryFolder&) = delete;
  ~TemporaryFolder();

  const std::filesystem::path& Path() const { return path; }

 private:
  std::filesystem::path path;
};
