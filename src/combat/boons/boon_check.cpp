/*
 * Checks the data of every boon definition, so that a gap in it is reported as a failed asset
 * check with the boon's key and title.
 */
#include <fmt/format.h>

#include "combat/boons/boon.h"
#include "foundation/datalab/data_lab.h"
#include "platform/assets/asset_check.h"

namespace {

/// What would otherwise show only as a boon that is never offered, or that does nothing.
void CheckBoon(AssetCheck& check, const std::shared_ptr<Boon>& boon, const Json& commonFields) {
  const auto require = [&](bool holds, std::string_view problem) {
    if (!holds) check.Fail(fmt::format("boon {} ({})", boon->DbKey(), boon->title), problem);
  };
  require(boon->rate > 0 && boon->maxLevel > 0, "it needs a rate and a maxLevel");
  // The cover is tested first, because the third picture is found through its name: a cover "dash"
  // needs a sprite "dash_bg".
  require(boon->icon && boon->cover && Sprite::Find(boon->cover.Name() + "_bg"), "it lacks a picture");
  require(!boon->LocalizedTitle().empty() && !boon->LocalizedDescription().empty(), "it lacks a text");
  require(boon->quantityIdRequip < 1 || DataLab::Get<Boon>(boon->idRequip), "its idRequip is no boon");

  const Json fields = ToJson(boon);
  for (const auto& [name, value] : fields.Members()) {
    // Only fields that AttributesBoon lacks are tested here, since a shared field such as
    // worldUnlock may rightly be 0.
    if (!commonFields.Has(name)) require(!value.IsNull() && value != Json(0), name + " has no value");
  }
}

}  // namespace

ASSET_CHECK(Boons) {
  const Json commonFields = ToJson(AttributesBoon());
  for (const auto& boon : DataLab::GetAll<Boon>()) check.Try([&] { CheckBoon(check, boon, commonFields); });
}
