#pragma once

/// An arena round ended.
struct OnRoundEnd {
  int round = 0;
  int playerScore = 0;
  int opponentScore = 0;
  bool PlayerWin = false;
};

/// The seconds left in the arena round.
struct BattleCooldown {
  int remainingCooldown = 0;
  bool isOverTime = false;
};
