#pragma once

#include <filesystem>
#include <span>

/// A file whose content can be read like memory. Only the parts that are used take any.
class MappedFile {
 public:
  explicit MappedFile(const std::filesystem::path& path);
  MappedFile(const MappedFile&) = delete;
  ~MappedFile();

  std::span<const std::byte> Content() const { return content; }

 private:
  std::span<const std::byte> content;
};
