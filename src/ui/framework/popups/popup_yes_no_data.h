#pragma once

#include <functional>
#include <string>

/// What a confirmation asks. An empty label means the usual one, and either action may be empty.
struct PopupYesNoData {
  PopupYesNoData() = default;
  PopupYesNoData(std::string title, std::string description, std::function<void()> actionYes,
                 std::function<void()> actionNo = {}, std::string strYes = {}, std::string strNo = {},
                 bool canShowCloseBtn = false)
      : title(std::move(title)),
        description(std::move(description)),
        strYes(std::move(strYes)),
        strNo(std::move(strNo)),
        actionYes(std::move(actionYes)),
        actionNo(std::move(actionNo)),
        canShowCloseBtn(canShowCloseBtn) {}

  std::string title;
  std::string description;
  std::string strYes;
  std::string strNo;
  std::function<void()> actionYes;
  std::function<void()> actionNo;
  bool canShowCloseBtn = false;
  bool isYesUsual = false;  // so that the keys start there, and not on the no
  bool mustBeRead = false;  // comes unasked or late, and an answer takes progress away
};
