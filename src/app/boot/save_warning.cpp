/*
 * Puts up a notice while saving is in trouble. Watch makes a lasting subscription that creates a
 * notice when trouble begins, and the notice itself listens for the end and then destroys its
 * object.
 */
#include "app/boot/save_warning.h"

#include "domain/player/save_trouble.h"
#include "platform/assets/instantiate.h"
#include "platform/core/bus.h"
#include "platform/playtest/gallery.h"
#include "platform/scene/scenes.h"

REGISTER_COMPONENT(SaveWarning)

void SaveWarning::Watch() {
  Bus::Subscribe<SaveTrouble>([](const SaveTrouble& trouble) {
    if (trouble.hasBegun) Instantiate<SaveWarning>("SaveWarning");
  });
}

void SaveWarning::OnCreate() {
  // Trouble can outlast a scene, so a scene load must not take the notice away.
  Scenes::KeepAcrossLoads(Owner());
  Bus::Subscribe<SaveTrouble>(this, [this](const SaveTrouble& trouble) {
    if (!trouble.hasBegun) Owner().Destroy();
  });
}

GALLERY(SaveWarning) {
  for (const char* key : {"SaveWarning", "StartFailure"}) gallery.Add(key, [key](Playtest&) { Instantiate(key); });
}
