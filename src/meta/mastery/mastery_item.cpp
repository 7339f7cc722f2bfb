/*
 * Draws one mastery as a card or as a padlock with a hint, and words its bonus for the popups.
 * `SetData` chooses the face, fills in the level and keeps the click action that `OnStart` wires
 * to the button. The effects are separate tasks that the page starts afterwards.
 */
#include "meta/mastery/mastery_item.h"

#include "combat/heroes/mastery_bonus.h"
#include "config/core/localize_utils.h"
#include "domain/records/mastery_record.h"
#include "platform/core/wait.h"
#include "platform/text/format.h"
#include "platform/ui/button.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/widgets/show.h"

REGISTER_COMPONENT(UIMasteryItem)

namespace {

constexpr float kFxSeconds = 1;

// The effect is taken by value, so the task holds its own reference across the wait. The wait is
// unscaled, so a slowed or paused game does not stretch it.
Task<> Flash(Ref<SceneObject> effect, CancelToken token) {
  if (!effect) co_return;
  effect->SetActive(true);
  co_await DelayUnscaled(kFxSeconds, token);
  effect->SetActive(false);
}

}  // namespace

std::string DescribeMasteryBonus(const MasteryItemData& mastery, float value, std::optional<float> before) {
  // `CoinIncrement` is a percentage whatever its operation; the others are only with `AddPercent`.
  const bool isPercent =
      mastery.masteryType == MasteryType::CoinIncrement || mastery.operation == MathOperation::AddPercent;
  const char* unit = isPercent ? "%" : "";
  std::string text = LocalizeUtils::GetLocalizeCommon("with_colon", {mastery.desc.Text()});
  if (before) text += Format(" <color=#FFFFFF>+{0}{1}</color> >>", *before, unit);
  return text + Format(" <color=#4EC734>+{0}{1}</color>", value, unit);
}

void UIMasteryItem::OnStart() {
  const Ref<Button> button = GetComponent<Button>();
  if (!button) return;  // on a popup it is only shown
  button->onClick.Subscribe(this, [this] {
    // The popups pass no click action, and `data` is null until the first `SetData`.
    if (callback && data) callback(*data);
  });
}

void UIMasteryItem::SetData(const MasteryItemData& localData, const MasteryItemUserData& userData, ClickAction onClick,
                            bool isConfig) {
  // Only the address is kept, so the table entry must outlive this item. `userData` is read just
  // during this call, so a new level shows after another `SetData`.
  data = &localData;
  callback = std::move(onClick);
  const bool isLearned = isConfig || userData.Level > 0;
  goActive->SetActive(isLearned);
  goLock->SetActive(!isLearned);
  if (!isLearned) {
    // The draw compares `levelFirstUnlock` with the total before the purchase. A value of 4 is
    // therefore met by the fifth upgrade, and the hint says 5.
    textHint->SetKey({"mastery_windows", "unlocks_at"}, {ToText(localData.levelFirstUnlock + 1)});
    return;
  }

  textName->SetKey(localData.name);
  Utils::ShowSprite(icon, Utils::GetSpriteMasteryAtlas(localData.icon)).Forget();
  // A boost adds nothing to a mastery that has not been learned, even when `isConfig` shows its
  // face.
  const bool isBoosted = MasteryBonus::IsBoostRunning() && userData.Level > 0;
  textLevel->GetTransform().Parent()->Owner().SetActive(!isBoosted);
  textLevelBoots->GetTransform().Parent()->Owner().SetActive(isBoosted);
  FxBoostLoop->SetActive(isBoosted);
  const bool isMax = userData.Level >= localData.levelMax;
  const std::string level = isMax ? LocalizeUtils::GetLocalizeCommon("level_max") : ToText(userData.Level);
  // Level 3 under a boost reads "3 +1" inside the level text. At the top level the word for the
  // maximum takes the number's place and is shown without that text around it.
  const std::string shown = isBoosted ? Format("{0} +1", level) : level;
  (isBoosted ? textLevelBoots : textLevel)->SetText(isMax ? shown : LocalizeUtils::GetLocalizeCommon("level", {shown}));
}

Task<> UIMasteryItem::ShowFxBoot() {
  co_await Flash(FxBoost, DisableToken());
  FxBoostLoop->SetActive(true);
}

Task<> UIMasteryItem::ShowFxUnlockUpgrade() { co_await Flash(FxUnlockUpgrade, DisableToken()); }
