#pragma once

#include <any>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "platform/core/object.h"
#include "platform/data/fields.h"

struct DamageHit {
  int hitNumber = 0;
  float damage = 0;
  FIELDS(DamageHit, hitNumber, damage)
};

/// A trial of hit tables for each hero, which an import tool fills. The battle reads `HeroDamageConfig` instead.
class Hero1Config : public Object {
 public:
  std::span<const DamageHit> Rows() const { return damageHits; }
  /// Empties `row` when there is none.
  bool TryGetRow(int id, DamageHit& row) const;
  static int GetId(const DamageHit& row) { return row.hitNumber; }
  /// Anything but a `std::vector<DamageHit>` is logged and leaves the table empty.
  void SetRows(const std::any& rows);

 private:
  std::vector<DamageHit> damageHits;
  FIELDS(Hero1Config, damageHits)
};

/// A placed list of hits from the same trial. Copies share the list, and only records that share it are equal.
struct Boo {
  bool operator==(const Boo&) const = default;
  std::string ToString() const;

  std::string id;
  float x = 0;
  float y = 0;
  std::shared_ptr<std::vector<DamageHit>> damageHits;
};

template <>
struct std::hash<Boo> {
  size_t operator()(const Boo& boo) const;
};
