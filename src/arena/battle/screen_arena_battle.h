#pragma once

#include "combat/boons/boon_view.h"
#include "domain/messages/arena_messages.h"
#include "domain/messages/combat_messages.h"
#include "platform/draw/sprite.h"
#include "ui/framework/windows/base_menu.h"

class ArenaModeController;
class Hero;
class Image;
class Label;
class UIListBoon;
struct UserModels;
enum class AttributeType;

/// One fighter's name, health, rage and boons.
class ArenaPlayerInfoUIElement : public Component {
 public:
  /// Only the first time after a `Refresh`.
  void Reload(Ref<Hero> agent, const UserModels& models);
  void ReloadBoonList(const std::vector<BoonViewItemData>& views);
  /// Hides the boons and empties the rage. It stays with its hero.
  void Refresh();

 private:
  Task<> LoadSkill(int heroId);
  /// Without an icon the rage bar goes too: there is nothing to spend rage on.
  void ReloadRage(const Sprite& icon);
  void RepaintHp(float health, float maxHealth);
  void RepainRageProcess(float rage, float maxRage);
  void OnHealthChanged();
  void OnMaxHealthChanged(AttributeType type);
  void OnRageChange(const HeroRageChanged& message);

  Ref<Image> playerAvatar;
  Ref<Label> playerName;
  // The two bars fill by their scale.
  Ref<Image> hpProgress;
  Ref<Transform> rageProgress;
  Ref<Image> skillIcon;
  Ref<Label> hpText;
  Ref<UIListBoon> boonList;
  FIELDS(ArenaPlayerInfoUIElement, playerAvatar, playerName, hpProgress, rageProgress, skillIcon, hpText, boonList)

  Ref<Hero> _agent;
  bool _initialized = false;
  Subscriptions binding;
};

/// The rounds won on both sides, and the seconds left.
class ArenaScoreboardUIElement : public Component {
 public:
  void SetPlayerScore(int score);
  void SetOpponentScore(int score);
  void SetCountdown(int countdown, bool isOverTime);

 private:
  Ref<Label> playerScoreText;
  Ref<Label> opponentScoreText;
  Ref<Label> countdownText;
  FIELDS(ArenaScoreboardUIElement, playerScoreText, opponentScoreText, countdownText)
};

/// What is shown over an arena battle. Its argument is the `ArenaModeController`. The player can only watch, so the
/// back key is locked until it is over.
class ScreenArenaBattle : public BaseMenu {
 public:
  Task<> Initialize(Args args) override;
  void DidPopExit(Args args) override;
  void OnStart() override;

  /// The heroes have come in.
  void WarmUp(Ref<Hero> playerAgent, Ref<Hero> opponentAgent);
  void ReloadBoonGenerates(const std::vector<BoonViewItemData>& views);

 private:
  void UpdateTimer(const BattleCooldown& message);
  void OnARoundEnd(const OnRoundEnd& message);
  void HandleExitBattle();

  Ref<ArenaPlayerInfoUIElement> playerInfo;
  Ref<ArenaPlayerInfoUIElement> opponentInfo;
  Ref<ArenaScoreboardUIElement> scoreboard;
  FIELDS(ScreenArenaBattle, playerInfo, opponentInfo, scoreboard)

  Ref<ArenaModeController> Controller;
};
