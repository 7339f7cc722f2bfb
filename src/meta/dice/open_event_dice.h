#pragma once

/// The argument of "PopupOpenEventDice".
struct OpenEventDiceData {
  int heroId = -1;  // none
};
