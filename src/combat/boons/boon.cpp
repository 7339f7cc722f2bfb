/*
 * Turns a boon's data into what the player sees, and applies its stat changes. Placeholders in a
 * description name fields of the boon, which is written out as Json so that a path can be followed
 * through it; each number found is formatted and put into the text. Activating a boon attaches its
 * presets to the recipient's attributes, with the originator passed along.
 */
#include "combat/boons/boon.h"

#include <ranges>
#include <stdexcept>

#include "combat/attributes/agent_attributes.h"
#include "config/attributes/hero_speed.h"
#include "config/core/localize_utils.h"
#include "foundation/datalab/data_lab.h"
#include "foundation/logging/debug.h"

REGISTER_TYPE(AttributeBoon)
REGISTER_TYPE(AttributesBoon)

namespace {

// Without a slash, find gives npos and adding 1 wraps to 0, so the whole name is kept.
std::string NameInAtlas(const Sprite& sprite) { return sprite.Name().substr(sprite.Name().find('/') + 1); }

/// A path is a field's name, or leads into one: "attributeModifierPresets.1.amount". After "speed:" comes a flat bonus
/// to the move speed, which a player could not compare with the percentages of the others.
float NumberAt(Json value, std::string_view path) {
  if (constexpr std::string_view kSpeed = "speed:"; path.starts_with(kSpeed)) {
    return PercentOfHeroSpeed(NumberAt(std::move(value), path.substr(kSpeed.size())));
  }
  for (const auto part : std::views::split(path, '.')) {
    const std::string step(part.begin(), part.end());
    // An array is entered by index, so std::stoi throws on a step that does not start with a
    // number.
    value = Json(value.IsArray() ? value.At(std::stoi(step)) : value[step]);
  }
  if (!value.IsNumber()) throw std::invalid_argument(fmt::format("The boon has no number '{}'", path));
  return value.AsFloat();
}

}  // namespace

// This is a range test, so it relies on the base tiers standing together in the enum, from
// FireBase to PoisonBase.
bool Boon::IsBoonTierTagBase() const {
  return boonTierTag >= BoonTierTag::FireBase && boonTierTag <= BoonTierTag::PoisonBase;
}

bool Boon::IsBoonTierTagUpgrade() const {
  using enum BoonTierTag;
  return boonTierTag == FireUpgrade || boonTierTag == ColdUpgrade || boonTierTag == PoisonUpgrade ||
         boonTierTag == LightningUpgrade;
}

std::string Boon::GetLog() const {
  return fmt::format("{0} type: {1}, element: {2}, tier: {3}, rate: {4}", title, boonTypeTag, elementalTag, boonTierTag,
                     rate);
}

std::string Boon::LocalizedDescription() const {
  // The boon must already be owned by a shared_ptr for shared_from_this to work.
  const Json fields = ToJson(std::static_pointer_cast<Boon>(std::const_pointer_cast<Object>(shared_from_this())));
  std::string text = localizedDescription.Text();
  for (size_t open = text.find('{'); open != std::string::npos; open = text.find('{', open)) {
    size_t end = text.find('}', open);
    if (end == std::string::npos) break;
    std::string value = fmt::format("{}", NumberAt(fields, text.substr(open + 1, end - open - 1)));
    // A percent sign goes into the localized value too: in "{x}%" end moves from 2 to 3, and all
    // four characters are replaced. When the brace closes the text, end + 1 reads the string's
    // terminating null.
    if (text[end + 1] == '%') value += text[++end];
    text.replace(open, end + 1 - open, LocalizeUtils::GetLocalize("boon", "value", {value}));
  }
  return text;
}

std::string Boon::IconName() const { return NameInAtlas(icon); }
std::string Boon::CoverName() const { return NameInAtlas(cover); }

BoonViewItemData Boon::GetView(int stack) const {
  return {.icon = IconName(),
          .background = CoverName() + "_bg",
          .stack = stack,
          .title = LocalizedTitle(),
          .description = LocalizedDescription(),
          .isDuo = boonTypeTag == BoonTypeTag::Duo,
          .isSuper = boonTypeTag == BoonTypeTag::Super};
}

BoonPtr FindBoon(int boonId) {
  BoonPtr boon = DataLab::Get<Boon>(boonId);
  // Null is still returned after the error, so callers have to check for it.
  if (!boon) Debug::LogError(fmt::format("There is no boon {}", boonId));
  return boon;
}

void AttributeBoon::ActivateBoon(const Ref<IAgent>& originator, const Ref<IAgent>& recipient) const {
  recipient->Attributes()->AttachModifier(attributeModifierPreset, originator);
}

void AttributesBoon::ActivateBoon(const Ref<IAgent>& originator, const Ref<IAgent>& recipient) const {
  for (const auto& preset : attributeModifierPresets) recipient->Attributes()->AttachModifier(preset, originator);
}
