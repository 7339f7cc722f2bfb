#include "domain/records/account_record.h"

#include <algorithm>
#include <utility>

#include "domain/messages/menu_messages.h"
#include "platform/core/bus.h"
#include "platform/device/device.h"

REGISTER_TYPE(AccountRoamingData)

void AccountRoamingData::AfterLoad() {
  // Beyond whatever a later version may allow. Each level since the last notice is paid for.
  constexpr int kHighestLevel = 1000;
  level = std::clamp(level, 0, kHighestLevel);
  LastLevel = std::clamp(LastLevel, 0, kHighestLevel);
}

std::string AccountRoamingData::UserName() const { return userName.empty() ? Device::Name() : userName; }

void AccountRoamingData::SetLevel(int value) {
  if (value != level) Bus::Publish(OnAccountChangeLevel{std::exchange(level, value), value});
}
