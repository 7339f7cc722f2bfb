/*
 * Registers the settings type, whose fields and load checks are in the header.
 */
#include "domain/records/setting_record.h"

REGISTER_TYPE(SettingRoammingData)
