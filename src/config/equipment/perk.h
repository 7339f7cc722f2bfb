#pragma once

#include <memory>
#include <string>
#include <typeinfo>

#include "foundation/datalab/data_entity.h"
#include "platform/assets/string_tables.h"

/// The values of a perk as a weapon or a passive keeps and changes them during a battle.
class IPerkRuntime {
 public:
  virtual ~IPerkRuntime() = default;
};

/// A perk of one item, and how far it has been raised.
struct PerkRuntime {
  int perkId = 0;
  int level = 0;
  FIELDS(PerkRuntime, perkId, level)
};

/// A special property of a piece of equipment. A plain perk is only a line of text; derived ones carry values.
class Perk : public DataEntity {
 public:
  /// The description for the equipment screens.
  virtual std::string GetLocalize() const { return localized.Text(); }
  /// A new record of the perk's values; null for a perk without any.
  virtual std::shared_ptr<IPerkRuntime> CreatePerkRuntime() const { return nullptr; }

  /// A copy of the same dynamic type. Throws std::bad_cast when that is no T.
  template <class T = Perk>
  std::shared_ptr<T> Clone() const {
    auto copy = std::dynamic_pointer_cast<T>(ShallowClone(*this));
    if (!copy) throw std::bad_cast();
    return copy;
  }

  LocalizedString localized;
  std::string icon;
  FIELDS(Perk, localized, icon)
};
