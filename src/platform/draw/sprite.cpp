/*
 * Turns sprite names into shared pictures and remembers both the pictures and the sheets that they
 * come from. A name can mean a whole SVG, a part of one, an icon or a JSON entry that points to
 * another sprite, with a paint after a bar. Lookups by code, by JSON and by atlas all end in the
 * one global library. An unknown name gives an empty sprite from Find and an exception from Get.
 */
#include "platform/draw/sprite.h"

#include "platform/assets/asset_check.h"
#include "platform/assets/asset_fault.h"
#include "platform/assets/assets.h"
#include "platform/core/global.h"
#include "platform/draw/painter.h"
#include "platform/draw/picture_crew.h"
#include "platform/draw/svg.h"

namespace {

std::string Missing(std::string_view sprite) {
  const char* hint =
      sprite.starts_with("icon:") ? "; a new icon needs a build, which tells whether its name exists" : "";
  return fmt::format("there is no sprite \"{}\"{}", sprite, hint);
}

using PicturePtr = std::shared_ptr<const SvgPicture>;

constexpr std::string_view kFolder = "sprites/";
constexpr std::string_view kIconPrefix = "icon:";

/// An entry of a JSON sheet: another sprite's name, perhaps with a palette.
struct SheetEntry {
  std::string sprite;
  Palette palette;
  // `asset` is not among the fields because ReadSheet fills it in, for Follow to name the file at
  // fault.
  FIELDS(SheetEntry, sprite, palette)

  std::string asset;  // that lists it
};

// A plain string is just the other sprite's name. An object can add a palette.
void ReadJson(const Json& json, SheetEntry& entry, JsonReader& reader) {
  json.IsString() ? reader.Read(json, entry.sprite) : reader.ReadFields(json, entry);
}

/// NAME.svg, NAME.json and the JSON files in the folder NAME.
struct Sheet {
  // The empty key is the picture of the whole file. SpriteNames leaves it out.
  std::map<std::string, SvgPicture::Source> parts;
  std::map<std::string, SheetEntry> entries;
};

/// Defines the gradient that an SVG refers to as `url(#paint)`.
PicturePtr Painted(SvgPicture::Source source, const Paint& paint) {
  // The offset is 0 for the top or 1 for the bottom, as the gradient runs straight down.
  const auto stop = [](int offset, Color color) {
    return fmt::format(R"(<stop offset="{}" stop-color="#{}" stop-opacity="{:f}"/>)", offset, color.ToHexRgb(),
                       color.a);
  };
  // `source` is a copy, so the sheet's own markup stays unpainted for the next paint.
  source.markup = fmt::format(R"(<linearGradient id="paint" x1="0%" y1="0%" x2="0%" y2="100%">{}{}</linearGradient>{})",
                              stop(0, paint.top), stop(1, paint.bottom), source.markup);
  return std::make_shared<SvgPicture>(std::move(source));
}

class SpriteLibrary {
 public:
  // The key is the full name with its paint, so two paints of one part are two pictures from one
  // sheet. Unknown names are remembered as null and not searched for again. If Make throws,
  // nothing is stored here.
  PicturePtr Find(const std::string& name) {
    if (const auto found = pictures.find(name); found != pictures.end()) return found->second;
    PicturePtr picture = Make(name);
    PictureCrew::Measure(picture);
    return pictures[name] = std::move(picture);
  }

  // The reference stays valid while more sheets are added, because a std::map does not move its
  // elements. Make and Follow rely on this: they hold an entry of one sheet while Find may read
  // others.
  const Sheet& SheetNamed(const std::string& name) {
    if (const auto found = sheets.find(name); found != sheets.end()) return found->second;
    Sheet sheet = ReadSheet(name);
    return sheets[name] = std::move(sheet);
  }

