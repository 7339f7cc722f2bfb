/*
 * Applies the frame's text edits to the selected field and redraws text, placeholder and caret
 * after them. Being selected is what gives a field the keyboard: `OnSelect` and `OnDeselect`
 * switch text entry, and `OnFrame` ignores edits otherwise. The text is kept as UTF-8 but edited
 * as decoded characters, which is what `caretIndex` counts.
 */
#include "platform/ui/text_input.h"

#include "platform/core/clock.h"
#include "platform/input/input.h"
#include "platform/text/utf8.h"
#include "platform/ui/label.h"

namespace {

constexpr float kBlinkSeconds = 1;

}  // namespace

void TextInput::SetText(std::string newText) {
  if (text == newText) return;
  SetTextWithoutNotify(std::move(newText));
  onValueChanged(text);
}

void TextInput::SetTextWithoutNotify(std::string newText) {
  text = std::move(newText);
  caretIndex = Utf8::Length(text);
  Show();
}

void TextInput::OnBind() {
  Selectable::OnBind();
  Show();
}

void TextInput::OnSelect() {
  Input::SetTextEntry(true);
  caretIndex = Utf8::Length(text);
  Show();
}

void TextInput::OnDeselect() {
  Input::SetTextEntry(false);
  Show();
  onEndEdit(text);
}

void TextInput::OnFrame() {
  if (!IsSelected()) return;
  if (!IsInteractable()) return ClearSelection();
  // Counted from the last edit, so the caret is lit for the first half second after a key and does
  // not vanish during typing.
  caret->Owner().SetActive(Math::Repeat(Clock::UnscaledTime() - lastEditTime, kBlinkSeconds) < kBlinkSeconds / 2);
  // An edit can run handlers that destroy this field or take its selection, so both are checked
  // before each further edit.
  const Ref<TextInput> self = this;
  for (const TextEdit& edit : Input::TextEdits()) {
    if (self && IsSelected()) Apply(edit);
  }
}

bool TextInput::Accepts(const std::u32string& candidate) const {
  if (characterLimit > 0 && std::ssize(candidate) > characterLimit) return false;
  int points = 0;
  for (size_t i = 0; i < candidate.size(); ++i) {
    const char32_t character = candidate[i];
    if (character < U' ' || character == 0x7f) return false;
    // A minus may only come first, so "-" alone passes and a negative number can be begun.
    if (content == Content::Any || (character >= U'0' && character <= U'9') || (character == U'-' && i == 0)) continue;
    if (content != Content::Decimal || character != U'.' || ++points > 1) return false;
  }
  return true;
}

void TextInput::Apply(const TextEdit& edit) {
  std::u32string characters = Utf8::Decode(text);
  switch (edit.kind) {
    case TextEdit::Kind::Insert:
      for (const char32_t character : Utf8::Decode(edit.text)) {
        // Characters are tried one by one, so those that do not fit are dropped and the rest kept:
        // "1a2" put into an empty Integer field leaves "12".
        if (Accepts(std::u32string(characters).insert(caretIndex, 1, character))) {
          characters.insert(caretIndex++, 1, character);
        }
      }
      break;
    case TextEdit::Kind::Backspace:
      if (caretIndex > 0) characters.erase(--caretIndex, 1);
      break;
    case TextEdit::Kind::Delete:
      // At the end of the text this erases nothing, as `erase` allows a position equal to the
      // size.
      characters.erase(caretIndex, 1);
      break;
    case TextEdit::Kind::Left:
      if (caretIndex > 0) --caretIndex;
      break;
    case TextEdit::Kind::Right:
      if (caretIndex < characters.size()) ++caretIndex;
      break;
    case TextEdit::Kind::Home:
      caretIndex = 0;
      break;
    case TextEdit::Kind::End:
      caretIndex = characters.size();
      break;
    case TextEdit::Kind::Submit: {
      const Ref<TextInput> self = this;
      ClearSelection();
      // `ClearSelection` has raised `onEndEdit`, whose handler may have destroyed the field.
      if (self) onSubmit(text);
      return;
    }
  }
  const std::string before = std::exchange(text, Utf8::Encode(characters));
  Show();
  if (text != before) onValueChanged(text);
}

void TextInput::Show() {
  lastEditTime = Clock::UnscaledTime();
  label->SetText(text);
  if (placeholder) placeholder->SetActive(text.empty());
  caret->Owner().SetActive(IsSelected());

  // A long text slides left, so that the caret stays in view.
  const float caretX = IsSelected() ? TextLayout(Utf8::Substring(text, 0, caretIndex), label->Style()).End().x : 0;
  RectTransform& line = label->GetRectTransform();
  // With 300 of room, a caret 4 wide and `caretX` at 350, the line moves to -54. A text that fits
  // stays at 0, and so does one without the keyboard, which shows its beginning.
  line.SetAnchoredPosition({std::min(0.0f, line.ParentRect()->Size().x - caret->Size().x - caretX), 0});
  caret->SetAnchoredPosition({caretX, 0});
}

REGISTER_COMPONENT(TextInput)
