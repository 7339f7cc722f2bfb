/*
 * Fills the boxes with their prizes, and the row of milestones with its bar. The views read what
 * they show from the items and the controller and keep no progress of their own. A tap on a
 * milestone claims it through the controller and then fills the whole row again, so that bar,
 * counts and claim marks agree with the record.
 */
#include "meta/lottery/event_lottery_views.h"

#include "config/core/config_utils.h"
#include "config/tables/item_background_table.h"
#include "domain/records/season_event_records.h"
#include "domain/rewards/reward_lists.h"
#include "meta/live_events/tooltip_button.h"
#include "meta/lottery/event_lottery_controller.h"
#include "platform/text/format.h"
#include "platform/text/strings.h"
#include "platform/ui/button.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "platform/ui/progress_bar.h"
#include "ui/framework/icons/item_icons.h"
#include "ui/framework/items/item_slot.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/widgets/show.h"

REGISTER_COMPONENT(UIEventLotteryBox)
REGISTER_COMPONENT(UIEventLotteryContinousItem)
REGISTER_COMPONENT(UIEventLotteryContinous)

namespace {

constexpr int64_t kMostRareTokens = 100;
constexpr int64_t kMostEpicTokens = 150;

// The exchange currency is graded by amount, with both limits inclusive: 100 is Rare, 101 to 150
// are Epic, and 151 is Legendary. Any other prize takes its rarity from the table.
ItemRarity RarityOf(const BaseItem& prize) {
  if (prize.ItemType != ItemType::ExchangeCurrency2) {
    return ConfigUtils::GetDatabase<UIScriptableObject>()->GetBackground(prize);
  }
  if (prize.Quantity <= kMostRareTokens) return ItemRarity::Rare;
  return prize.Quantity <= kMostEpicTokens ? ItemRarity::Epic : ItemRarity::Legendary;
}

}  // namespace

void UIEventLotteryBox::SetData(const ItemPtr& item) {
  ShowToolTip->SetData(item);
  textAmount->SetText(ToText(item->Quantity));
  Utils::ShowSprite(icon, Utils::GetIcon(*item)).Forget();
  // The sprite's name comes from the rarity's enum name, such as item_epic, so renaming a rarity
  // also needs a renamed sprite.
  const std::string frame = "item_" + Strings::ToLower(EnumName(RarityOf(*item)));
  Utils::ShowSprite(background, Utils::GetSpriteAtlas(Atlas::Event, frame)).Forget();
  // A filled box starts out inactive, and its holder has to switch it on.
  SetActive(false);
}

void UIEventLotteryContinousItem::OnStart() {
  // Index and callback are read at the tap, so SetData can change them without subscribing again.
  buttonClick->onClick.Subscribe(this, [this] { _onClick(_index); });
}

void UIEventLotteryContinousItem::SetData(int index, const EventLotteryController& controller,
                                          std::function<void(int)> onClick) {
  _index = index;
  _onClick = std::move(onClick);
  const LotteryPassConfig& milestone = controller.Config->GetContinous(index);
  const bool canClaim = controller.CanClaimContinous(index);
  // There is only room for the first, so a tap tells of them all.
  const ItemList rewards = Utils::ConvertBaseItem(milestone.rewards);
  // Keeps its own copy of the list, as the tap comes after this method has returned.
  const auto tell = [rewards](const Ref<UIBaseItem>& slot) {
    PopupUtility::ShowListItemToolTip(rewards, slot->GetTransform().Position()).Forget();
  };
  // Every milestone needs at least one reward, since front() has no meaning on an empty list.
  itemReward->SetData(rewards.front(), tell, {}, 0, 0, {}, /*canShowInfo=*/false).Forget();
  // Asks the record rather than canClaim, which is also false while points are still missing.
  itemReward->SetActiveClaimAndBlack(!controller.UserData().GetContinousClaimed(index).CanClaim());
  textCount->SetText(Format("{0}/{1}", controller.UserData().continuePoint, milestone.point));
  goCanClaim->SetActive(canClaim);
  ShowPart(buttonClick, canClaim);
}

void UIEventLotteryContinous::SetData(const EventLotteryController& controller) {
  process->SetValue(controller.GetAmountFull());
  // The view's slots set the number of milestones shown, so the table needs an entry for each
  // slot.
  for (int i = 0; i < std::ssize(items); ++i) {
    // The controller is captured by reference and has to outlive these callbacks.
    items[i]->SetData(i, controller, [this, &controller](int index) {
      controller.ClaimContinous(index);
      SetData(controller);
    });
  }
}
