/*
 * Builds the question that lets the player choose between two saves, with the progress of both
 * below it.
 */
#include "meta/settings/two_saves.h"

#include "config/core/localize_utils.h"
#include "platform/text/format.h"

std::string CompareWith(const SaveProgress& copy) {
  const SaveProgress own = CloudSave::Progress();
  // Values go in by position, the copy's four and then this save's four, so the localized text
  // depends on this order.
  return "\n\n" + LocalizeUtils::GetLocalizeCommon(
                      "cloud_save_compared",
                      {copy.level, copy.world, copy.gems, copy.coins, own.level, own.world, own.gems, own.coins});
}

PopupYesNoData TwoSaves(const SaveProgress& copy) {
  const auto text = [](const char* key) { return LocalizeUtils::GetLocalizeCommon(key); };
  PopupYesNoData question(text("cloud_save_choice"), text("cloud_save_choice_desc") + CompareWith(copy), nullptr,
                          nullptr, text("take_cloud_save"), text("keep_this_save"));
  question.mustBeRead = true;
  return question;
}
