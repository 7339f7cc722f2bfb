#pragma once

#include <string>

#include "platform/assets/string_tables.h"
#include "platform/navigation/window.h"

class Button;
class Label;

/// The newest published build, as the remote setting "new_version" announces it.
struct GameVersionRemote {
  int code_version_feature = 0;
  std::string version;
  std::string branch;
  bool isEnable = false;
  FIELDS(GameVersionRemote, code_version_feature, version, branch, isEnable)
};

/// Sends the player to the store for a build that this one must not run without. Nothing on it closes it. Its argument
/// is a `GameVersionRemote`.
class PopupForceUpdate : public ActivityWindow {
 public:
  Task<> Initialize(Args args) override;
  Task<> Cleanup(Args args) override;

  void OnStart() override;

  /// When it has been hidden.
  Event<> callbackExit;

 private:
  Ref<Label> m_Desc;
  Ref<Button> m_UpdateBtn;
  LocalizedString m_LocalizeDesc;  // {0} is the version
  FIELDS(PopupForceUpdate, m_Desc, m_UpdateBtn, m_LocalizeDesc)
};
