/*
 * Shows both fighters, the rounds won and the time over an arena battle. `WarmUp` ties each info
 * panel to its hero, after which health follows the hero's own events and rage follows the bus.
 * The screen itself listens for the timer, the end of a round and the exit. `Initialize` must come
 * before `WarmUp`, because it stores the controller from which the fighters' records are read.
 */
#include "arena/battle/screen_arena_battle.h"

#include "arena/duel/arena_battle_configuration.h"
#include "arena/season/arena_mode_controller.h"
#include "combat/actors/hero.h"
#include "config/core/localize_utils.h"
#include "domain/messages/battle_messages.h"
#include "foundation/helpers/number_extensions.h"
#include "platform/core/bus.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "ui/battle/boons/held_boons.h"
#include "ui/framework/icons/item_icons.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/widgets/show.h"

REGISTER_COMPONENT(ArenaPlayerInfoUIElement)
REGISTER_COMPONENT(ArenaScoreboardUIElement)
REGISTER_COMPONENT(ScreenArenaBattle)

namespace {

// The share is kept between 0 and 1, so 150 of 200 scales to 0.75 and 250 of 200 to 1. A maximum
// of zero or less gives an empty bar instead of a division by zero.
void Fill(Transform& bar, float value, float max) {
  bar.SetLocalScale({max > 0 ? std::clamp(value / max, 0.0f, 1.0f) : 0, 1, 1});
}

}  // namespace

void ArenaPlayerInfoUIElement::Reload(Ref<Hero> agent, const UserModels& models) {
  // The flag is set and its old value tested in one step. Later calls return here until `Refresh`
  // clears it, and so do not subscribe again or reload the icons.
  if (std::exchange(_initialized, true)) return;
  _agent = std::move(agent);
  // Drops the subscriptions to the former hero, whose changes would otherwise keep repainting this
  // panel.
  binding.Clear();
  binding += _agent->attributes->OnAttributeChanged.Subscribe(this, &ArenaPlayerInfoUIElement::OnMaxHealthChanged);
  binding += _agent->vitals->OnHealthChanged.Subscribe(this, &ArenaPlayerInfoUIElement::OnHealthChanged);
  binding += Bus::Subscribe<HeroRageChanged>(this, &ArenaPlayerInfoUIElement::OnRageChange);
  playerName->SetText(models.Username);
  const int heroId = _agent->GetHeroDataConfiguration().HeroId;
  playerAvatar->sprite = Utils::GetHeroIcon(heroId);
  // The events tell only of changes, so the starting health is painted by hand.
  OnHealthChanged();
  LoadSkill(heroId).Forget();
}

Task<> ArenaPlayerInfoUIElement::LoadSkill(int heroId) {
  // The icon arrives later, and the token keeps `ReloadRage` from running on a panel destroyed in
  // the meantime.
  ReloadRage(co_await Utils::GetHeroSkillIcon(heroId).WithCancellation(DestroyToken()));
}

void ArenaPlayerInfoUIElement::ReloadRage(const Sprite& icon) {
  // Switches the parent of the fill, so that the whole bar goes and not just its coloured part.
  rageProgress->Parent()->Owner().SetActive(!!icon);
  ShowPart(skillIcon, !!icon);
  if (icon) skillIcon->sprite = icon;
}

void ArenaPlayerInfoUIElement::ReloadBoonList(const std::vector<BoonViewItemData>& views) {
  // An empty list leaves the shown boons as they are. Clearing them is left to `Refresh`.
  if (!views.empty()) boonList->SetData(views);
}

void ArenaPlayerInfoUIElement::Refresh() {
  if (boonList) boonList->RefreshBoons();
  // The 1 is merely a maximum above zero: 0 of 1 empties the bar, whatever rage the hero's skill
  // needs.
  RepainRageProcess(0, 1);
  // Lets the next `Reload` through. The hero and the subscriptions are kept, so health goes on
  // being painted even if no `Reload` follows.
  _initialized = false;
}

void ArenaPlayerInfoUIElement::RepaintHp(float health, float maxHealth) {
  Fill(hpProgress->GetTransform(), health, maxHealth);
  hpText->SetText(
      LocalizeUtils::GetProcess(NumberExtensions::FormatNumber(health), NumberExtensions::FormatNumber(maxHealth)));
}

