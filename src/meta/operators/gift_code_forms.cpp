/*
 * Turns the operators' gift code form into a request to create codes. Create checks the rewards,
 * settles the names, then reads the date and usage limit, and stops at the first of these that
 * cannot be used. Names are either taken from the field or made up, and the server's reply comes
 * back as indented JSON.
 */
#include "meta/operators/gift_code_forms.h"

#include <algorithm>

#include "meta/moderation/operator_service.h"
#include "platform/math/random.h"
#include "platform/text/number_text.h"
#include "platform/text/strings.h"
#include "platform/time/date_time.h"
#include "platform/ui/text_input.h"
#include "platform/ui/toggle.h"
#include "server/gift_codes/gift_code_api.h"

namespace {

constexpr int kCodeLength = 10;
constexpr int kExpirationDays = 3650;

/// Nothing when it is not said how many to make up.
std::optional<std::vector<std::string>> NamesIn(const GiftCodeForms::NewCodes& codes, OperatorService& operators) {
  // Typed names count only while the random toggle is off; an empty field also leads to made-up
  // names.
  const bool areGiven = !codes.areRandom->IsOn() && !codes.names->Text().empty();
  if (areGiven) {
    const std::string typed = codes.names->Text();
    const std::string names = codes.areUpperCase ? Strings::ToUpper(typed) : typed;
    // With upper case asked for, "ab,cd" gives the two codes "AB" and "CD".
    if (codes.areSeveral->IsOn()) return Strings::Split(names, ",");
    codes.names->SetText(names);
    return std::vector{names};
  }
  const std::optional<int> count = codes.areSeveral->IsOn() ? TryParse<int>(codes.count->Text()) : 1;
  if (!count) return std::nullopt;
  const std::vector<std::string> names = GiftCodeForms::GenerateRandomString(kCodeLength, *count);
  // The made-up names are put in the field. With the random toggle off, a second press finds them
  // there and sends the same names again.
  codes.names->SetText(Strings::Join(names, ","));
  if (!codes.areRandom->IsOn()) operators.ReportSuccess("Random gift code name generated");
  return names;
}

std::optional<DateTime> UtcIn(const std::string& text) {
  const std::optional<DateTime> date = DateTime::TryParse(text);
  return date ? std::optional(date->WithKind(DateTimeKind::Utc)) : std::nullopt;
}

}  // namespace

std::vector<std::string> GiftCodeForms::ItemTypeNames() {
  std::vector<std::string> names;
  for (const ItemType type : EnumValues<ItemType>()) {
    if (type != ItemType::None) names.push_back(EnumName(type));
  }
  // The loop leaves None out so that it can be added here as the last choice.
  names.push_back(EnumName(ItemType::None));
  return names;
}

std::string GiftCodeForms::DefaultExpiration() {
  return DateTime::UtcNow().AddDays(kExpirationDays).ToString("yyyy-MM-ddTHH:mm:ssZ");
}

std::string GiftCodeForms::GenerateRandomString(int length) {
  constexpr std::string_view kLetters = "ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789";
  std::string code;
  // There are 36 characters, so the index must stay within 0 to 35; this relies on Range excluding
  // its upper bound.
  for (int i = 0; i < length; ++i) code += kLetters[Random::Range(0, std::ssize(kLetters))];
  return code;
}

std::vector<std::string> GiftCodeForms::GenerateRandomString(int length, int count) {
  std::vector<std::string> codes;
  for (int i = 0; i < count; ++i) codes.push_back(GenerateRandomString(length));
  return codes;
}

std::string GiftCodeForms::BeautifyJson(const std::string& json) {
  constexpr int kIndent = 2;
  // An empty string is not valid JSON and would fail to parse, so it is shown as null.
  return json.empty() ? "null" : Json::Parse(json).Dump(kIndent);
}

// The parameters are taken by value because the coroutine still uses them after its caller has
// moved on.
Task<std::optional<std::string>> GiftCodeForms::Create(NewCodes codes, std::vector<ItemReward> rewards,
                                                       Ref<OperatorService> operators) {
  const auto refuse = [&](const char* reason) {
    operators->ReportFailure(reason);
    return std::nullopt;
  };
  if (rewards.empty()) co_return refuse("Please add at least 1 reward");
  const auto names = NamesIn(codes, *operators);
  if (!names) co_return std::nullopt;
  const std::optional<DateTime> expirationDate = UtcIn(codes.expirationDate->Text());
  if (!expirationDate) co_return refuse("Invalid expiration date");
  const std::optional<int> usageLimit = TryParse<int>(codes.usageLimit->Text());
  if (!usageLimit) co_return refuse("Invalid usage limit");
  operators->ReportSuccess("Creating gift code(s). Please wait...");
  // The count may be blank when names were typed or a single code is wanted; 1 is sent then.
  const int count = TryParse<int>(codes.count->Text()).value_or(1);
  co_return BeautifyJson(co_await WhileLoading(
      GiftCodeAPI::CreateGiftCode(OperatorService::OwnId(), *names, *expirationDate, *usageLimit, rewards, "", count)));
}