 private:
  static Sheet ReadSheet(const std::string& name) {
    Sheet sheet;
    if (name.empty()) return sheet;
    const std::string own = std::string(kFolder) + name;
    if (name.starts_with(kIconPrefix)) {
      // Icons live outside the sprites folder: "icon:sword" is read from icons/sword.svg. An
      // unknown one leaves the sheet empty, which ends as a null picture.
      if (const std::string icon = "icons/" + name.substr(kIconPrefix.size()) + ".svg"; Assets::Exists(icon)) {
        sheet.parts = SvgPicture::Parse(Assets::ReadText(icon), name);
      }
      return sheet;
    }
    if (Assets::Exists(own + ".svg")) {
      sheet.parts = SvgPicture::Parse(Assets::ReadText(own + ".svg"), Assets::FileOf(own + ".svg"));
    }

    std::vector<std::string> lists = Assets::KeysIn(own);
    // The list beside the folder joins those in it, and all share one set of keys.
    if (Assets::Exists(own)) lists.push_back(own);
    for (const std::string& list : lists) {
      // An SVG in the folder is a sprite by its own path, which Make tries first.
      if (list.ends_with(".svg")) continue;
      std::map<std::string, SheetEntry> entries;
      Assets::ReadInto(list, entries);
      for (auto& [key, entry] : entries) {
        entry.asset = list;
        // A key may come from one place only, be it a part of the SVG or an entry of any list.
        // Otherwise the order of reading would decide which one is seen.
        if (sheet.parts.contains(key) || !sheet.entries.emplace(key, std::move(entry)).second) {
          throw std::runtime_error(fmt::format("The sprite \"{}/{}\" is defined twice", name, key));
        }
      }
    }
    return sheet;
  }

  // For "a/b|p" the path is "a/b" and the suffix "|p". If sprites/a/b.svg exists it wins.
  // Otherwise "b" is looked up in the sheet "a", first among the parts and then among the entries.
  // What is left is tried as a whole file, and null means that there is none.
  PicturePtr Make(const std::string& name) {
    const size_t bar = name.find('|');
    const std::string path = name.substr(0, bar), paintSuffix = bar == name.npos ? "" : name.substr(bar);
    // Parsed only once a picture is found. An entry passes the suffix on as text instead.
    const auto paint = [&] { return bar == name.npos ? Paint() : Paint::Parse(name.substr(bar + 1)); };
    const bool isFile = Assets::Exists(std::string(kFolder) + path + ".svg");
    if (const size_t slash = path.rfind('/'); slash != path.npos && slash + 1 < path.size() && !isFile) {
      const Sheet& sheet = SheetNamed(path.substr(0, slash));
      const std::string key = path.substr(slash + 1);
      if (sheet.parts.contains(key)) return Painted(sheet.parts.at(key), paint());
      if (sheet.entries.contains(key)) return Follow(name, key, sheet.entries.at(key), paintSuffix);
    }
    const Sheet& file = SheetNamed(path);
    return file.parts.contains("") ? Painted(file.parts.at(""), paint()) : nullptr;
  }

  PicturePtr Follow(const std::string& name, const std::string& key, const SheetEntry& entry,
                    const std::string& paintSuffix) {
    // A paint that was asked for replaces the entry's own: "a/b|p" asked for with "|q" becomes
    // "a/b|q", and without a suffix it stays "a/b|p".
    const std::string target =
        paintSuffix.empty() ? entry.sprite : entry.sprite.substr(0, entry.sprite.find('|')) + paintSuffix;
    // When the chain comes back to this name, Find returns this null and the lookup fails as a
    // missing sprite instead of recursing for ever. On success Find overwrites it.
    pictures[name] = nullptr;  // ends a circle of entries
    PicturePtr picture;
    try {
      picture = Find(target);
      if (!picture) throw std::runtime_error(Missing(target));
    } catch (...) {
      // Without this the placeholder would stay, and the next lookup would quietly give null
      // instead of the error.
      pictures.erase(name);
      RethrowInAsset(entry.asset, key);
    }
    // The target already has the palettes of its own entries, so those along a chain apply from
    // the far end to this one.
    return entry.palette.empty() ? picture : picture->Recoloured(entry.palette);
  }

  std::map<std::string, Sheet> sheets;
  std::unordered_map<std::string, PicturePtr> pictures;
};

}  // namespace

