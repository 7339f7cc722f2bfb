/*
 * Picks free keys by counting upwards and fills in a new entity's starting texts.
 */
#include "foundation/datalab/data_entity.h"

#include "foundation/datalab/data_lab.h"
#include "platform/text/format.h"
#include "platform/time/date_time.h"

REGISTER_TYPE(DataEntity)

int DataEntity::GenerateUniqueId(int start) {
  while (DataLab::Db().Data.contains(start)) ++start;
  // Nothing is reserved: until an entity is stored, the same start gives the same key.
  return start;
}

void DataEntity::Reset() {
  title = Format("UNASSIGNED.{0}", DateTime::Now().TimeOfDay().TotalMilliseconds());
  description.clear();
}
