#include "ui/framework/buttons/price.h"

#include "domain/rewards/currency_operations.h"
#include "foundation/helpers/number_extensions.h"
#include "platform/ui/label.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/icons/item_icons.h"

void ShowPrice(BaseButton& button, const ItemPtr& price) {
  const Ref<Transform> chip = button.GetTransform().FindDescendant("Price");
  chip->Find("Label")->GetComponent<Label>()->SetText(NumberExtensions::FormatNumber(price->Quantity));
  Utils::ShowSprite(chip->Find("Icon")->GetComponent<Image>(), Utils::GetIcon(*price)).Forget();
  button.SetActiveButton(PlayerDataCurrencyExtension::CanSpentCurrency(*price), price, true);
}
