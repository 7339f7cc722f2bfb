#pragma once

#include <optional>

#include "platform/core/task.h"
#include "server/gift_codes/gift_code_models.h"

class OperatorService;
class TextInput;
class Toggle;

/// What the operators' windows for gift codes have in common.
namespace GiftCodeForms {

/// The controls that describe new codes.
struct NewCodes {
  Ref<TextInput> names;  // separated by commas
  Ref<Toggle> areRandom;
  Ref<Toggle> areSeveral;
  Ref<TextInput> count;
  Ref<TextInput> expirationDate;
  Ref<TextInput> usageLimit;
  bool areUpperCase = false;  // whatever the case in which the names are typed
};

/// The order in which operators choose among them: `None` comes last.
std::vector<std::string> ItemTypeNames();
/// Ten years from now.
std::string DefaultExpiration();

std::string GenerateRandomString(int length);
std::vector<std::string> GenerateRandomString(int length, int count);

/// One value a line. Throws JsonError for what is no JSON.
std::string BeautifyJson(const std::string& json);

/// Gives the server's reply, or nothing when a control is not filled in properly, which it reports. Names that it made
/// up show in their field.
Task<std::optional<std::string>> Create(NewCodes codes, std::vector<ItemReward> rewards,
                                        Ref<OperatorService> operators);

}  // namespace GiftCodeForms
