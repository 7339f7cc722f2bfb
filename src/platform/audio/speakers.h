#pragma once

#include <cstdint>
#include <memory>

class Mixer;

/// The machine's audio device, playing the game for as long as this lives. Without a device it does nothing.
class Speakers {
 public:
  Speakers();
  ~Speakers();
  Speakers(const Speakers&) = delete;
  Speakers& operator=(const Speakers&) = delete;

  /// Holds the sound while the window is minimised, whatever the game itself has paused.
  void SetSuspended(bool suspended);
  /// Each frame: headphones may be unplugged, and a sound server may start anew.
  void ReopenIfLost();

 private:
  bool Open();

  std::shared_ptr<Mixer> mixer;
  uint32_t device = 0;
  uint32_t lastAttempt = 0;  // in milliseconds
};
