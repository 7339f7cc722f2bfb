#pragma once

#include <string>

/// Who holds this `InputDevice` is shown the text "jump@Gamepad", where there is one, in place of "jump".
void ShowTextsFor(std::string device);
