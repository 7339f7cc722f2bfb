#include "meta/settings/two_saves.h"

#include "config/core/localize_utils.h"

PopupYesNoData TwoSaves(const SaveProgress& copy) {
  const SaveProgress own = CloudSave::Progress();
  const auto text = [](const char* key, const TextArgs& args = {}) {
    return LocalizeUtils::GetLocalizeCommon(key, args);
  };
  const bool areEven = copy.level == own.level && copy.world == own.world;
  return {text("cloud_save_choice"),
          areEven ? text("cloud_save_choice_even", {copy.gems, copy.coins, own.gems, own.coins})
                  : text("cloud_save_choice_desc", {copy.level, copy.world, own.level, own.world}),
          nullptr,
          nullptr,
          text("load_cloud_save"),
          text("keep_this_save")};
}
