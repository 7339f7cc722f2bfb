// The one file that includes the JSON library, whose header is slow to compile.
#include <fmt/format.h>

#include <nlohmann/json.hpp>

#include "platform/data/untrusted_json.h"

namespace {

/// Builds a Json value from the parser's events.
class JsonBuilder final : public nlohmann::json::json_sax_t {
 public:
  // mostValues counts nulls, scalars, arrays and objects, the root included, but not member names.
  // With a limit of 2, [1,2] fails at its second number.
  explicit JsonBuilder(bool uniqueNames, size_t mostValues = SIZE_MAX)
      : uniqueNames(uniqueNames), valuesLeft(mostValues) {}

  // The result of sax_parse is not looked at, because bad text leaves through the exceptions
  // thrown in parse_error and Fail. The root is moved out, so a builder serves for one text.
  Json Build(std::string_view text) {
    nlohmann::json::sax_parse(text.data(), text.data() + text.size(), this, nlohmann::json::input_format_t::json,
                              /*strict=*/true, /*ignore_comments=*/true);
    return std::move(root);
  }

  bool null() override { return Add(nullptr); }
  bool boolean(bool value) override { return Add(value); }
  bool number_integer(int64_t value) override { return Add(value); }
  bool number_unsigned(uint64_t value) override { return Add(value); }
  bool number_float(double value, const std::string&) override { return Add(value); }
  bool string(std::string& value) override { return Add(value); }
  bool binary(binary_t&) override { return false; }
  bool start_object(size_t) override { return Open(Json::Object()); }
  bool start_array(size_t) override { return Open(Json::Array()); }
  bool end_object() override { return Close(); }
  bool end_array() override { return Close(); }

  bool key(std::string& name) override {
    Json& object = *open[depth - 1];
    // The path stops one level short, as the last member of the innermost object is still the one
    // before this name. In {"a":{"b":1,"b":2}} the path is "a", and the problem names "b".
    if (uniqueNames && object.Has(name)) Fail(fmt::format("\"{}\" is given twice", name), depth - 1);
    // The member starts out as null, and the value event that follows fills it through NextSlot.
    object.Members().push_back({name, Json()});
    return true;
  }

  bool parse_error(size_t, const std::string&, const nlohmann::json::exception& error) override {
    const std::string_view message = error.what();
    const std::string problem(message.substr(message.find("] ") + 2));  // without the library's error code
    // A number that is too large is the one error that comes without a line and a column.
    if (depth == 0 || !dynamic_cast<const nlohmann::json::out_of_range*>(&error)) throw JsonError(problem);
    // A failed number in an array has no item yet. Adding one makes Fail count it, so that
    // [1,1e999] reports item 1 and not item 0.
    NextSlot();
    Fail(problem, depth);
  }

 private:
  Json& NextSlot() {
    if (valuesLeft-- == 0) throw JsonError("too many values");
    if (depth == 0) return root;
    Json& parent = *open[depth - 1];
    return parent.IsArray() ? parent.Items().emplace_back() : parent.Members().back().value;
  }

  bool Add(Json value) {
    NextSlot() = std::move(value);
    return true;
  }

  bool Open(Json container) {
    // This also keeps `depth` a valid index into `open`.
    if (depth == Json::kMaxDepth) throw JsonError("nested too deeply");
    Json& slot = NextSlot() = std::move(container);
    open[depth++] = &slot;
    return true;
  }

  bool Close() {
    --depth;
    return true;
  }

  /// With the path through the outermost `levels` of what is open.
  [[noreturn]] void Fail(std::string problem, int levels) const {
    JsonError error(std::move(problem));
    // Goes from the inside out, since each step is put in front of the path so far.
    for (int level = levels - 1; level >= 0; --level) {
      const Json& parent = *open[level];
      parent.IsArray() ? error.InItem(parent.Size() - 1) : error.InMember(parent.Members().back().name);
    }
    throw error;
  }

  bool uniqueNames;
  size_t valuesLeft;
  Json root;
  // The containers that are still open, outermost first. The pointers hold because only the
  // innermost one grows, and nothing inside it is open then.
  Json* open[Json::kMaxDepth]{};
  int depth = 0;
};

}  // namespace

Json Json::Parse(std::string_view text) { return JsonBuilder(false).Build(text); }

Json Json::ParseStrict(std::string_view text) { return JsonBuilder(true).Build(text); }

Json ParseUntrusted(std::string_view text, size_t mostValues) { return JsonBuilder(false, mostValues).Build(text); }
