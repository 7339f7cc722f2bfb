#pragma once

#include "platform/core/event.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class HeroIngameScriptableObject;
class IAgent;
class Image;
class Label;
enum class AttributeType;

/// The corner of the battle screen with the hero's portrait, health, level and experience.
class UIBattlePlayerInfor : public Component {
 public:
  /// Lets go of the hero that it showed before.
  void Init(Ref<IAgent> hero, int heroId, std::string playerName);
  UIBattlePlayerInfor& SetInfor(int heroId);
  void UpdateHeroInfo(float health, float maxHealth);
  void OnExperienceChanged();
  void OnHealthChanged();

 private:
  void HandleOnHealthChange(AttributeType type);

  // The two bars fill by their scale.
  Ref<Image> m_ExpProgress;
  Ref<Image> m_HpProgress;
  Ref<Label> m_TextName;
  Ref<Label> m_TextHealth;
  Ref<Label> m_Level;
  Ref<Image> m_IconHero;
  FIELDS(UIBattlePlayerInfor, m_ExpProgress, m_HpProgress, m_TextName, m_TextHealth, m_Level, m_IconHero)

  Ref<IAgent> agent;
  Ref<HeroIngameScriptableObject> _heroIngameLocalData;
  Subscriptions binding;
};
