#pragma once

#include <memory>
#include <string>
#include <type_traits>
#include <typeinfo>
#include <variant>

#include "platform/core/ref.h"

/// Whatever attached a modifier, kept so that all its modifiers can be detached together: `this`, a Ref, a shared
/// record or a name. Sources compare by identity, whichever base class they were given as; names by their text.
class ModifierSource {
 public:
  ModifierSource() = default;
  ModifierSource(std::nullptr_t) {}
  ModifierSource(const char* name) : identity(std::string(name)) {}
  ModifierSource(std::string name) : identity(std::move(name)) {}
  template <class T>
  ModifierSource(const Ref<T>& source) : ModifierSource(source.GetObject()) {}
  template <class T>
  ModifierSource(const std::shared_ptr<T>& source) : ModifierSource(source.get()) {}
  template <class T>
    requires std::is_class_v<T>
  ModifierSource(const T* source) {
    if (!source) return;
    if constexpr (!std::is_polymorphic_v<T>) {
      identity = Record{source, &typeid(T)};
    } else if (const auto* object = dynamic_cast<const Object*>(source)) {
      identity = Ref<const Object>(object);
    } else {
      identity = Record{dynamic_cast<const void*>(source), &typeid(*source)};
    }
  }

  bool operator==(const ModifierSource&) const = default;

  /// For developers: the name or the type; "NULL" for none.
  std::string ToString() const;

 private:
  struct Record {
    bool operator==(const Record& other) const { return address == other.address; }

    const void* address;
    const std::type_info* type;
  };

  std::variant<std::monostate, Ref<const Object>, Record, std::string> identity;
};
