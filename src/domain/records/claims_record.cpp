#include "domain/records/claims_record.h"

#include "platform/data/type_registry.h"

REGISTER_TYPE(ClaimsRoamingData)
