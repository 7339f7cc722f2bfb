#pragma once

#include <functional>
#include <string>

#include "platform/data/fields.h"
#include "platform/services/service_card.h"

class Button;
class Label;
class TextInput;

/// The account's page in the stand-in for the games services. It shows the account's code, or asks for one.
class GamesAccountCard : public ServiceCard {
 public:
  /// `code` is empty while the device has no account.
  static void Open(const std::string& code, std::function<void()> onSignedIn);

  void OnCreate() override;

 private:
  void SignIn();

  Ref<SceneObject> known;
  Ref<SceneObject> unknown;
  Ref<Label> code;
  Ref<Button> copy;
  Ref<TextInput> input;
  Ref<Button> signIn;
  Ref<Label> trouble;
  Ref<Button> close;
  FIELDS(GamesAccountCard, known, unknown, code, copy, input, signIn, trouble, close)

  std::function<void()> onSignedIn;
};
