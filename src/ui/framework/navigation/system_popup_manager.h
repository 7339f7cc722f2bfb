#pragma once

#include <string>
#include <vector>

#include "platform/core/task.h"
#include "platform/data/args.h"
#include "platform/scene/component.h"

namespace SystemPopupPriority {
inline constexpr int PopupNoticeBanUser = 100;
inline constexpr int PopupContinueGame = 99;
}  // namespace SystemPopupPriority

/// An activity that shows above everything else. It hides itself by its `Id` when it is dismissed.
class ISystemPopup {
 public:
  virtual ~ISystemPopup() = default;
  /// Higher wins.
  virtual int Priority() const = 0;
  /// Its key.
  virtual std::string Id() const = 0;
};

/// Decides whether a system popup may take the place of the one before it.
class SystemPopupManager : public Component {
 public:
  /// Dropped if its priority is below that of the last one shown, even when that one has been dismissed since.
  Task<> ShowSystemPopup(std::string activityName, int priority, Args data);

  void AddPopup(const ISystemPopup& popup);
  void RemovePopup(const ISystemPopup& popup);

 private:
  /// What is kept of a popup, which may be gone by the next request.
  struct Shown {
    int priority;
    std::string id;
  };

  std::vector<Shown> m_OrderPopups;  // lowest priority first
};
