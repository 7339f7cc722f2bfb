#pragma once

#include "config/core/base_item.h"
#include "ui/framework/popups/popup_yes_no_data.h"
#include "ui/framework/popups/question.h"
#include "ui/framework/windows/base_popup.h"

class Confirmation;
class Label;

/// A question that has to be answered: the back key does not close it. Its argument is a `PopupYesNoData`.
class PopupConfirmYesNo : public BasePopup, public IQuestion {
 public:
  using BasePopup::Close;
  Task<> Initialize(Args args) override;
  void Close(std::function<void()> callback) override;
  void OnCreate() override;

 private:
  Ref<Confirmation> confirmation;
  FIELDS(PopupConfirmYesNo, confirmation)
};

/// An offer with one button. Closing it in any other way is a no, and either action runs once it has closed. Its
/// argument is a `PopupYesNoData`.
class PopupYesNo : public BasePopup, public IQuestion {
 public:
  Task<> Initialize(Args args) override;
  void DidPopExit(Args args) override;
  void OnCreate() override;

 protected:
  virtual PopupYesNoData ReadQuestion(const Args& args) const { return args.Get<PopupYesNoData>(0); }

 private:
  Ref<Confirmation> confirmation;
  FIELDS(PopupYesNo, confirmation)
  PopupYesNoData data;
  bool _isYes = false;
};

/// Offers a rewarded ad. Its arguments are a title, a description and what a yes does.
class PopupWatchAds : public PopupYesNo {
  PopupYesNoData ReadQuestion(const Args& args) const override;
};

/// A message with a button that leads somewhere. Its arguments are the message and the button's action.
class PopupGoNow : public PopupYesNo {
  PopupYesNoData ReadQuestion(const Args& args) const override;
};

/// The name and description of the item that is its argument.
class PopupItemInfo : public BasePopup {
 public:
  Task<> Initialize(Args args) override;

  ItemPtr data;

 private:
  Ref<Label> textTitle;
  Ref<Label> textDesc;
  FIELDS(PopupItemInfo, textTitle, textDesc)
};

/// Sends the player to the store for a new version.
class PopupUpdateApp : public ActivityWindow {
 public:
  void OnStart() override;

 private:
  Ref<Button> updateButton;
  FIELDS(PopupUpdateApp, updateButton)
};