Sprite::Sprite(std::string name, PicturePtr picture) : name(std::move(name)), picture(std::move(picture)) {}

Sprite Sprite::Find(std::string_view name) {
  if (name.empty()) return {};
  PicturePtr picture = Global<SpriteLibrary>().Find(std::string(name));
  return picture ? Sprite(std::string(name), std::move(picture)) : Sprite();
}

// An empty name is no error: it gives the empty sprite.
Sprite Sprite::Get(std::string_view name) {
  Sprite sprite = Find(name);
  if (!sprite && !name.empty()) throw JsonError(Missing(name));
  return sprite;
}

Sprite Sprite::Recoloured(const Palette& palette) const {
  return picture && !palette.empty() ? Sprite(name, picture->Recoloured(palette)) : *this;
}

Rect Sprite::Bounds() const { return picture ? picture->Bounds() : Rect{}; }
Vec2 Sprite::Size() const { return Bounds().Size(); }
// 1 for an empty sprite, because WorldBounds divides by it.
float Sprite::PixelsPerUnit() const { return picture ? picture->source.pixelsPerUnit : 1; }
Vec2 Sprite::Border() const { return picture ? picture->source.border : Vec2(0); }

// Pixels to world units: 200 pixels at 100 per unit are 2 units wide.
Rect Sprite::WorldBounds() const {
  const Rect bounds = Bounds();
  const float scale = 1 / PixelsPerUnit();
  return {bounds.x * scale, bounds.y * scale, bounds.width * scale, bounds.height * scale};
}

void ReadJson(const Json& json, Sprite& sprite, JsonReader& reader) {
  SheetEntry entry;
  // A JSON null leaves the entry's name empty, which gives an empty sprite even to a strict
  // reader. For an unknown name the strict reader throws and the other carries on with an empty
  // sprite.
  if (!json.IsNull()) reader.Read(json, entry);
  sprite = (reader.IsStrict() ? Sprite::Get(entry.sprite) : Sprite::Find(entry.sprite)).Recoloured(entry.palette);
}

Json WriteJson(const Sprite& sprite, JsonWriter& writer) { return sprite.Name(); }

// The name ends at the first dot of the key. AfterLoad then makes sure that such a sheet has
// something in it.
SpriteAtlas::SpriteAtlas(std::string_view key) : name(key.substr(0, key.find('.'))) { AfterLoad(); }

void SpriteAtlas::AfterLoad() const {
  const Sheet& sheet = Global<SpriteLibrary>().SheetNamed(name);
  if (sheet.parts.empty() && sheet.entries.empty())
    throw JsonError(fmt::format("there is no sprite atlas \"{}\"", name));
}

Sprite SpriteAtlas::GetSprite(std::string_view spriteName) const {
  return Sprite::Find(fmt::format("{}/{}", name, spriteName));
}

// Parts come before entries, each group sorted by key as the maps are.
std::vector<std::string> SpriteAtlas::SpriteNames() const {
  const Sheet& sheet = Global<SpriteLibrary>().SheetNamed(name);
  std::vector<std::string> names;
  for (const auto& [key, part] : sheet.parts) {
    if (!key.empty()) names.push_back(key);
  }
  for (const auto& [key, entry] : sheet.entries) names.push_back(key);
  return names;
}

ASSET_CHECK(Sprites) {
  check.Each(kFolder, [](const std::string& key) {
    const std::string name = key.substr(kFolder.size());
    if (key.ends_with(".svg")) {
      // Reading the sheet parses the SVG and also finds keys that its lists define twice.
      Global<SpriteLibrary>().SheetNamed(name.substr(0, name.rfind('.')));
    } else {
      // Getting each entry follows it to its target, so a broken reference or a circle is
      // reported.
      for (const JsonMember& entry : Assets::LoadJson(key).Members()) Sprite::Get(name + "/" + entry.name);
    }
  });
  check.Each("atlases", [](const std::string& key) { Assets::Load<SpriteAtlas>(key); });
  check.Resolve("sprite", [](const std::string& name) { return static_cast<bool>(Sprite::Find(name)); });
}
