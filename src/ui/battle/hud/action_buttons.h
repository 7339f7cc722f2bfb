#pragma once

#include <optional>

#include "platform/core/task.h"
#include "platform/data/fields.h"
#include "platform/input/input_action.h"
#include "platform/scene/component.h"

class Dash;
class Image;
struct HeroRageChanged;

/// Fills with the hero's rage, and starts his skill when it is full. The skill's keys press it too.
class ActiveSkillButton : public Component {
 public:
  /// For the selected hero.
  Task<> Refresh();
  /// Starts the skill, unless rage is short or nothing is in its reach.
  void ActiveSkill();
  void ResetCoolDown() { _cancelCooldownToken.Cancel(); }

  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnStart() override;

 private:
  static constexpr const char* inactiveButtonProperty = "_UnreadyFade";
  static constexpr const char* activeButtonProperty = "_RainbowFade";

  bool IsFull() const { return _rageRequired > 0 && _currentRage >= _rageRequired; }
  void OnActionPerformed();
  Task<> StartCooldown();
  void UpdateCooldown();
  void ChangeUIState(bool isEnabled);
  void OnHeroRageChanged(const HeroRageChanged& message);
  /// Points at the button, the first time that a player's rage is full.
  Task<> CheckForTutorial(bool full);
  void DisableTutorial();

  Ref<SceneObject> goSkill;
  Ref<Image> icon;
  Ref<Image> cooldown;  // shows the rage
  std::string activeSkillAction = "skill";
  float cooldownDuration = 1;       // after any press, also a refused one
  Ref<SceneObject> activeSkillFx;   // while it is ready
  Ref<SceneObject> activeSkillFx2;  // when it is used
  float tutorialDuration = 5;
  FIELDS(ActiveSkillButton, goSkill, icon, cooldown, activeSkillAction, cooldownDuration, activeSkillFx, activeSkillFx2,
         tutorialDuration)

  std::optional<InputActionSet> actions;
  InputAction* _activeSkillAction = nullptr;
  int _currentRage = 0;
  int _rageRequired = 0;
  bool _isCooldownActive = false;
  bool hasSkillActive = false;
  CancelSource _cancelCooldownToken;
  int inactiveButtonPropertyId = 0;
  int activeButtonPropertyId = 0;
  Ref<SceneObject> _tutorialArrow;
};

/// Shows the dash recharging. The press itself reaches the hero as input.
class DashButtonController : public Component {
 public:
  void OnCooldownChanged(float cooldown);

  void OnFrame() override;

 private:
  Ref<Image> highlightImage;
  FIELDS(DashButtonController, highlightImage)

  Ref<Component> boundHero;
  Ref<Dash> dashState;
};
