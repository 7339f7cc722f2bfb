#include "domain/messages/menu_messages.h"
#include "meta/unlocks/unlock_function_service.h"
#include "platform/core/bus.h"
#include "platform/core/scope.h"
#include "ui/framework/windows/base_popup.h"
#include "ui/framework/windows/ui_base_tab_content.h"

/// Holds menu entries that share a place in the menu, and keeps them as the menu keeps its own.
class PopupMenuGroup : public BasePopup {
 public:
  Task<> Initialize(Args args) override;
  /// What was done in an entry's own window may have ended it.
  Task<> WillPopEnter(Args args) override;
  void Inject(Scope& scope) override;
  void OnCreate() override;

 private:
  void RefreshEntries();

  FIELDS(PopupMenuGroup)
  Ref<UnlockFunctionService> unlocks;
};

void PopupMenuGroup::Inject(Scope& scope) {
  BasePopup::Inject(scope);
  unlocks = scope.Resolve<UnlockFunctionService>();
}

void PopupMenuGroup::OnCreate() {
  BasePopup::OnCreate();
  Bus::Subscribe<OnRefreshMainMenu>(this, [this] {
    if (IsActiveAndEnabled()) RefreshEntries();
  });
}

Task<> PopupMenuGroup::Initialize(Args args) {
  for (const Ref<UIButtonFeature>& button : GetComponentsInChildren<UIButtonFeature>(Inactive::Include)) {
    co_await button->Init(unlocks);
    button->Validate();
  }
  RefreshEntries();
  co_await BasePopup::Initialize(args);
}

Task<> PopupMenuGroup::WillPopEnter(Args args) {
  RefreshEntries();
  return BasePopup::WillPopEnter(std::move(args));
}

void PopupMenuGroup::RefreshEntries() {
  for (const Ref<IRefresh>& part : GetComponentsInChildren<IRefresh>(Inactive::Include)) part->OnRefresh().Forget();
}

REGISTER_COMPONENT(PopupMenuGroup)
