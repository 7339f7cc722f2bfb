/*
 * Opens the game's web pages through the device, reading each address from the configuration at
 * the call.
 */
#include "ui/framework/utils/links.h"

#include "config/core/config_constants.h"
#include "config/core/game_config_value.h"
#include "platform/device/device.h"

void Links::OpenStorePage() { Device::OpenUrl(ConfigConstants::playStoreUrl()); }

void Links::OpenCommunity() { Device::OpenUrl(GameConfigValue("CommunityUrl").StringValue()); }
