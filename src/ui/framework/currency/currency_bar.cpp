/*
 * Draws balances from the player's wallet and grants the energy that comes back with time.
 * UICurrency passes currency and level messages on to the items below it, and the virtual
 * RefreshUI lets UIEnergyItem add its own text. UIEnergyItem works from one stored time,
 * TimeCooldowEnergy: UpdateStamina turns the whole periods since then into points, and
 * UpdateUIStamina starts the countdown from what is left.
 */
#include "ui/framework/currency/currency_bar.h"

#include <utility>

#include "config/core/config_constants.h"
#include "domain/messages/economy_messages.h"
#include "domain/messages/menu_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"
#include "domain/records/periods_record.h"
#include "domain/time/time_manager.h"
#include "foundation/helpers/number_extensions.h"
#include "platform/core/bus.h"
#include "platform/core/scope.h"
#include "platform/ui/button.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/button_click.h"
#include "ui/framework/icons/item_icons.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/utils/item_rules.h"
#include "ui/framework/utils/text_utils.h"
#include "ui/framework/widgets/show.h"
#include "ui/framework/windows/game_data_access.h"

namespace {

constexpr int64_t kPeriod = ConfigConstants::TimeCooldowEnergy;

auto& Wallet() { return PlayerData::Manager().CurrencyRoammingData; }

}  // namespace

void UICurrencyItem::Inject(Scope& scope) { gameData = scope.TryResolve<IGameData>(); }

void UICurrencyItem::OnCreate() {
  buttonItem->onClick.Subscribe(this, [this] {
    PopupUtility::ShowToolTip(MakeItem(itemType, 1, id), buttonItem->GetTransform().Position()).Forget();
  });
  if (!buttonItemShop) return;
  // GetMore has a destination for these three types and reports whatever is neither energy nor gem
  // as coin, so other types must not reach it.
  if (itemType != ItemType::Energy && itemType != ItemType::Gem && itemType != ItemType::Coin)
    return ShowPart(buttonItemShop, false);
  buttonItemShop->onClick.Subscribe(this, &UICurrencyItem::GetMore);
}

Task<> UICurrencyItem::LoadIcon() {
  // An id given through SetId wins. With no running event the id from the fields stays.
  if (gameData && !isIdSet && (itemType == ItemType::EventStarShard || itemType == ItemType::EventStarToken))
    id = gameData->RunningStarEventId().value_or(id);
  icon->sprite = co_await Utils::GetIcon(itemType, id).WithCancellation(DestroyToken());
  isStarted = true;
  RefreshUI();
}

void UICurrencyItem::SetId(int newId) {
  isIdSet = true;
  // The same id set twice redraws the count but does not load the icon again.
  const bool isOther = std::exchange(id, newId) != newId;
  if (!isStarted) return;
  RefreshUI();
  if (isOther) LoadIcon().Forget();
}

void UICurrencyItem::OnEnable() {
  if (isStarted) RefreshUI();
}

void UICurrencyItem::RefreshUI() {
  const int64_t count = Wallet()->GetQuantityCurrency(itemType, id);
  textQuantity->SetText(IsTruncateFormateQuantity ? NumberExtensions::FormatNumber(count) : std::to_string(count));
}

void UICurrencyItem::GetMore() const {
  const char* name = itemType == ItemType::Gem ? ButtonClick::more_gem : ButtonClick::more_coin;
  if (itemType == ItemType::Energy) {
    ScreenNavigator::ContainerManager()->LoadModalAsync("PopupBuyEnergy").Forget();
    name = ButtonClick::more_stamina;
  } else {
    PopupUtility::GoToShop();
  }
  ZQAnalyticsService::button_click(ButtonClickCategory::main_menu, name, 0);
}

int UIEnergyItem::MaximumEnergy() { return Utils::GetMaxEnergy(); }

// This replaces the base class's OnStart, icon load included, so isStarted has to be set here.
void UIEnergyItem::OnStart() {
  isStarted = true;
  Refresh();
}

void UIEnergyItem::OnEnable() {
  Bus::Subscribe<OnAccountChangeLevel>(this, &UIEnergyItem::RefreshUI).Until(DisableToken());
  Bus::Subscribe<ChangeStamina>(this, [this] {
    UpdateUIStamina();
    RefreshUI();
  }).Until(DisableToken());
  if (isStarted) Refresh();
}

