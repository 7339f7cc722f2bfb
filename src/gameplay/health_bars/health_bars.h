#pragma once

#include "platform/data/fields.h"
#include "platform/draw/sprite.h"
#include "platform/scene/component.h"

class Character;
class IAgent;
class SpriteRenderer;
class SpriteRendererSlider;
enum class AttributeType;
struct Damage;

/// The health and the shield of a character, over its head.
class BaseHealthBar : public Component {
 public:
  /// True shows it.
  void HideHealthbar(bool active);
  void HandleOnHealthChanged();
  void HandleOnVirtualHealthChanged();

  void OnBind() override;
  void OnStart() override;
  void OnEnable() override;
  void OnLateFrame() override;

  Ref<SceneObject> allObjectHealth;
  Ref<SpriteRendererSlider> healthBar;
  Ref<SpriteRendererSlider> virtualHealthBar;
  Ref<Character> agent;  // the nearest above it, unless the template names one
  FIELDS(BaseHealthBar, allObjectHealth, healthBar, virtualHealthBar, agent)

 protected:
  virtual void OnChangeAttribute(AttributeType type);
  /// Any hit on this character.
  virtual void On(const Damage& damage);
  /// A hit that cost this character something.
  virtual void OnDamage(const Ref<IAgent>& target) {}
  void ShowHealth();
};

/// It may stay out of sight until the enemy is first hurt, and goes when it dies.
class EnemyHealthBar : public BaseHealthBar {
 public:
  void SetActiveAllObject(bool isActive) { goAllObject->SetActive(isActive); }

  void OnEnable() override;

  bool showOnEnable = false;
  Ref<SceneObject> goAllObject;
  FIELDS(EnemyHealthBar, showOnEnable, goAllObject)

 private:
  void OnDamage(const Ref<IAgent>& target) override;
};

/// In the player's colour, or in the opponent's.
class HeroHealthBar : public BaseHealthBar {
 public:
  void SetOpponentHealthBar();

  void OnStart() override;
  void OnEnable() override;

  Ref<SpriteRenderer> mainHealthSpriteRenderer;
  Sprite allyHealthSprite;
  Sprite enemyHealthSprite;
  FIELDS(HeroHealthBar, mainHealthSpriteRenderer, allyHealthSprite, enemyHealthSprite)

 private:
  void On(const Damage& damage) override;
  void Heal() { HandleOnHealthChanged(); }
};
