#include "domain/records/account_record.h"

#include <utility>

#include "domain/messages/menu_messages.h"
#include "platform/core/bus.h"
#include "platform/device/device.h"

REGISTER_TYPE(AccountRoamingData)

std::string AccountRoamingData::UserName() const { return userName.empty() ? Device::Name() : userName; }

void AccountRoamingData::SetLevel(int value) {
  if (value != level) Bus::Publish(OnAccountChangeLevel{std::exchange(level, value), value});
}