void UIEnergyItem::OnAppFocus(bool focused) {
  if (focused) Refresh();
}

void UIEnergyItem::Refresh() {
  UpdateStamina();
  RefreshUI();
  UpdateUIStamina();
}

void UIEnergyItem::RefreshUI() {
  UICurrencyItem::RefreshUI();
  if (Owner().IsActive()) textTime->SetText(fmt::format("{}/{}", Wallet()->Energy(), MaximumEnergy()));
}

bool UIEnergyItem::UpdateStamina() {
  const int64_t now = TimeManager::Instance().NowInSeconds();
  const int64_t energy = Wallet()->Energy();
  const int64_t maximum = MaximumEnergy();
  // A stored time of 0 starts the clock and fills the energy up, but keeps a higher amount: with a
  // maximum of 30, 5 becomes 30 and 50 stays 50.
  if (Wallet()->TimeCooldowEnergy == 0) {
    Wallet()->TimeCooldowEnergy = now;
    Wallet()->SetEnergy(std::max(energy, maximum));
    Wallet().Save();
    ZQAnalyticsService::set_stamina(std::to_string(Wallet()->Energy()));
  }

  Periods::PullBack("energy", Wallet()->TimeCooldowEnergy, now);
  // The division drops the period still running, and the time moves by whole periods, so the rest
  // is not lost. After 2.5 periods, 2 points are due and half a period already counts towards the
  // next.
  const int64_t periods = (now - Wallet()->TimeCooldowEnergy) / kPeriod;
  if (periods <= 0) return false;
  // The period moves first, so that whoever hears of the energy cannot be granted the same points again.
  Wallet()->TimeCooldowEnergy += periods * kPeriod;
  // At the maximum the time has moved but no point is added, so a full bar saves up nothing. With
  // 28 of 30 and 5 periods due, the result is 30.
  if (energy < maximum) Wallet()->SetEnergy(std::min(energy + periods, maximum));
  Wallet().Save();
  return true;
}

void UIEnergyItem::UpdateUIStamina() {
  _currentTime = static_cast<float>(Wallet()->TimeCooldowEnergy - TimeManager::Instance().NowInSeconds() + kPeriod);
  countdown.Start(*this, [this] { IUpdateCooldowStamina(); });
}

void UIEnergyItem::IUpdateCooldowStamina() {
  // A full bar counts as 0 seconds and stops the ticker further down. While refilling, 125 seconds
  // read 2:05.
  const bool refilling = Wallet()->Energy() < MaximumEnergy();
  const int seconds = refilling ? std::max(static_cast<int>(_currentTime), 0) : 0;
  textTime->SetText(fmt::format("{}:{:02}", seconds / 60, seconds % 60));
  imageTime->fillAmount = refilling ? _currentTime / kPeriod : 1;
  ShowPart(imageTime, refilling);
  refilling ? void(--_currentTime) : countdown.Stop();

  // When the count stands at 0 the label shows 0:00 and the count drops to -1, so the point is
  // asked for in that same tick and a new period begins.
  if (_currentTime >= 0) return;
  UpdateStamina();
  _currentTime = kPeriod;
}

void UICurrency::OnStart() {
  RefreshUI();
  isStart = true;
}

// Both subscriptions end with each disable, so the draw on a later enable makes up for messages
// missed in between.
void UICurrency::OnEnable() {
  Bus::Subscribe<ChangeCurrency>(this, &UICurrency::RefreshUI).Until(DisableToken());
  Bus::Subscribe<OnAccountChangeLevel>(this, &UICurrency::RefreshUI).Until(DisableToken());
  if (isStart) RefreshUI();
}

void UICurrency::RefreshUI() {
  if (!Owner().IsActive()) return;
  for (const Ref<UICurrencyItem>& item : items) {
    if (item) item->RefreshUI();
  }
}

REGISTER_COMPONENT(UICurrencyItem)
REGISTER_COMPONENT(UIEnergyItem)
REGISTER_COMPONENT(UICurrency)