void ArenaPlayerInfoUIElement::RepainRageProcess(float rage, float maxRage) { Fill(*rageProgress, rage, maxRage); }

void ArenaPlayerInfoUIElement::OnHealthChanged() {
  RepaintHp(_agent->vitals->GetHealth(), _agent->attributes->GetMaxHealth());
}

void ArenaPlayerInfoUIElement::OnMaxHealthChanged(AttributeType type) {
  // A change of maximum moves the bar although the health itself stays the same: 100 of 100
  // becomes 100 of 125, a scale of 0.8.
  if (type == AttributeType::HealthMax) OnHealthChanged();
}

void ArenaPlayerInfoUIElement::OnRageChange(const HeroRageChanged& message) {
  // Rage messages for both heroes come over the same bus, so each panel picks out its own hero by
  // life id.
  if (_agent && message.LifeId == _agent->vitals->LifeId()) RepainRageProcess(message.Rage, message.RageRequired);
}

void ArenaScoreboardUIElement::SetPlayerScore(int score) { playerScoreText->SetText(std::to_string(score)); }

void ArenaScoreboardUIElement::SetOpponentScore(int score) { opponentScoreText->SetText(std::to_string(score)); }

void ArenaScoreboardUIElement::SetCountdown(int countdown, bool isOverTime) {
  countdownText->SetText(fmt::format("{:02}:{:02}", countdown / 100, countdown % 100));
  countdownText->color = isOverTime ? Color(1, 0, 0, 1) : Color(1, 1, 1, 1);
}

void ScreenArenaBattle::OnStart() {
  BaseMenu::OnStart();
  Bus::Subscribe<BattleCooldown>(this, &ScreenArenaBattle::UpdateTimer);
  Bus::Subscribe<OnRoundEnd>(this, &ScreenArenaBattle::OnARoundEnd);
  Bus::Subscribe<OnExitBattle>(this, [this] { HandleExitBattle(); });
}

Task<> ScreenArenaBattle::Initialize(Args args) {
  // Starts the screen through the same path as the end of a round, which empties both panels and
  // readies them for `WarmUp`.
  OnARoundEnd({});
  scoreboard->SetCountdown(0, false);
  // Without the argument this stays empty, and `WarmUp` reads through it untested, so whoever
  // opens the screen has to pass the controller.
  Controller = args.GetOr<Ref<ArenaModeController>>(0, {});
  ScreenNavigator::Instance()->LockEscapeKey();
  return BaseMenu::Initialize(args);
}

void ScreenArenaBattle::DidPopExit(Args args) {
  HandleExitBattle();
  BaseMenu::DidPopExit(args);
}

void ScreenArenaBattle::WarmUp(Ref<Hero> playerAgent, Ref<Hero> opponentAgent) {
  playerInfo->Reload(std::move(playerAgent), *Controller->Player);
  opponentInfo->Reload(std::move(opponentAgent), *Controller->Opponent->Models);
  scoreboard->SetCountdown(0, false);
}

void ScreenArenaBattle::ReloadBoonGenerates(const std::vector<BoonViewItemData>& views) {
  playerInfo->ReloadBoonList(views);
  opponentInfo->ReloadBoonList(views);
}

void ScreenArenaBattle::UpdateTimer(const BattleCooldown& message) {
  scoreboard->SetCountdown(message.remainingCooldown, message.isOverTime);
}

void ScreenArenaBattle::OnARoundEnd(const OnRoundEnd& message) {
  scoreboard->SetPlayerScore(message.playerScore);
  scoreboard->SetOpponentScore(message.opponentScore);
  playerInfo->Refresh();
  opponentInfo->Refresh();
  // The boon that it tells about is hidden now.
  ScreenNavigator::ContainerManager()->HideToolTip();
}

// Reached from the exit message and from the popping of the screen, so that the key comes back
// whichever way the battle is left.
void ScreenArenaBattle::HandleExitBattle() { ScreenNavigator::Instance()->UnlockEscapeKey(); }
