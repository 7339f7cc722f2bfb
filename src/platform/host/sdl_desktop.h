/*
 * Answers the `Desktop` interface through SDL; its constructor looks up the language and system
 * details once, at the start.
 */
#pragma once

#include "platform/device/desktop.h"

/// The player's real desktop.
class SdlDesktop : public Desktop {
 public:
  SdlDesktop();

  void SetClipboard(const std::string& text) override;
  std::string Clipboard() override;
  bool OpenUrl(const std::string& url) override;
  std::string KeyCaption(const std::string& name) override;
  void Rumble(float strength, float seconds) override;
};
