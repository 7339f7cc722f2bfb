/*
 * Keeps the table of types that can be looked up by name or by run-time type, and converts object
 * addresses from a derived class to one of its bases. Add fills both lookups, and the Find
 * functions answer from them with null for an unknown type. Derives, AnyObject::As and Create rest
 * on FindBase, which searches the base classes recursively. The table is built on first use,
 * because registration runs before `main`, when files are initialised in no fixed order.
 */
#include "platform/data/type_registry.h"

#include <cxxabi.h>
#include <fmt/format.h>

#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <map>
#include <span>
#include <typeindex>
#include <unordered_map>

#include "platform/data/json.h"

namespace {

struct Registry {
  // Owns the infos. A std::map never moves its nodes, so the pointers in `byType` and those given
  // to callers stay good. The keys are views, so the text of a name must live as long as the
  // registry.
  std::map<std::string_view, TypeInfo> byName;
  std::unordered_map<std::type_index, const TypeInfo*> byType;
};

Registry& TheRegistry() {
  static Registry registry;
  return registry;
}

/// C++ has no cast whose target is chosen at run time, so this walks the lists of base classes that the compiler's ABI
/// keeps for `dynamic_cast`. It moves `address`, unless that is null, to the part it finds.
bool FindBase(const std::type_info& type, const char* mangledName, char*& address) {
  // Compares names and not type_info objects, as the caller may know the class only by its mangled
  // name.
  if (std::strcmp(type.name(), mangledName) == 0) return true;
  // This kind of class has one public, non-virtual base at offset zero, so the address stays as it
  // is.
  if (typeid(type) == typeid(abi::__si_class_type_info)) {
    return FindBase(*static_cast<const abi::__si_class_type_info&>(type).__base_type, mangledName, address);
  }
  if (typeid(type) != typeid(abi::__vmi_class_type_info)) return false;

  const auto& derived = static_cast<const abi::__vmi_class_type_info&>(type);
  for (const abi::__base_class_type_info& base : std::span(derived.__base_info, derived.__base_count)) {
    // Bases that are not public do not count, just as for dynamic_cast.
    if (!base.__is_public_p()) continue;
    char* part = address;
    if (part) {
      // A virtual base's offset is kept in the object's virtual table.
      part += base.__is_virtual_p() ? *reinterpret_cast<ptrdiff_t*>(*reinterpret_cast<char**>(part) + base.__offset())
                                    : base.__offset();
    }
    // The search moves a copy of the address, so a branch without a match leaves `address`
    // untouched for the next base.
    if (FindBase(*base.__base_type, mangledName, part)) {
      address = part;
      return true;
    }
  }
  return false;
}

}  // namespace

void* AnyObject::As(const char* mangledName) const {
  char* part = static_cast<char*>(address);
  return part && FindBase(*type, mangledName, part) ? part : nullptr;
}

namespace TypeRegistry {

bool Add(std::string_view name, TypeInfo info) {
  info.name = name;
  const auto [entry, added] = TheRegistry().byName.emplace(name, info);
  // Registering one type twice under one name is harmless and keeps the first info.
  if (!added && *entry->second.type != *info.type) {
    fmt::print(stderr, "Two types are registered as {}\n", name);  // Before `main`, there is no log yet.
    std::abort();
  }
  // A type with two names can be found by both, but a search by type gives the first.
  TheRegistry().byType.emplace(*info.type, &entry->second);
  return true;
}

const TypeInfo* Find(std::string_view name) {
  const auto found = TheRegistry().byName.find(name);
  return found == TheRegistry().byName.end() ? nullptr : &found->second;
}

const TypeInfo* Find(const std::type_info& type) {
  const auto found = TheRegistry().byType.find(type);
  return found == TheRegistry().byType.end() ? nullptr : found->second;
}

std::vector<const TypeInfo*> All() {
  std::vector<const TypeInfo*> all;
  for (const auto& [name, info] : TheRegistry().byName) all.push_back(&info);
  return all;
}

bool Derives(const std::type_info& type, const std::type_info& base) {
  // With a null address the search reads no object and only answers yes or no. A type counts as
  // derived from itself.
  char* noObject = nullptr;
  return FindBase(type, base.name(), noObject);
}

std::string NameOf(const std::type_info& type) {
  const TypeInfo* info = Find(type);
  return info ? std::string(info->name) : detail::Demangle(type.name());
}

std::shared_ptr<void> Create(std::string_view name, const std::type_info& base) {
  const TypeInfo* info = Find(name);
  // A type that is registered but cannot be created gives the same error as an unknown name.
  if (!info || !info->createShared) throw JsonError(fmt::format("unknown type \"{}\"", name));
  if (!Derives(*info->type, base)) throw JsonError(fmt::format("{} is no {}", name, NameOf(base)));
  const std::shared_ptr<void> object = info->createShared();
  return {object, AnyObject{object.get(), info->type}.As(base)};
}

}  // namespace TypeRegistry

std::string detail::Demangle(const char* mangledName) {
  // The demangled text comes from malloc, hence std::free. It is null when the name cannot be
  // demangled, and then the mangled name is used.
  const std::unique_ptr<char, decltype(&std::free)> text(abi::__cxa_demangle(mangledName, nullptr, nullptr, nullptr),
                                                         &std::free);
  constexpr std::string_view kFileLocal = "(anonymous namespace)::";
  std::string_view name = text ? text.get() : mangledName;
  if (name.starts_with(kFileLocal)) name.remove_prefix(kFileLocal.size());
  return std::string(name);
}
