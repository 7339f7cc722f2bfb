/*
 * Writes prices into labels, in red while the player cannot pay. Both ShowPrice forms get their
 * text from PriceText, which checks the balance at the moment it runs. The label form also leaves
 * a ShownPrice on the label's object, which writes the text again at each ChangeCurrency message.
 * The button form writes once and does not follow the balance.
 */
#include "ui/framework/buttons/price.h"

#include "domain/messages/economy_messages.h"
#include "domain/rewards/currency_operations.h"
#include "platform/core/bus.h"
#include "platform/ui/label.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/icons/item_icons.h"
#include "ui/framework/utils/text_utils.h"

namespace {

/// Remembers the price that its object's label shows.
class ShownPrice : public Component {
 public:
  void OnBind() override { Bus::Subscribe<ChangeCurrency>(this, &ShownPrice::Show); }
  void Show() { GetComponent<Label>()->SetText(PriceText(*price)); }

  ItemPtr price;
};

}  // namespace

std::string PriceText(const BaseItem& price) { return PriceText(price, std::to_string(price.Quantity)); }

std::string PriceText(const BaseItem& price, std::string amount) {
  const bool canPay = PlayerDataCurrencyExtension::CanSpentCurrency(price);
  return canPay ? amount : Utils::ChangeColor(std::move(amount), Color(1, 0, 0, 1));
}

void ShowPrice(const Ref<Label>& label, ItemPtr price) {
  // A label that gets a second price keeps its one component, so an older price cannot write over
  // the newer.
  const Ref<ShownPrice> shown = label->Owner().GetOrAddComponent<ShownPrice>();
  shown->price = std::move(price);
  shown->Show();
}

void ShowPrice(BaseButton& button, const ItemPtr& price) {
  const Ref<Transform> chip = button.GetTransform().FindDescendant("Price");
  chip->Find("Label")->GetComponent<Label>()->SetText(PriceText(*price));
  Utils::ShowSprite(chip->Find("Icon")->GetComponent<Image>(), Utils::GetIcon(*price)).Forget();
  button.SetActiveButton(PlayerDataCurrencyExtension::CanSpentCurrency(*price), price, true);
}
