#include "platform/assets/string_tables.h"
#include "platform/draw/world_text.h"

/// A board in a tutorial room that says what to do there. Its template shows the keys and the button for it.
class TutorialSign : public Component {
 public:
  void OnEnable() override {
    titleLabel->text = title.Text();
    hintLabel->text = hint.Text();
    if (keyLabel) keyLabel->text = key.Text();
  }

 private:
  LocalizedString title;
  LocalizedString hint;
  LocalizedString key;  // for one that has a word on it and no letter
  Ref<WorldText> titleLabel;
  Ref<WorldText> hintLabel;
  Ref<WorldText> keyLabel;
  FIELDS(TutorialSign, title, hint, key, titleLabel, hintLabel, keyLabel)
};

REGISTER_COMPONENT(TutorialSign)
