// How colours, rectangles and curves are written in assets and saves.

#include "platform/data/fields.h"
#include "platform/math/color.h"
#include "platform/math/curve.h"
#include "platform/math/rect.h"

namespace {

// The field lists live here so that the maths headers need not include the data layer.
struct ColorFields : Color {
  FIELDS(ColorFields, r, g, b, a)
};
struct RectFields : Rect {
  FIELDS(RectFields, x, y, width, height)
};
struct BoundsFields : Bounds {
  FIELDS(BoundsFields, center, size)
};

// Copies `value` into the base part of Fields, reads into that copy and assigns the base part
// back. The reader therefore starts from the current contents, and `value` keeps them if Read
// throws, because the assignment comes last.
template <class Fields, class T>
void ReadAs(const Json& json, T& value, JsonReader& reader) {
  Fields fields{value};
  reader.Read(json, fields);
  value = fields;
}

std::vector<CurveKey> ReadKeys(const Json& list) {
  std::vector<CurveKey> keys;
  for (const Json& key : list.Items()) {
    const size_t count = key.Size();
    if (!key.IsArray() || count < 2 || count > 4) key.Expected("[time, value] with up to two tangents");
    const auto at = [&](size_t index) { return key.At(index).AsFloat(); };
    // Two numbers leave both tangents at 0, a third serves as both, and a fourth sets the outgoing
    // one apart: [0, 1, 2] gives tangents 2 and 2, while [0, 1, 2, 5] gives 2 and 5.
    keys.push_back({at(0), at(1), count > 2 ? at(2) : 0, count > 2 ? at(count - 1) : 0});
  }
  return keys;
}

}  // namespace

void ReadJson(const Json& json, Color& value, JsonReader& reader) {
  if (json.IsString()) {
    const std::optional<Color> color = Color::FromHtml(json.AsString());
    if (!color) json.Expected("a colour such as \"#ff7a2b\"");
    value = *color;
    return;
  }
  if (json.IsArray()) {
    if (json.Size() < 3) json.Expected("[r, g, b] or [r, g, b, a]");
    // Clears the earlier colour first, so that [r, g, b] cannot pick up its alpha. An object is
    // read over the current value instead.
    value = Color();
  }
  ReadAs<ColorFields>(json, value, reader);
}

void ReadJson(const Json& json, Rect& value, JsonReader& reader) { ReadAs<RectFields>(json, value, reader); }

void ReadJson(const Json& json, Bounds& value, JsonReader& reader) { ReadAs<BoundsFields>(json, value, reader); }

// The object form needs "linear" as its sole key and passes its list to Curve::Straight, whereas a
// bare list goes to the Curve constructor. Null resets to a default curve.
void ReadJson(const Json& json, Curve& value, JsonReader& reader) {
  if (json.IsNumber()) {
    value = Curve::Constant(json.AsFloat());
  } else if (json == "linear") {
    value = Curve::Linear();
  } else if (json == "ease") {
    value = Curve::EaseInOut();
  } else if (json.Has("linear") && json.Size() == 1) {
    value = Curve::Straight(ReadKeys(json.At("linear")));
  } else if (json.IsArray()) {
    value = Curve(ReadKeys(json));
  } else if (json.IsNull()) {
    value = Curve();
  } else {
    json.Expected("a curve: a number, \"linear\", \"ease\" or a list of keys");
  }
}

Json WriteJson(const Color& value, JsonWriter& writer) { return writer.Write(ColorFields{value}); }

Json WriteJson(const Rect& value, JsonWriter& writer) { return writer.Write(RectFields{value}); }

Json WriteJson(const Bounds& value, JsonWriter& writer) { return writer.Write(BoundsFields{value}); }

// Writes four numbers per key in the order ReadKeys takes them, so the tangents survive a round
// trip. Short forms do not: a curve read from "ease" is saved as a list of keys.
Json WriteJson(const Curve& value, JsonWriter& writer) {
  Json keys = Json::Array();
  for (const CurveKey& key : value.Keys()) keys.Push(Json::Array({key.time, key.value, key.inTangent, key.outTangent}));
  return keys;
}
