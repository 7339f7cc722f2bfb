/*
 * Lists a character's attributes in a popup, one line for each `AttributeType`, followed by
 * current health and experience. Initialize takes the character from the arguments and fills the
 * lines before the base class goes on opening the popup, so the figures are those of that moment.
 * Refresh first hides the existing lines, and Show then switches on or creates one at a time,
 * which lets labels be reused.
 */
#include "combat/actors/character.h"
#include "combat/attributes/agent_attributes.h"
#include "combat/boons/boon_ids.h"
#include "combat/boons/general_abilities.h"
#include "combat/vitals/agent_vitals.h"
#include "config/core/config_utils.h"
#include "config/heroes/hero_ingame_table.h"
#include "platform/assets/instantiate.h"
#include "platform/scene/transform.h"
#include "platform/text/format.h"
#include "platform/ui/label.h"
#include "ui/battle/time_freezing.h"
#include "ui/framework/windows/base_popup.h"

/// For developers, and so not translated: the live stats of a fighter who was tapped in battle, who is its argument.
class PopupCharacterInfo : public TimeFreezing<BasePopup> {
 public:
  static std::string GetStat(float value) { return value == 0 ? "0" : ToText(value, "####.##"); }

  Task<> Initialize(Args args) override {
    args.Read(character);
    Refresh();
    return BasePopup::Initialize(args);
  }

 private:
  void Refresh() {
    // Hidden before the check for a character, so that without one no lines from an earlier
    // filling remain.
    for (const Ref<Label>& line : textStats) line->Owner().SetActive(false);
    if (!character) return;

    const AgentAttributes& stats = *character->attributes;
    const AgentVitals& vitals = *character->vitals;
    textName->SetText(Format("{0}-{1}", stats.Owner().name, vitals.LifeId()));

    size_t line = 0;
    for (const AttributeType type : EnumValues<AttributeType>()) {
      const std::string value = GetStat(stats.GetModifiedValue(type));
      const std::optional<std::string> effective = WithBoons(type);
      // A modified value of 100 with a second figure of 120 ends in "100/120"; a stat without a
      // second figure shows 100 alone.
      Show(line++, effective ? Format("{0}: {1}/{2}", type, value, *effective) : Format("{0}: {1}", type, value));
    }
    const auto& levels = ConfigUtils::GetDatabase<HeroIngameScriptableObject>()->RequireLevelHero;
    // The same lookup as in the hero's panel, so both show the same requirement; a level past the
    // last row uses the last row.
    const int required = levels.at(std::min<size_t>(stats.GetLevel(), levels.size() - 1)).expRequire;
    Show(line++, Format("Current Health: {0}", GetStat(vitals.Health)));
    Show(line, Format("Exp: {0}/{1}", vitals.Experience, required));
  }

  /// The second figure of the stats that boons change without a modifier.
  std::optional<std::string> WithBoons(AttributeType type) const {
    const AgentAttributes& stats = *character->attributes;
    if (type == AttributeType::HealthMax) return GetStat(stats.GetMaxHealth());
    if (type == AttributeType::Attack) return GetStat(stats.GetAttack());
    if (type == AttributeType::MovementSpeed) return GetStat(stats.GetMoveSpeed());
    // Stats outside these four have no second figure.
    if (type != AttributeType::Defense) return std::nullopt;
    const auto boon = FindAbility<DefenseIncreaseAbility>(character);
    // Unlike the three above, this is the boon's bonus alone and not a total: a `BonusDefense` of
    // 5 at level 3 gives "15", and no boon gives "0".
    return ToText(boon ? boon->BonusDefense * BoonLevel(character, BoonIds::_12_DefenseIncrease) : 0.0f, "0");
  }

  void Show(size_t line, const std::string& text) {
    if (line == textStats.size()) textStats.push_back(Instantiate<Label>(textTemplate.key, {.parent = textParent}));
    textStats.at(line)->Owner().SetActive(true);
    textStats.at(line)->SetText(text);
  }

  Ref<Label> textName;
  AssetRef textTemplate;
  Ref<Transform> textParent;
  FIELDS(PopupCharacterInfo, textName, textTemplate, textParent)

  std::vector<Ref<Label>> textStats;
  Ref<Character> character;
};
REGISTER_COMPONENT(PopupCharacterInfo)
