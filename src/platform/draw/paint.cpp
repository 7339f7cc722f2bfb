/*
 * Reads and writes paints as text or JSON: one colour, two with a comma between, or a name listed
 * under draw/paints. Parse looks a name up first and hands everything else to ParseColors, which
 * throws on what it can't read. A JSON pair is parsed entry by entry.
 */
#include "platform/assets/asset_fault.h"
#include "platform/assets/assets.h"
#include "platform/draw/painter.h"

namespace {

constexpr std::string_view kPaintsKey = "draw/paints";

Paint ParseColors(std::string_view text) {
  const size_t comma = text.find(',');
  const std::optional<Color> top = Color::FromHtml(text.substr(0, comma));
  const std::optional<Color> bottom = comma == text.npos ? top : Color::FromHtml(text.substr(comma + 1));
  if (!top || !bottom) throw JsonError(fmt::format("\"{}\" is neither a colour nor a paint", text));
  return {*top, *bottom};
}

}  // namespace

Paint Paint::Parse(std::string_view text) {
  const Json* named = text.starts_with('#') ? nullptr : Assets::LoadJson(kPaintsKey).Find(text);
  return named ? InAsset(kPaintsKey, text, [&] { return ParseColors(named->AsString()); }) : ParseColors(text);
}

Color Paint::At(float height) const { return Math::Lerp(bottom, top, height); }

void ReadJson(const Json& json, Paint& paint, JsonReader& reader) {
  if (!json.IsArray()) {
    paint = Paint::Parse(json.AsString());
  } else if (json.Size() == 2) {
    // Each entry may itself be a paint, of which only the matching half is used.
    paint = {Paint::Parse(json.At(0).AsString()).top, Paint::Parse(json.At(1).AsString()).bottom};
  } else {
    json.Expected("a top and a bottom colour");
  }
}

Json WriteJson(const Paint& paint, JsonWriter& writer) {
  return fmt::format("#{},#{}", paint.top.ToHexRgba(), paint.bottom.ToHexRgba());
}
