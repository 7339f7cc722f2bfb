/*
 * Builds gift codes from a list of rewards and looks up, deactivates or lists the receivers of
 * existing ones. The reward list lives in _listItemGiftcodes: the add, unlock-all, remove and
 * clear handlers change it and then call ShowRewards to redraw it, and the create handler sends it
 * with the form's fields. The lookups take the code from the name field in upper case. The
 * receivers are passed on to PopupOperatorGiftcodeReceivedInfo, which shows a row for each player
 * that copies the id when used.
 */
#include "meta/operators/tab_gift_codes.h"

#include "config/core/config_utils.h"
#include "config/enums/gacha_types.h"
#include "config/equipment/base_equipment.h"
#include "config/runes/rune_table.h"
#include "config/setup/game_setup.h"
#include "domain/rewards/reward_lists.h"
#include "meta/moderation/operator_service.h"
#include "meta/operators/gift_code_forms.h"
#include "meta/operators/screen_operator.h"
#include "platform/core/scope.h"
#include "platform/device/device.h"
#include "platform/text/number_text.h"
#include "platform/text/strings.h"
#include "platform/ui/dropdown.h"
#include "platform/ui/label.h"
#include "platform/ui/text_input.h"
#include "platform/ui/toggle.h"
#include "server/gift_codes/gift_code_api.h"
#include "ui/framework/items/item_lists.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/utils/item_rules.h"

REGISTER_COMPONENT(UITabOperatorGiftcode)
REGISTER_COMPONENT(PopupOperatorGiftcodeReceivedInfo)

