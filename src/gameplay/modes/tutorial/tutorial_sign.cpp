#include "platform/assets/string_tables.h"
#include "platform/draw/world_text.h"

/// A board in a tutorial room that says what to do there. Its template shows the keys and the button for it.
class TutorialSign : public Component {
 public:
  void OnEnable() override {
    titleLabel->text = title.Text();
    hintLabel->text = hint.Text();
  }

 private:
  LocalizedString title;
  LocalizedString hint;
  Ref<WorldText> titleLabel;
  Ref<WorldText> hintLabel;
  FIELDS(TutorialSign, title, hint, titleLabel, hintLabel)
};

REGISTER_COMPONENT(TutorialSign)
