/*
 * Reveals rewards one after another and celebrates the rare ones with a name, a colour and a
 * flash. Setup hides the items, waits briefly for them to load, then starts their entrances and
 * follows the same timetable in a loop. The skip button only sets showsAll, which the loop reads
 * to finish the remaining entrances without waiting.
 */
#include "ui/framework/popups/reward_reveal.h"

#include "config/core/config_utils.h"
#include "config/tables/item_background_table.h"
#include "platform/core/clock.h"
#include "platform/core/wait.h"
#include "platform/tween/tween.h"
#include "platform/ui/appear.h"
#include "platform/ui/button.h"
#include "platform/ui/canvas_group.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "ui/framework/items/item_slot.h"
#include "ui/framework/items/rarity_views.h"
#include "ui/framework/utils/text_utils.h"
#include "ui/framework/widgets/show.h"

namespace {

constexpr float kLongestLoad = 0.5f;
constexpr float kFlashAlpha = 0.6f;
constexpr float kFlashSeconds = 0.35f;

bool HasLoaded(const Ref<UIBaseItem>& slot) { return !slot->Data() || slot->CurrentItem(); }

/// As its frame shows it.
ItemRarity RarityOf(const UIBaseItem& slot) {
  const Ref<UIRarityItem> piece = slot.CurrentItem().As<UIRarityItem>();
  return piece ? piece->rarity : ConfigUtils::GetDatabase<UIScriptableObject>()->GetBackground(*slot.Data());
}

}  // namespace

void RewardReveal::OnCreate() {
  skip->onClick.Subscribe(this, [this] { showsAll = true; });
}

std::vector<Ref<UIBaseItem>> RewardReveal::Slots() const {
  std::vector<Ref<UIBaseItem>> slots = items->GetComponentsInChildren<UIBaseItem>();
  std::erase_if(slots, [](const auto& slot) { return !slot->Data(); });
  return slots;
}

Task<> RewardReveal::Setup(Ref<Component>, CancelToken token) {
  showsAll = false;
  items->alpha = 0;
  itemName->SetText({});
  ShowPart(flash, false);
  ShowPart(skip, true);
  // A list makes its slots in the coming frame, and pictures may take longer.
  co_await NextFrame(token);
  const double start = TimeOn(TimeKind::Unscaled);
  // Gives up after half a second, so that a slow picture cannot hold up the reveal; an empty list
  // passes at once.
  while (!std::ranges::all_of(Slots(), HasLoaded) && TimeOn(TimeKind::Unscaled) < start + kLongestLoad) {
    co_await NextFrame(token);
  }

  const std::vector<Ref<UIBaseItem>> slots = Slots();
  // Each entrance starts one interval after the one before: with 0.2, the third starts at 0.4
  // seconds.
  for (size_t i = 0; i < slots.size(); ++i) slots[i]->Owner().GetOrAddComponent<Appear>()->Restart(i * interval);
  items->alpha = 1;
  const double first = TimeOn(TimeKind::Unscaled);
  for (size_t i = 0; i < slots.size(); ++i) {
    while (!showsAll && TimeOn(TimeKind::Unscaled) < first + i * interval) co_await NextFrame(token);
    // The slot may have been destroyed during the waits.
    if (!slots[i]) continue;
    if (showsAll) slots[i]->GetComponent<Appear>()->Finish();
    // A slot that has no piece yet counts as common and is not celebrated.
    const ItemRarity rarity = slots[i]->CurrentItem() ? RarityOf(*slots[i]) : ItemRarity::Common;
    slots[i]->SetActiveHighlight(rarity >= ItemRarity::Legendary);
    if (rarity >= ItemRarity::Legendary) Celebrate(*slots[i], rarity);
  }
  ShowPart(skip, false);
}

void RewardReveal::Celebrate(UIBaseItem& slot, ItemRarity rarity) {
  const Color color = Utils::GetColorRarity(rarity);
  slot.SetHighlightColor(color);
  // A later rare item replaces the name, so the last one stays on screen.
  itemName->SetText(Utils::GetTitle(*slot.Data()));
  itemName->SetTextColor(color);
  ShowPart(flash, true);
  flash->color.a = kFlashAlpha;
  // An earlier fade would otherwise go on and hide the flash in the middle of this one.
  Tweens::Kill(flash);
  Tweens::Fade(flash, 0, kFlashSeconds).SetUnscaled().OnComplete([flash = flash] { ShowPart(flash, false); });
}

REGISTER_COMPONENT(RewardReveal)
