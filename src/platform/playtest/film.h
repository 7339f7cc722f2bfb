#pragma once

#include <string>

class Playtest;

/// Takes a picture every so many frames while a playtest goes on, to watch what moves.
class Film {
 public:
  /// Writes `folder`/0000.png and so on.
  void Start(std::string folder, int framesApart);
  void Stop() { framesApart = 0; }
  void AfterFrame(const Playtest& playtest);

 private:
  std::string folder;
  int framesApart = 0;  // 0 while it does not run
  int frame = 0;
};
