/*
 * Turns the clicks and presses of a plain Button into the game's sound, dip, click pause and
 * inactive look. A click goes through HandleOnClick, which plays the sound, raises onClick and
 * then may block the button for a while. Presses scale Content through one shared tween, so a
 * release takes over from an unfinished dip. The SetActiveButton overloads reduce costs to three
 * flags and end in the one that sets sprites, clickability and text colour.
 */
#include "ui/framework/buttons/base_button.h"

#include "config/sound/sound_list.h"
#include "domain/rewards/currency_operations.h"
#include "platform/core/wait.h"
#include "platform/ui/label.h"
#include "ui/framework/widgets/show.h"

namespace {

constexpr float kPressSeconds = 0.2f;
constexpr float kReleaseSeconds = 0.05f;

using Sound = ZQAudioLibrarySounds;
constexpr std::pair<UISoundType, Sound> kSounds[] = {
    {UISoundType::NormalButton, Sound::UI_NormalButton},   {UISoundType::CloseButton, Sound::UI_CloseButton},
    {UISoundType::CheckButton, Sound::UI_CheckButton},     {UISoundType::TabButton, Sound::UI_TabButton},
    {UISoundType::OpenPopup, Sound::UI_OpenPopup},         {UISoundType::GainBesource, Sound::UI_GainBesource},
    {UISoundType::LevelUpItem, Sound::UI_LevelUpItem},     {UISoundType::Fuse, Sound::UI_Fuse},
    {UISoundType::ConfirmButton, Sound::UI_ConfirmButton}, {UISoundType::BuyButton, Sound::UI_BuyButton},
};

}  // namespace

void BaseButton::SetReference() {
  if (!buttonClick) buttonClick = GetComponentInChildren<Button>(Inactive::Include);
}

void BaseButton::OnStart() {
  buttonClick->sound.clear();  // `SoundType` takes its place
  buttonClick->onClick.Subscribe(this, &BaseButton::HandleOnClick);
}

void BaseButton::HandleOnClick() {
  // A listener of onClick may destroy this button, so self is tested before the members are read
  // again.
  const Ref<BaseButton> self = this;
  PlaySound();
  onClick();
  if (self && timeDelayClick > 0) DelayClick().Forget();
}

void BaseButton::PlaySound() {
  for (const auto& [type, sound] : kSounds) {
    // A type without a row in kSounds, such as None, plays nothing.
    if (type == SoundType && !muteSound) Audio::PlaySound(sound);
  }
}

Task<> BaseButton::DelayClick() {
  // Colours are recorded only once. A later delayed click restores these same colours, and images
  // added since then are left alone.
  if (imageDelayClick.empty()) {
    for (const Ref<Image>& image : GetComponentsInChildren<Image>()) imageDelayClick.emplace_back(image, image->color);
  }
  buttonClick->interactable = false;
  for (const auto& [image, color] : imageDelayClick) {
    // Only pure white images are dimmed, so tinted ones keep their colour during the pause.
    if (image && image->color == Color(1, 1, 1, 1)) image->color = Color(0.5f, 0.5f, 0.5f, 1);
  }
  co_await Delay(timeDelayClick, DestroyToken());
  for (const auto& [image, color] : imageDelayClick) {
    if (image) image->color = color;
  }
  buttonClick->interactable = true;
}

void BaseButton::OnPointerDown(const PointerEvent&) {
  // The dip needs activeEffect and an active Content, but actonPointerDown runs either way.
  if (CanDip()) Scale(kPressSeconds, Vec3(scalePointerDown), completeEffectPointerDown, Ease::OutCirc);
  if (actonPointerDown) actonPointerDown();
}

void BaseButton::OnPointerUp(const PointerEvent&) {
  // A button that was pressed and then made inactive must still come back up.
  if (CanDip() || (Content && std::exchange(isDipped, false)))
    Scale(kReleaseSeconds, Vec3(1), completeEffectPointerUp, Ease::OutCirc);
  if (actonPointerUp) actonPointerUp();
}

void BaseButton::Scale(float duration, Vec3 end, std::function<void()> callback, Ease ease) {
  // Set for a target other than full size, so OnPointerUp knows that Content must come back even
  // if CanDip has turned false meanwhile.
  isDipped = end != Vec3(1);
  // Two tweens on the same scale would fight, so the running one ends before the next starts.
  _sequenceScale.Kill();
  // Unscaled, so that the dip also plays while game time stands still.
  _sequenceScale = Tweens::Scale(Content, end, duration).SetEase(ease).SetUnscaled();
  if (callback) _sequenceScale.OnComplete(std::move(callback));
}

void BaseButton::SetActiveButton(bool isActive, bool canClick, bool isColorDefault) {
  // Must come before the loop, which may overwrite the first icon's sprite and so lose the active
  // look.
  if (!icons.empty() && !spriteImageActive) spriteImageActive = icons.front()->sprite;
  for (const Ref<Image>& icon : icons)
    icon->sprite = isActive ? spriteImageActive : isColorDefault ? deactiveSprite : spriteColorRed;
  activeEffect = isActive;
  if (buttonClick) {
    buttonClick->interactable = isActive || canClick;
    // The sprite shows that it is off. The control need not turn that grey as well.
    if (!icons.empty()) buttonClick->feedback = buttonClick->interactable;
  }
  if (text) text->SetTextColor(isActive ? colorTextActive : deactiveColorText);
}

void BaseButton::SetActiveButton(bool isActive, const ItemPtr& quantityGoldNeed, bool canClick) {
  // Whether the player can pay is passed as isColorDefault: an inactive button is grey if they can
  // and red if not.
  SetActiveButton(isActive, canClick, PlayerDataCurrencyExtension::CanSpentCurrency(*quantityGoldNeed));
}

void BaseButton::SetActiveButton(const ItemPtr& coin, const ItemList& itemSpents) {
  const bool hasCoins = PlayerDataCurrencyExtension::CanSpentCurrency(*coin);
  const bool hasItems = PlayerDataCurrencyExtension::CanSpentCurrency(itemSpents);
  // Coins short but items enough gives false, true, false: inactive, clickable, red. With the
  // items short as well, the last flag is true and the button is grey.
  SetActiveButton(hasCoins && hasItems, true, hasCoins || !hasItems);
}

void BaseButton::SetBackground(const Sprite& sprite) {
  if (Background && sprite) Background->sprite = sprite;
}

void BaseButton::SetTick(bool active) { ShowPart(tickGO, active); }

void BaseButton::SetBlack(bool isBlack) { ShowPart(goBlack, isBlack); }

void BaseButton::SetText(std::string value) {
  if (text) text->SetText(std::move(value));
}

void BaseButtonExtendAction::OnStart() {
  baseButton = GetComponent<BaseButton>();
  // Listens to the Button itself, not to BaseButton's onClick, so the action doesn't depend on
  // HandleOnClick. buttonClick must be filled by now, which BaseButton does in OnBind.
  if (baseButton) baseButton->buttonClick->onClick.Subscribe(this, &BaseButtonExtendAction::OnClicked);
}

REGISTER_COMPONENT(BaseButton)
