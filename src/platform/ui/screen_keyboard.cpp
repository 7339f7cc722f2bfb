/*
 * Puts a key on the panel for each letter in `letters`, then looks every frame at whether the
 * selected control is a text field and a gamepad is in use, and shows or hides the panel to match.
 * Keys do not touch the field: letters, space, erase and done go into `InputFeed` as text edits,
 * while shift only changes the case.
 */
#include "platform/assets/instantiate.h"
#include "platform/core/global.h"
#include "platform/input/input.h"
#include "platform/ui/back_key.h"
#include "platform/ui/button.h"
#include "platform/ui/keeps_selection.h"
#include "platform/ui/key_focus.h"
#include "platform/ui/label.h"
#include "platform/ui/text_input.h"

/// Letters for somebody who holds nothing but a gamepad: it shows while a text field has the keyboard. Those who use
/// their fingers get the system's own.
class ScreenKeyboard : public Component, public IBackKeyHandler {
 public:
  void OnCreate() override {
    for (size_t i = 0; i < letters.size(); ++i) {
      // Each string that holds a letter needs a row at the same index, as `at` throws without one.
      for (const char letter : letters[i]) AddKey(rows.at(i), letter);
    }
    shift->onClick.Subscribe(this, [this] {
      isUpper = !isUpper;
      for (const auto& [key, letter] : keys) Show(*key, letter);
    });
    const auto edit = [this](const Ref<Button>& key, TextEdit change) {
      key->onClick.Subscribe(this, [change] { InputFeed::Edit(change); });
    };
    edit(space, {.text = " "});
    edit(erase, {TextEdit::Kind::Backspace});
    edit(done, {TextEdit::Kind::Submit});
  }

  void OnFrame() override {
    const auto* field = dynamic_cast<const TextInput*>(Selectable::Selected());
    const bool isWanted = field && Input::Device() == InputDevice::Gamepad;
    if (isWanted) typed->SetText(field->Text() + "|");
    // What follows runs only on a change, so `Guide` is not called anew on every frame.
    if (panel->IsActiveSelf() == isWanted) return;
    panel->SetActive(isWanted);
    Global<KeyFocus>().Guide(isWanted ? keys.front().first : nullptr);
  }

  bool HandleBackKey() override {
    const bool isShowing = panel->IsActive();
    // The panel is not hidden here: with nothing selected, the next `OnFrame` finds no field and
    // switches it off.
    if (isShowing) Selectable::ClearSelection();
    return isShowing;
  }

 private:
  char Cased(char letter) const { return static_cast<char>(isUpper ? std::toupper(letter) : letter); }
  void Show(Button& key, char letter) { key.GetComponentInChildren<Label>()->SetText(std::string(1, Cased(letter))); }

  void AddKey(const Ref<Transform>& row, char letter) {
    const Ref<Button> key = Instantiate<Button>(keyTemplate, row);
    Show(*key, letter);
    // The letter is cased at the press, so shift takes effect without subscribing again.
    key->onClick.Subscribe(this, [this, letter] { InputFeed::Edit({.text = std::string(1, Cased(letter))}); });
    keys.emplace_back(key, letter);
  }

  Ref<SceneObject> panel;
  Ref<Label> typed;                  // what the panel may cover
  std::vector<std::string> letters;  // of each row
  std::vector<Ref<Transform>> rows;
  AssetRef keyTemplate = "ScreenKey";
  Ref<Button> shift;
  Ref<Button> space;
  Ref<Button> erase;
  Ref<Button> done;
  FIELDS(ScreenKeyboard, panel, typed, letters, rows, keyTemplate, shift, space, erase, done)

  std::vector<std::pair<Ref<Button>, char>> keys;
  bool isUpper = false;
};

REGISTER_COMPONENT(KeepsSelection)
REGISTER_COMPONENT(ScreenKeyboard)