namespace {

// Empty or unreadable text counts as 0, so optional fields such as the branch can be left blank.
int NumberIn(const Ref<TextInput>& field) { return TryParse<int>(field->Text()).value_or(0); }

void Copy(const std::string& text) {
  Device::SetClipboard(text);
  PopupUtility::ShowToastMessage("Copied: " + text).Forget();
}

/// Throws JsonError when the server does not know the code.
void ShowInfo(const std::string& reply) {
  // A reply without a giftCode object fails here, before any popup opens; the caller turns that
  // into a message.
  const Json info = Json::Parse(reply).At("giftCode");
  // For members that the reply may omit: they show as an empty text, whereas the ones read
  // directly with At are required.
  const auto text = [&](const char* member) { return info.Has(member) ? info.At(member).AsString() : ""; };
  const auto rewards = FromJson<std::vector<ItemReward>>(info.At("rewards"));
  PopupUtility::ShowPopupGiftcodeInfo(
      Utils::ConvertBaseItemFromItemReward(rewards), {}, "Code info",
      fmt::format("Code: {}\nExpired: {}\nLimit: {}\nRedemption: {}\nStatus: {}", text("code"),
                  info.At("expirationDate").AsString(), info.At("usageLimit").AsInt(),
                  info.At("redemptionCount").AsInt(), text("status")));
}

// Owns its copy of the code, because the popup's callback that starts it may be gone before the
// server answers.
Task<> Deactivate(std::string code) {
  const std::string reply = co_await WhileAwaited(GiftCodeAPI::DeactivateGiftCode(code, OperatorService::OwnId()));
  PopupUtility::ShowPopupYesNo("Gift code deactive", GiftCodeForms::BeautifyJson(reply), {});
}

/// One of everything that can be unlocked, and plenty to do it with.
std::vector<ItemReward> Everything() {
  // The fields are id, quantity and type, then optionally the branch. These four need no
  // particular id and use 0.
  std::vector<ItemReward> all{{0, 1'000'000, ItemType::Gem},
                              {0, 2'000, ItemType::ExpAccount},
                              {0, 20'000'000, ItemType::Coin},
                              {0, 10'000, ItemType::Energy}};
  for (const GachaBoxType box : EnumValues<GachaBoxType>()) {
    // The box type's number serves as the id, so there is one stack of 1,000 keys per kind of box.
    all.push_back({static_cast<int>(box), 1'000, ItemType::GachaKey});
  }
  for (const int hero : GameSetup::Instance()->ListHeroActive) all.push_back({hero, 200, ItemType::HeroShard});
  // Adds a piece of gear twice, once per rarity, with the rarity's number in the branch field. Id
  // 12 gives {12, 1, type, 3} and {12, 1, type, 4}.
  const auto addGear = [&](int id, ItemType type) {
    for (const ItemRarity rarity : {ItemRarity::Epic, ItemRarity::Legendary}) {
      all.push_back({id, 1, type, static_cast<int>(rarity)});
    }
  };
  for (const auto& equipment : Utils::GetBaseEquipments()) addGear(equipment->DbKey(), ItemType::Equipment);
  for (const RuneData& rune : ConfigUtils::GetDatabase<RunesScriptableObject>()->RuneData) {
    addGear(rune.RuneId, ItemType::Rune);
  }
  return all;
}
// The rarities leave here as bare numbers in the rewards, so renumbering the enum would silently
// change what a code grants. This stops the build instead.
static_assert(static_cast<int>(ItemRarity::Epic) == 3 && static_cast<int>(ItemRarity::Legendary) == 4);

}  // namespace

void UITabOperatorGiftcode::Inject(Scope& scope) { operators = scope.Resolve<OperatorService>(); }

void UITabOperatorGiftcode::OnStart() {
  using Tab = UITabOperatorGiftcode;
  // The handler that adds an item parses the chosen caption back into an ItemType, so the options
  // have to be the names of that enum.
  _itemTypeField->SetOptions(GiftCodeForms::ItemTypeNames());
  _giftcodeAddItem->AddListener(this, &Tab::GiftcodeAddItemActionHandler);
  _addAllUnlock->AddListener(this, &Tab::GiftcodeAddAllUnlockActionHandler);
  _removeLastItemBtn->AddListener(this, &Tab::RemoveLastItemActionHandler);
  _clearAllBtn->AddListener(this, &Tab::ClearGiftcodeActionHandler);
  _giftcodeCreateBtn->AddListener(this, &Tab::GiftCodeCreateActionHandler);
  _giftcodeInfoBtn->AddListener(this, &Tab::GiftcodeInfoActionHandler);
  _giftcodeDeactiveBtn->AddListener(this, &Tab::GiftcodeDeactiveActionHandler);
  _giftcodeReceiverBtn->AddListener(this, &Tab::GiftcodeReceiverActionHandler);
  _giftcodeNameCopy->AddListener(this, &Tab::GiftcodeNameCopyActionHandler);
  _expirationDateInputField->SetText(GiftCodeForms::DefaultExpiration());
  // Draws the list once at the start, so that the view matches it before the first change.
  ShowRewards();
}

// Codes are made with areUpperCase set, so lookups convert the typed text as well: "abc1" finds
// ABC1.
std::string UITabOperatorGiftcode::GiftCode() const { return Strings::ToUpper(_giftcodeNameField->Text()); }

void UITabOperatorGiftcode::ShowRewards() {
  // Call this after every change to _listItemGiftcodes; the view is handed converted items and
  // does not follow the list by itself.
  _itemViews->SetData(Utils::ConvertBaseItemFromItemReward(_listItemGiftcodes));
}

void UITabOperatorGiftcode::GiftcodeAddItemActionHandler() {
  // value() has no fallback: it throws if the caption is not the name of an ItemType.
  const auto type = ParseEnum<ItemType>(_itemTypeField->Caption()).value();
  // Adds a new entry even if the same item is already listed; equal items are not merged here.
  _listItemGiftcodes.push_back({NumberIn(_itemIdField), NumberIn(_itemQuantityField), type, NumberIn(_itemBranchField),
                                NumberIn(_itemPromoteField)});
  ShowRewards();
}

void UITabOperatorGiftcode::GiftcodeAddAllUnlockActionHandler() {
  // Replaces the list, so rewards added by hand before are dropped. Items added afterwards come on
  // top of it.
  _listItemGiftcodes = Everything();
  ShowRewards();
}

void UITabOperatorGiftcode::RemoveLastItemActionHandler() {
  // pop_back on an empty vector is undefined behaviour, hence the test.
  if (!_listItemGiftcodes.empty()) _listItemGiftcodes.pop_back();
  ShowRewards();
}

void UITabOperatorGiftcode::ClearGiftcodeActionHandler() {
  _listItemGiftcodes.clear();
  ShowRewards();
}

Task<> UITabOperatorGiftcode::GiftCodeCreateActionHandler() {
  // The permission comes first, so without it the form is not even read.
  if (!co_await operators->CheckPermission()) co_return;
  // The form's fields are passed in the order that Create's argument declares them, so a new field
  // has to be added at the matching place.
  const std::optional<std::string> reply = co_await GiftCodeForms::Create(
      {_giftcodeNameField, _giftcodeRandomNameField, _giftcodeCreateMultipleField, _numberCodeField,
       _expirationDateInputField, _usageLimitField, /*areUpperCase=*/true},
      _listItemGiftcodes, operators);
  // Without a value there is no reply to report, and the handler ends quietly.
  if (reply) operators->Report(*reply, Color(1, 1, 1, 1));
}

Task<> UITabOperatorGiftcode::GiftcodeInfoActionHandler() {
  const std::string reply = co_await WhileAwaited(GiftCodeAPI::GetGiftCode(GiftCode(), OperatorService::OwnId()));
  // Only the reading of the reply is guarded. Any JsonError counts as an unknown code, including
  // one from a member that is missing or of the wrong kind.
  try {
    ShowInfo(reply);
  } catch (const JsonError&) {
    PopupUtility::ShowToastMessage("Not found gift code").Forget();
  }
}

void UITabOperatorGiftcode::GiftcodeDeactiveActionHandler() {
  // Read once, so the code that was checked is the one deactivated, even if the field changes
  // while the popup is open.
  const std::string code = GiftCode();
  if (code.empty()) return operators->ReportFailure("Empty gift code");
  PopupUtility::ShowPopupYesNo("Deactive gift code", "Do you want to deactive this code",
                               [code] { Deactivate(code).Forget(); });
}

Task<> UITabOperatorGiftcode::GiftcodeReceiverActionHandler() {
  const std::string code = GiftCode();
  const std::string reply = co_await WhileAwaited(GiftCodeAPI::GetCodeReceiver(code));
  // An empty reply is not valid JSON, so it is taken as an empty list without being parsed.
  const auto players =
      reply.empty() ? std::vector<std::string>() : FromJson<std::vector<std::string>>(Json::Parse(reply));
  if (players.empty()) co_return co_await PopupUtility::ShowToastMessage("No people use this code");
  // The popup reads these by position: the code at 0 and the players at 1. Keep both sides in
  // step.
  co_await ScreenNavigator::ContainerManager()->LoadModalAsync("PopupOperatorGiftcodeReceivedInfo", {code, players});
}

void UITabOperatorGiftcode::GiftcodeNameCopyActionHandler() {
  if (GiftCode().empty()) return operators->ReportFailure("Not found giftcode name");
  // Copies the upper-case form of the code, not the text exactly as typed.
  Copy(GiftCode());
}

Task<> PopupOperatorGiftcodeReceivedInfo::Initialize(Args args) {
  _giftcode->SetText(args.Get<std::string>(0));
  std::vector<UIDefaultEnhancedCellView::Entry> rows;
  for (const std::string& player : args.Get<std::vector<std::string>>(1)) {
    // The row's action runs long after this loop, so it captures the id by value.
    rows.push_back({player, [player] { Copy(player); }});
  }
  UIDefaultEnhancedCellView::ShowAll(*_scroller, std::move(rows));
  // The arguments are moved away here, so everything the popup needs from them has to be read
  // above. This is a plain function that returns the base class's task, not a coroutine.
  return BasePopup::Initialize(std::move(args));
}
