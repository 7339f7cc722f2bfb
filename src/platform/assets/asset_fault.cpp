/*
 * Turns an exception caught while an asset is read into a JsonError that names the file and field,
 * and records it. RethrowInAsset passes the current exception to Throw, which adds the location
 * and notes the message in the global AssetFaults before throwing. FollowedLength and PathOfValue
 * walk a Json tree instead, one measuring how far a path leads and the other finding the path to a
 * value.
 */
#include "platform/assets/asset_fault.h"

#include <fmt/format.h>

#include <algorithm>

#include "platform/assets/assets.h"
#include "platform/core/global.h"

namespace {

// A message reads "file: path: problem".
std::string_view FileIn(std::string_view message) { return message.substr(0, message.find(": ")); }
// Without a ": " rfind gives npos, and npos + 1 wraps to 0, so the whole message counts as the
// problem.
std::string_view ProblemIn(std::string_view message) { return message.substr(message.rfind(": ") + 1); }

[[noreturn]] void Throw(JsonError error, std::string_view key, std::string_view path) {
  if (!path.empty()) error.InMember(path);
  error.InFile(Assets::FileOf(key));
  std::vector<std::string>& known = Global<AssetFaults>().messages;
  const auto isLike = [&](std::string_view other) {
    return FileIn(other) == FileIn(error.what()) || ProblemIn(other) == ProblemIn(error.what());
  };
  if (std::ranges::none_of(known, isLike)) known.emplace_back(error.what());
  throw error;
}

/// Calls `visit` with each item or member, and with the step of a path that leads to it: "[2]" or ".cost".
template <class Visit>
void EachStep(const Json& json, Visit visit) {
  for (size_t index = 0; index < json.Size(); ++index) {
    if (json.IsArray()) {
      visit(fmt::format("[{}]", index), json.At(index));
    } else {
      visit("." + json.Members()[index].name, json.Members()[index].value);
    }
  }
}

// For ".rows[2].cost" the result is 8 when item 2 exists but has no "cost". The character after a
// step must open another step, so "row" does not match "rows". Names may contain dots, so several
// members can match and the longest wins.
size_t FollowSteps(const Json& json, std::string_view steps) {
  size_t longest = 0;
  EachStep(json, [&](const std::string& step, const Json& inner) {
    if (!steps.starts_with(step)) return;
    const std::string_view rest = steps.substr(step.size());
    if (rest.empty() || rest[0] == '.' || rest[0] == '[') {
      longest = std::max(longest, step.size() + FollowSteps(inner, rest));
    }
  });
  return longest;
}

std::string StepsTo(const Json& json, std::string_view value) {
  std::string steps;
  EachStep(json, [&](const std::string& step, const Json& inner) {
    if (!steps.empty()) return;
    const bool found = inner.IsString() ? inner.AsString() == value : inner.IsNumber() && inner.Dump() == value;
    if (const std::string rest = StepsTo(inner, value); found || !rest.empty()) steps = step + rest;
  });
  return steps;
}

}  // namespace

void RethrowInAsset(std::string_view key, std::string_view path) {
  try {
    throw;
  } catch (const JsonError& error) {
    Throw(error, key, path);
  } catch (const std::exception& error) {
    // Only the text survives here, so an AssetError goes on as a JsonError.
    Throw(JsonError(error.what()), key, path);
  }
}

size_t FollowedLength(const Json& json, std::string_view path) {
  return FollowSteps(json, fmt::format("{}{}", path.starts_with('[') ? "" : ".", path));
}

std::string PathOfValue(const Json& json, std::string_view value) {
  const std::string steps = StepsTo(json, value);
  return steps.substr(steps.starts_with('.'));
}
