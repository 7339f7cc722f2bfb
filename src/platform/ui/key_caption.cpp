#include "platform/device/desktop.h"
#include "platform/draw/world_text.h"
#include "platform/ui/label.h"

/// Lies on a text that names a key by its place on an American keyboard, and names it as the player's own does: the key
/// left of S is A on the one, and Q on a French one.
class KeyCaption : public Component {
 public:
  void OnStart() override {
    const Ref<Label> label = GetComponent<Label>();
    if (label && label->Key().IsEmpty()) label->SetText(Desktop::Current().KeyCaption(label->Text()));
    if (const Ref<WorldText> sign = GetComponent<WorldText>()) sign->text = Desktop::Current().KeyCaption(sign->text);
  }
};

REGISTER_COMPONENT(KeyCaption)
