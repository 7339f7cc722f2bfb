#include "platform/assets/assets.h"
#include "platform/draw/painter.h"

Paint Paint::Parse(std::string_view text) {
  std::string_view colors = text;
  if (!text.starts_with('#')) {
    if (const Json* named = Assets::LoadJson("draw/paints").Find(text)) colors = named->AsString();
  }
  const size_t comma = colors.find(',');
  const std::optional<Color> top = Color::FromHtml(colors.substr(0, comma));
  const std::optional<Color> bottom = comma == colors.npos ? top : Color::FromHtml(colors.substr(comma + 1));
  if (!top || !bottom) throw JsonError(fmt::format("\"{}\" is neither a colour nor a paint", text));
  return {*top, *bottom};
}

Color Paint::At(float height) const { return Math::Lerp(bottom, top, height); }

void ReadJson(const Json& json, Paint& paint, JsonReader& reader) {
  if (!json.IsArray()) {
    paint = Paint::Parse(json.AsString());
  } else if (json.Size() == 2) {
    paint = {Paint::Parse(json.At(0).AsString()).top, Paint::Parse(json.At(1).AsString()).bottom};
  } else {
    json.Expected("a top and a bottom colour");
  }
}

Json WriteJson(const Paint& paint, JsonWriter& writer) {
  return fmt::format("#{},#{}", paint.top.ToHexRgba(), paint.bottom.ToHexRgba());
}
