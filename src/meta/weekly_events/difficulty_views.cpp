/*
 * Shows the chosen difficulty of an event and a list to change it. `SetData` stores the event, the
 * choice and the callback, and `Refresh` passes them on to the items. A press on the current item
 * toggles the list, and a press in the list updates the view before the outside callback hears of
 * it.
 */
#include "meta/weekly_events/difficulty_views.h"

#include "config/core/localize_utils.h"
#include "platform/data/enum.h"
#include "platform/ui/button.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "ui/framework/badges/ui_noti.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/widgets/show.h"

REGISTER_COMPONENT(UIDifficultyItem)
REGISTER_COMPONENT(UIDifficulty)

void UIDifficultyItem::OnStart() {
  // Reads the callback and the difficulty at the press, so `SetData` can change both without
  // subscribing again.
  buttonClick->onClick.Subscribe(this, [this] { _onClick(_difficultyType); });
}

Task<> UIDifficultyItem::SetData(int eventId, WorldDifficultyType difficulty, Choice onClick) {
  _difficultyType = difficulty;
  _onClick = std::move(onClick);
  textDifficulty->SetText(LocalizeUtils::GetLocalizeEvent(EnumLowerName(difficulty)));
  noti->id2 = static_cast<int>(difficulty);
  noti->SetData(eventId);
  // Text and badge are set by now, as this is no coroutine; the returned task stands for the icon
  // alone.
  return Utils::ShowSprite(icon, Utils::GetSpriteAtlas(Atlas::Event, fmt::format("{}", difficulty)));
}

void UIDifficulty::OnStart() {
  buttonClose->onClick.Subscribe(this, [this] { AllDifficulty->SetActive(false); });
}

bool UIDifficulty::HandleBackKey() {
  // Has to be read before the list closes, or the answer would be false each time.
  const bool isOpen = AllDifficulty->IsActive();
  AllDifficulty->SetActive(false);
  return isOpen;
}

void UIDifficulty::OnEnable() { AllDifficulty->SetActive(false); }

void UIDifficulty::SetData(int eventId, WorldDifficultyType difficulty, UIDifficultyItem::Choice onSelect) {
  id = eventId;
  _difficultyType = difficulty;
  _onSelectDifficulty = std::move(onSelect);
  noti->SetData(id);
  // Comes last, since it reads the fields set above.
  Refresh();
}

void UIDifficulty::Refresh() {
  for (int i = 0; i < std::ssize(difficultyItems); ++i) {
    // The position is the difficulty: the item at index 2 stands for the enum value 2.
    const auto choice = static_cast<WorldDifficultyType>(i);
    difficultyItems[i]
        ->SetData(id, choice, [this](WorldDifficultyType difficulty) { OnClickChangeDifficulty(difficulty); })
        .Forget();
    ShowState(*difficultyItems[i], "Chosen", choice == _difficultyType);
  }
  CurrentDifficultyItem->SetData(id, _difficultyType, [this](WorldDifficultyType) { ShowAllDifficulty(); }).Forget();
}

void UIDifficulty::ShowAllDifficulty() { AllDifficulty->SetActive(!AllDifficulty->IsActive()); }

void UIDifficulty::OnClickChangeDifficulty(WorldDifficultyType difficulty) {
  _difficultyType = difficulty;
  AllDifficulty->SetActive(false);
  Refresh();
  // Called last, so the receiver finds the list closed and the new choice shown.
  _onSelectDifficulty(difficulty);
}
