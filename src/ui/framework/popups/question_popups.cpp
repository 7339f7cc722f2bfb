/*
 * Runs small popups that ask or tell the player one thing. The two question popups leave the
 * buttons to a Confirmation and close when it has been answered. PopupConfirmYesNo gives it the
 * whole question, while PopupYesNo only notes a yes and runs the action after closing.
 * PopupWatchAds and PopupGoNow differ from PopupYesNo just in how they read their arguments.
 */
#include "ui/framework/popups/question_popups.h"

#include "config/core/localize_utils.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "ui/framework/popups/confirmation.h"
#include "ui/framework/utils/links.h"
#include "ui/framework/utils/text_utils.h"
#include "ui/framework/widgets/show.h"

void PopupConfirmYesNo::OnCreate() {
  BasePopup::OnCreate();
  confirmation->answered.Subscribe(this, [this] { Close(); });
}

Task<> PopupConfirmYesNo::Initialize(Args args) {
  dontHandleBackKey = true;
  if (!args.Empty()) confirmation->Show(args.Get<PopupYesNoData>(0));
  ShowPart(buttonClose, confirmation->data.canShowCloseBtn);
  return BasePopup::Initialize(std::move(args));
}

void PopupConfirmYesNo::Close(std::function<void()> callback) {
  // Undoes what Initialize set, before the base class is asked to close.
  dontHandleBackKey = false;
  BasePopup::Close(std::move(callback));
}

void PopupYesNo::OnCreate() {
  BasePopup::OnCreate();
  confirmation->answered.Subscribe(this, [this] { Close(); });
}

Task<> PopupYesNo::Initialize(Args args) {
  if (!args.Empty()) data = ReadQuestion(args);
  // Reset on each opening, so that a yes from last time does not count for a plain close.
  _isYes = false;
  // The no action is left out here, since DidPopExit runs it for a close without a yes.
  confirmation->Show({data.title, data.description, [this] { _isYes = true; }, nullptr, data.strYes});
  return BasePopup::Initialize(std::move(args));
}

void PopupYesNo::DidPopExit(Args args) {
  BasePopup::DidPopExit(std::move(args));
  // A copy, so the action stays alive even if it opens this popup again and replaces data.
  if (const auto action = _isYes ? data.actionYes : data.actionNo) action();
}

PopupYesNoData PopupWatchAds::ReadQuestion(const Args& args) const {
  return {args.Get<std::string>(0), args.Get<std::string>(1), args.Get<std::function<void()>>(2)};
}

PopupYesNoData PopupGoNow::ReadQuestion(const Args& args) const {
  return {LocalizeUtils::GetLocalizeCommon("notice"), args.Get<std::string>(0), args.Get<std::function<void()>>(1)};
}

Task<> PopupItemInfo::Initialize(Args args) {
  if (!args.Empty()) data = args.Get<ItemPtr>(0);
  if (data) {
    textTitle->SetText(Utils::GetTitle(*data));
    textDesc->SetText(Utils::GetDescription(*data));
  }
  return BasePopup::Initialize(std::move(args));
}

void PopupUpdateApp::OnStart() {
  updateButton->onClick.Subscribe(this, [] { Links::OpenStorePage(); });
}

REGISTER_COMPONENT(PopupConfirmYesNo)
REGISTER_COMPONENT(PopupYesNo)
REGISTER_COMPONENT(PopupWatchAds)
REGISTER_COMPONENT(PopupGoNow)
REGISTER_COMPONENT(PopupItemInfo)
REGISTER_COMPONENT(PopupUpdateApp)
