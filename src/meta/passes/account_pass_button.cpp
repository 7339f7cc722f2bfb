#include "ui/framework/features/feature_checks.h"
#include "ui/framework/menu/open_window_button.h"

/// Opens the growth passes. That of the tower may open before the account's own.
class AccountPassButton : public OpenWindowButton {
 protected:
  bool IsUnlocked() const override { return Utils::IsUnlockFeature(EFeature::Tower) || OpenWindowButton::IsUnlocked(); }

 private:
  FIELDS(AccountPassButton)
};

REGISTER_COMPONENT(AccountPassButton)
