#pragma once

/// What spawning and flinching ask of an enemy's brain. An enemy without one just stands there.
class IEnemyBrain {
 public:
  virtual ~IEnemyBrain() = default;

  /// Starts it thinking, at the end of each spawn.
  virtual void Initialize() = 0;
  /// Ends the current action at once.
  virtual void ForceDoNothing() = 0;
  virtual void PauseThinking(bool pause) = 0;
};
