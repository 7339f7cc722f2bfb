/*
 * Draws the pieces of the board: a box with its number, content and two light effects, and a die
 * that shows its number. The screen fills the boxes from the configuration and calls their effects
 * as the hero moves. Each effect ends by its own timer, or at once when the box is disabled.
 */
#include "meta/dice/event_dice_views.h"

#include "config/live_events/dice_table.h"
#include "platform/animation/animator.h"
#include "platform/animation/figure_graphic.h"
#include "platform/core/wait.h"
#include "platform/text/format.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "ui/framework/icons/item_icons.h"
#include "ui/framework/widgets/show.h"

REGISTER_COMPONENT(UIEventDiceBox)
REGISTER_COMPONENT(UIDiceSkeleton)

namespace {

constexpr const char* kLit = "canActive";
constexpr float kLitSeconds = 1.5f;
constexpr float kLandingSeconds = 1;

}  // namespace

void UIEventDiceBox::SetData(const EventDiceBoxConfig& row, int bonus) {
  const bool isItem = row.boxType == EventDiceBoxType::Item;
  const bool isGift = row.boxType == EventDiceBoxType::Gift;
  textTitle->SetText(ToText(row.boxId));
  goGift->SetActive(isGift);
  goLuckeyWheel->SetActive(!isItem && !isGift);
  ShowPart(icon, isItem);
  ShowPart(textQuantity, isItem);
  // Gift and wheel boxes have no fixed item to show, so the icon and quantity are left alone once
  // hidden.
  if (!isItem) return;
  const ItemPtr reward = row.rewardConfig.GetBaseItem();
  Utils::ShowSprite(icon, Utils::GetIcon(*reward)).Forget();
  // The bonus is applied to the text and not to the item: a quantity of 5 at bonus 2 reads "x10".
  textQuantity->SetText(Format("x{0}", reward->Quantity * bonus));
}

void UIEventDiceBox::Trigger() {
  animator->SetBool(kLit, true);
  // Has a cancel source apart from that of the landing effect, so neither timer disturbs the
  // other.
  CallAfter(kLitSeconds, _cst.Renew(), [this] { animator->SetBool(kLit, false); });
}

void UIEventDiceBox::ShowFXCurrent() {
  goFXCurrent->SetActive(true);
  CallAfter(kLandingSeconds, _cstFXCurrent.Renew(), [this] { goFXCurrent->SetActive(false); });
}

void UIEventDiceBox::OnDisable() {
  // The cancelled timers will no longer switch their effects off, so that is done here. Otherwise
  // the box could still be lit when it is shown again.
  _cst.Cancel();
  _cstFXCurrent.Cancel();
  if (animator) animator->SetBool(kLit, false);
  if (goFXCurrent) goFXCurrent->SetActive(false);
}

void UIDiceSkeleton::Show(int number) {
  // The die's number is the name of a skin, laid over the common base skin.
  skeletonGraphic->figure.SetSkins({"character-base", ToText(number)});
  skeletonGraphic->figure.SetAnimation(0, "animation", false);
}
