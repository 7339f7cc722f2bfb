/*
 * Only registers the record's type; its lookups are in the header.
 */
#include "domain/records/continuous_bundle_record.h"

REGISTER_TYPE(ContinuousBundleRoammingData)
