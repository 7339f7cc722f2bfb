#pragma once

#include <memory>
#include <string>
#include <vector>

/// What lies outside the game's window. This base class touches nothing and remembers what it was asked, which is
/// what tests and playtests run on; the real window installs one that reaches the player's desktop.
class Desktop {
 public:
  static Desktop& Current();
  static void Install(std::unique_ptr<Desktop> desktop);

  virtual ~Desktop() = default;

  virtual void SetClipboard(const std::string& text) { clipboard = text; }
  virtual std::string Clipboard() { return clipboard; }
  virtual bool OpenUrl(const std::string& url);
  /// What the player's keyboard says on the key that is called `name` on an American one.
  virtual std::string KeyCaption(const std::string& name) { return name; }
  virtual void Rumble(float strength, float seconds) { rumbles.push_back(strength); }

  std::string language = "en";
  // Other players see it until a nickname is chosen, so it is never the host name, which often holds the owner's.
  std::string deviceName = "Wanderer";
  std::string model = "Desktop";
  std::string operatingSystem = "Linux";

  std::vector<std::string> openedUrls;
  std::vector<float> rumbles;

 private:
  std::string clipboard;
};
