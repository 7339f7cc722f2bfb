#pragma once

#include <string>
#include <string_view>
#include <utility>

/// A field that names an asset. Nothing is loaded until the key is used; the asset checks see to it that it exists.
struct AssetRef {
  AssetRef() = default;
  AssetRef(std::string key) : key(std::move(key)) {}
  AssetRef(const char* key) : key(key) {}

  explicit operator bool() const { return !key.empty(); }
  operator std::string_view() const { return key; }
  bool operator==(const AssetRef&) const = default;

  std::string key;
};
