/*
 * Keeps the hero's panel in step with the agent's vitals and attributes through three
 * subscriptions held in `binding`. Init binds them to the hero, loads the level table and draws
 * once; after that the events redraw. A change of experience redraws the health too, while a
 * change of health or of `HealthMax` redraws the health alone. Until the table is loaded, both
 * drawing methods return without touching the widgets.
 */
#include "ui/battle/hud/player_panel.h"

#include "combat/attributes/agent_attributes.h"
#include "combat/vitals/agent.h"
#include "combat/vitals/agent_vitals.h"
#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/heroes/hero_ingame_table.h"
#include "foundation/helpers/number_extensions.h"
#include "platform/scene/transform.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "ui/framework/icons/item_icons.h"

REGISTER_COMPONENT(UIBattlePlayerInfor)

void UIBattlePlayerInfor::Init(Ref<IAgent> hero, int heroId, std::string playerName) {
  agent = std::move(hero);
  binding.Clear();
  binding += agent->Vitals()->OnHealthChanged.Subscribe(this, &UIBattlePlayerInfor::OnHealthChanged);
  binding += agent->Vitals()->OnExperienceChanged.Subscribe(this, &UIBattlePlayerInfor::OnExperienceChanged);
  binding += agent->Attributes()->OnAttributeChanged.Subscribe(this, &UIBattlePlayerInfor::HandleOnHealthChange);
  SetInfor(heroId);
  m_TextName->SetText(std::move(playerName));
  // The table must be in place before the first draw, which would otherwise return early and leave
  // the panel blank.
  _heroIngameLocalData = ConfigUtils::GetDatabase<HeroIngameScriptableObject>();
  OnExperienceChanged();
}

UIBattlePlayerInfor& UIBattlePlayerInfor::SetInfor(int heroId) {
  m_IconHero->sprite = Utils::GetHeroIcon(heroId);
  return *this;
}

void UIBattlePlayerInfor::UpdateHeroInfo(float health, float maxHealth) {
  if (!_heroIngameLocalData) return;
  // Health 150 of 200 gives a scale of 0.75. Health above the maximum stops at 1, and a maximum of
  // 0 empties the bar instead of dividing by zero.
  m_HpProgress->GetTransform().SetLocalScale({maxHealth > 0 ? std::min(health / maxHealth, 1.0f) : 0, 1, 1});
  m_TextHealth->SetText(
      LocalizeUtils::GetProcess(NumberExtensions::FormatNumber(health), NumberExtensions::FormatNumber(maxHealth)));
}

void UIBattlePlayerInfor::OnExperienceChanged() {
  if (!_heroIngameLocalData) return;
  const int level = agent->Attributes()->GetLevel();
  const auto& rows = _heroIngameLocalData->RequireLevelHero;
  // A level past the table's end uses the last row: with 10 rows, level 12 reads row 9.
  const int required = rows.at(std::min<size_t>(level, rows.size() - 1)).expRequire;
  m_ExpProgress->GetTransform().SetLocalScale({static_cast<float>(agent->Vitals()->GetExperience()) / required, 1, 1});
  m_Level->SetText(LocalizeUtils::GetLevel(std::to_string(level + 1)));
  OnHealthChanged();
}

void UIBattlePlayerInfor::OnHealthChanged() {
  UpdateHeroInfo(agent->Vitals()->GetHealth(), agent->Attributes()->GetMaxHealth());
}

void UIBattlePlayerInfor::HandleOnHealthChange(AttributeType type) {
  if (type == AttributeType::HealthMax) OnHealthChanged();
}
