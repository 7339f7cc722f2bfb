/*
 * Sets a label's font family from the string table at the start and on each change of language,
 * with a material to match.
 */
#include "ui/framework/widgets/localized_font.h"

#include "config/core/localize_utils.h"
#include "config/setup/game_setup.h"
#include "platform/draw/fonts.h"
#include "platform/ui/label.h"

REGISTER_COMPONENT(LocalizedFontComponent)

void LocalizedFontComponent::OnStart() {
  if (!label) label = GetComponent<Label>();
  // A copy of the label's first material: later ones are derived from it, not from one another.
  defaultMaterial = std::make_shared<Material>(label->material);
  Global<StringTables>().localeChanged.Subscribe(this, &LocalizedFontComponent::FollowLocale);
  FollowLocale();
}

void LocalizedFontComponent::FollowLocale() { UpdateAsset(LocalizeUtils::GetLocalize(tableReference, primaryFontKey)); }

void LocalizedFontComponent::UpdateAsset(const std::string& family) {
  // Before OnStart there is no default material, and the call does nothing.
  if (!defaultMaterial || family == appliedFamily) return;
  appliedFamily = family;
  TextStyle style = label->Style();
  style.font = family;
  label->SetStyle(style);
  label->material = *GameSetup::Instance()->GetMaterial(defaultMaterial, Font::Get(family, style.bold));
}
