/*
 * Holds a hit table that is replaced as a whole through a type-erased value and searched by hit
 * number. It also gives the placed hit list its text form and a hash that fits its equality.
 */
#include "config/heroes/hero1_config.h"

#include "config/core/row_index.h"
#include "foundation/logging/debug.h"
#include "platform/text/format.h"

REGISTER_TYPE(Hero1Config)

bool Hero1Config::TryGetRow(int id, DamageHit& row) const {
  const DamageHit* found = FindRow(damageHits, GetId, id);
  // Overwrites `row` even on a miss, so no earlier values survive in it.
  row = found ? *found : DamageHit();
  return found != nullptr;
}

void Hero1Config::SetRows(const std::any& rows) {
  if (const auto* hits = std::any_cast<std::vector<DamageHit>>(&rows)) {
    damageHits = *hits;
    return;
  }
  damageHits.clear();
  Debug::LogError(Format("Cannot cast {0} into {1} in {2}", TypeName(rows.type()), "DamageHit[]", TypeNameOf(*this)));
}

std::string Boo::ToString() const {
  return Format("Boo {{ id = {0}, x = {1}, y = {2}, damageHits = {3} }}", id, x, y, damageHits ? "DamageHit[]" : "");
}

size_t std::hash<Boo>::operator()(const Boo& boo) const {
  size_t combined = typeid(Boo).hash_code();
  // Hashes the list's address and not its contents, because equality compares the pointers too.
  for (const size_t part : {std::hash<std::string>()(boo.id), std::hash<float>()(boo.x), std::hash<float>()(boo.y),
                            std::hash<const void*>()(boo.damageHits.get())}) {
    combined = combined * 31 + part;
  }
  return combined;
}
