/*
 * Lets the player pick an event's difficulty from a list that opens at the current one. Both the
 * current choice and the entries of the list are the same kind of item, told apart by the callback
 * they are given. `SetData` has to come before a press, as it supplies those callbacks.
 */
#pragma once

#include <functional>
#include <vector>

#include "config/enums/game_mode.h"
#include "platform/core/task.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"
#include "platform/ui/back_key.h"

class Button;
class Image;
class Label;
class UINoti;

/// A difficulty of a weekly dungeon, to be chosen.
class UIDifficultyItem : public Component {
 public:
  using Choice = std::function<void(WorldDifficultyType)>;

  Task<> SetData(int eventId, WorldDifficultyType difficulty, Choice onClick);

  void OnStart() override;

 private:
  Ref<Image> icon;
  Ref<Label> textDifficulty;
  Ref<Button> buttonClick;
  // Gets the event and the difficulty, while the picker's own badge gets the event alone.
  Ref<UINoti> noti;
  FIELDS(UIDifficultyItem, icon, textDifficulty, buttonClick, noti)

  WorldDifficultyType _difficultyType = WorldDifficultyType::Easy;
  Choice _onClick;
};

/// The difficulty that is chosen now, above which the four of them open.
class UIDifficulty : public Component, public IBackKeyHandler {
 public:
  // True when the press found the list open and closed it.
  bool HandleBackKey() override;
  void SetData(int eventId, WorldDifficultyType difficulty, UIDifficultyItem::Choice onSelect);

  void OnStart() override;
  void OnEnable() override;

 private:
  void Refresh();
  void ShowAllDifficulty();
  void OnClickChangeDifficulty(WorldDifficultyType difficulty);

  // In the order of the enum's values.
  std::vector<Ref<UIDifficultyItem>> difficultyItems;
  Ref<SceneObject> AllDifficulty;
  Ref<UIDifficultyItem> CurrentDifficultyItem;
  Ref<Button> buttonClose;
  Ref<UINoti> noti;
  FIELDS(UIDifficulty, difficultyItems, AllDifficulty, CurrentDifficultyItem, buttonClose, noti)

  int id = 0;  // the event's
  WorldDifficultyType _difficultyType = WorldDifficultyType::Easy;
  // Runs on a pick from the list, even of the difficulty already chosen.
  UIDifficultyItem::Choice _onSelectDifficulty;
};
