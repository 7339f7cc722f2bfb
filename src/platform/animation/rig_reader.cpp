/*
 * Builds a `Rig` from its JSON, in two stages. `LayOver` first folds the file and all its bases
 * into one document, then `ReadRig` walks the sections of that and appends to the rig. Names
 * become indexes into what has been read so far, so bones must come before slots, and a skin
 * before those that build on it. The rest pose and the clips wait until the lists of bones and
 * slots are final.
 */
#include "platform/animation/clip_reader.h"
#include "platform/animation/reading.h"
#include "platform/animation/rig.h"
#include "platform/assets/assets.h"

using detail::ReadItems, detail::ReadMembers, detail::ReadOneOrMany, detail::Unknown;

namespace {

// The file itself has depth 0, so a chain of 16 bases passes and a 17th throws. This limit is also
// what ends a circle of bases.
constexpr int kMaxBases = 16;

// A bone as the file has it, with names for indexes and y down. The default sway has no degrees
// but a period of 1, so a bone without one passes the check in `ReadBone`.
struct BoneEntry {
  std::string parent;
  Vec2 at{0};
  std::string turnsWith;
  float trails = 0;
  Vec3 sway{0, 1, 0};
  // When set, this bone is the lower one of a limb and its parent the upper.
  std::string reaches;
  bool bendsBack = false;
  FIELDS(BoneEntry, parent, at, turnsWith, trails, sway, reaches, bendsBack)
};

struct SlotEntry {
  std::string name;
  std::string bone;
  std::vector<std::string> bends;
  float smear = 0;
  std::string behind;
  FIELDS(SlotEntry, name, bone, bends, smear, behind)
};

/// Lays one file over those that it builds on. Bones are merged field by field; poses, clips and skins by name.
void LayOver(Json& merged, const Json& file, int depth = 0) {
  if (depth > kMaxBases) throw JsonError("the rig is its own base");
  if (const Json* bases = file.Find("base")) {
    // Bases go in before the file's own sections, so that the file wins over them, and a later
    // base wins over an earlier one.
    ReadOneOrMany(*bases, [&](const Json& key) { LayOver(merged, Assets::LoadJson(key.AsString()), depth + 1); });
  }
  ReadMembers(file, [&](const std::string& section, const Json& value) {
    if (section == "poses" || section == "clips" || section == "skins") {
      Json& entries = merged[section];
      ReadMembers(value, [&](const std::string& name, Json entry) {
        // A clip may extend the inherited clip of its own name. The old one then moves to a hidden
        // name, or the new one would be its own base. The count keeps those names apart when
        // several layers do this: with 3 entries the name ends in "walk 3", and the next layer
        // finds 4.
        if (section == "clips" && std::as_const(entry)["base"] == Json(name) && entries.Has(name)) {
          const std::string inherited = fmt::format("{}{} {}", kHiddenClip, name, entries.Size());
          entries[inherited] = Json(entries.At(name));
          entry["base"] = inherited;
        }
        entries[name] = std::move(entry);
      });
    } else if (section == "moreSlots") {
      // These go after the slots gathered so far. An entry's `behind` can still put it further
      // back when `ReadSlot` runs.
      ReadItems(value, [&](const Json& slot) { merged["slots"].Push(slot); });
    } else if (section != "base") {
      merged[section].Merge(value);
    }
  });
}

// Knows only the bones read so far, so a bone that names a later one, or itself, is refused. That
// keeps parents ahead of their children in the list.
int BoneNamed(const Rig& rig, const std::string& name) {
  if (rig.FindBone(name) < 0) throw Unknown("bone", name);
  return rig.FindBone(name);
}

void ReadBone(const std::string& name, const Json& json, Rig& rig) {
  const auto entry = FromJson<BoneEntry>(json, JsonStyle::Asset);
  const auto earlier = [&](const std::string& other) { return other.empty() ? -1 : BoneNamed(rig, other); };
  const int parent = earlier(entry.parent);
  if (entry.sway.y <= 0) throw JsonError("a sway needs a period");
  if (!entry.reaches.empty()) {
    const int target = earlier(entry.reaches);
    // A parent of -1 fails here too, so a limb always has an upper bone.
    if (target >= parent) throw JsonError("what a limb reaches must be listed before both of its bones");
    // The size is the index that this bone is about to get, so the limb must be added before the
    // bone is.
    rig.limbs.push_back({parent, static_cast<int>(rig.bones.size()), target, entry.bendsBack});
  }
  rig.bones.push_back({name, parent, {entry.at.x, -entry.at.y}, earlier(entry.turnsWith), entry.trails, entry.sway});
}

void ReadSlot(const Json& json, Rig& rig) {
  SlotEntry entry;
  if (json.IsString()) {
    // The short form is "glove@hand". Without an "@", `at` is `npos` and `at + 1` wraps round to
    // 0, so "hand" gives both the slot and its bone that name.
    const size_t at = json.AsString().find('@');
    entry.name = json.AsString().substr(0, at);
    entry.bone = json.AsString().substr(at + 1);
  } else {
    FromJson(json, entry, JsonStyle::Asset);
    if (entry.bone.empty()) entry.bone = entry.bends.empty() ? entry.name : entry.bends.front();
  }
  if (entry.bends.size() == 1) throw JsonError("bending takes at least two bones");
  Rig::Slot slot{entry.name, BoneNamed(rig, entry.bone), {}, entry.smear};
  for (const std::string& bone : entry.bends) slot.bends.push_back(BoneNamed(rig, bone));
  // Taking the place of the slot named pushes that one towards the front: with a, b and c, a slot
  // behind b goes in at 1. Indexes of slots shift with this, so none may be kept until all are
  // read.
  const int place = entry.behind.empty() ? static_cast<int>(rig.slots.size()) : rig.FindSlot(entry.behind);
  if (place < 0) throw Unknown("slot", entry.behind);
  rig.slots.insert(rig.slots.begin() + place, std::move(slot));
}

void AddSheet(const std::string& key, Skin& skin) {
  try {
    const SpriteAtlas sheet(key);
    for (const std::string& part : sheet.SpriteNames()) skin.parts[part] = sheet.GetSprite(part);
  } catch (const std::runtime_error& error) {
    throw JsonError(error.what());
  }
}

// The fields act in turn on one set of parts, so `without` removes only what is there by then. The
// palette waits for the end and recolours inherited parts too, on top of their own skin's palette.
void ReadSkin(const std::string& name, const Json& json, Rig& rig) {
  Skin skin{name};
  Palette palette;
  ReadMembers(json.IsObject() ? json : Json::Object({{"art", json}}), [&](const std::string& field, const Json& value) {
    if (field == "art") {
      ReadOneOrMany(value, [&](const Json& key) { AddSheet(key.AsString(), skin); });
    } else if (field == "base") {
      ReadOneOrMany(value, [&](const Json& base) {
        if (!rig.FindSkin(base.AsString())) throw Unknown("skin", base.AsString());
        skin.Add(rig.GetSkin(base.AsString()));
      });
    } else if (field == "without") {
      ReadOneOrMany(value, [&](const Json& part) { skin.parts.erase(part.AsString()); });
    } else if (field == "palette") {
      FromJson(value, palette, JsonStyle::Asset);
    } else {
      throw Unknown("field", field);
    }
  });
  if (!palette.empty()) {
    for (auto& [part, sprite] : skin.parts) sprite = sprite.Recoloured(palette);
  }
  rig.skins.push_back(std::move(skin));
}

void MakeRestPose(Rig& rig) {
  for (size_t bone = 0; bone < rig.bones.size(); ++bone) rig.restPose.insert(rig.restPose.end(), {0, 0, 0, 1, 1});
  // The extra round, by `<=`, makes the channels of the whole figure. Two bones and three slots
  // give 10 + 20 values, and `FigureChannel` is 25. Each slot starts with the part of its own
  // index, which is why `partNames` must begin with the slots' names in the same order.
  for (size_t slot = 0; slot <= rig.slots.size(); ++slot) {
    rig.restPose.insert(rig.restPose.end(), {1, 1, 1, 1, static_cast<float>(slot)});
  }
  for (const Rig::Slot& slot : rig.slots) rig.partNames.push_back(slot.name);
}

void ReadRig(const Json& json, Rig& rig) {
  // The sections are read in this order, wherever the files have them.
  Json merged = Json::Object({{"bones", Json::Object()}, {"slots", Json::Array()}, {"skins", Json::Object()}});
  LayOver(merged, json);

  // The readers append, so they need an empty rig. One that fails midway leaves it partly filled.
  rig = {};
  ReadMembers(merged, [&](const std::string& section, const Json& value) {
    if (section == "pixelsPerUnit") {
      rig.pixelsPerUnit = value.AsFloat();
    } else if (section == "bones") {
      ReadMembers(value, [&](const std::string& name, const Json& bone) { ReadBone(name, bone, rig); });
    } else if (section == "slots") {
      ReadItems(value, [&](const Json& slot) { ReadSlot(slot, rig); });
    } else if (section == "skins") {
      ReadMembers(value, [&](const std::string& name, const Json& skin) { ReadSkin(name, skin, rig); });
    } else if (section == "skin") {
      ReadOneOrMany(value, [&](const Json& name) {
        if (!rig.FindSkin(name.AsString())) throw Unknown("skin", name.AsString());
        rig.initialSkins.push_back(name.AsString());
      });
    } else if (section != "poses" && section != "clips") {
      throw Unknown("field", section);
    }
  });
  MakeRestPose(rig);
  ReadClips(std::as_const(merged)["poses"], std::as_const(merged)["clips"], rig);
}

}  // namespace

// Merging loses track of which file a value came from. After a failure each direct base is
// therefore loaded alone: if one throws, its error replaces the first, and if all load, the first
// is thrown again.
void ReadJson(const Json& json, Rig& rig, JsonReader&) {
  try {
    ReadRig(json, rig);
  } catch (...) {
    // A fault that lies in a base is that file's to report.
    ReadMembers(json, [](const std::string& section, const Json& value) {
      if (section != "base") return;
      ReadOneOrMany(value, [](const Json& key) {
        if (!Assets::Exists(key.AsString())) throw Unknown("rig", key.AsString());
        Assets::Load<Rig>(key.AsString());
      });
    });
    throw;
  }
}
