#pragma once

#include <fstream>
#include <memory>
#include <string>

#include "platform/audio/mixer.h"

/// Writes what a playtest sounds like to a WAV file, frame by frame with its clock.
class Recording {
 public:
  ~Recording() { Stop(); }

  void Start(const std::string& path);
  void Stop();
  void AfterFrame();

 private:
  std::ofstream file;
  std::shared_ptr<Mixer> mixer;  // none while it does not run
  uint32_t bytes = 0;
};
