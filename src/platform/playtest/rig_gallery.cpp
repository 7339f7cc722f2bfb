/*
 * Adds a gallery picture for each rig asset; the rig is loaded when its picture is saved.
 */
#include "platform/animation/contact_sheet.h"
#include "platform/animation/rig.h"
#include "platform/assets/assets.h"
#include "platform/playtest/gallery.h"

GALLERY(Rigs) {
  for (const std::string& key : Assets::KeysIn("rigs")) {
    gallery.Add(key, {}).save = [key](const auto& file) { SaveContactSheet(Assets::Load<Rig>(key), file); };
  }
}
