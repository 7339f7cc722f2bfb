#pragma once

#include <concepts>
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <utility>
#include <variant>
#include <vector>

#include "platform/core/object.h"
#include "platform/core/ref.h"
#include "platform/data/type_registry.h"

class Args;

/// An argument was read as a type that it does not have.
class BadArgument : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

/// One value of any type, read back with a check.
///
/// Whole numbers and enumerations read as each other and as real numbers. An Object is held weakly and reads as a `Ref`
/// or pointer to any of its bases. Any other value is copied in (or shared, given a shared_ptr) and reads as itself, a
/// base, or a pointer to either. A lambda reads as the std::function of its signature. Null reads as an empty pointer,
/// optional, function or text.
class Arg {
 public:
  Arg() = default;
  template <class T>
    requires(!std::same_as<std::decay_t<T>, Arg> && !std::same_as<std::decay_t<T>, Args>)
  Arg(T&& given) {
    Set(std::forward<T>(given));
  }

  bool IsNull() const { return std::holds_alternative<std::monostate>(value); }

  /// Throws BadArgument.
  template <class T>
  T As() const {
    std::optional<T> read = TryAs<T>();
    if (!read) Mismatch(typeid(T));
    return std::move(*read);
  }

  template <class T>
  bool Is() const {
    return !IsNull() && TryAs<T>().has_value();
  }

  template <class T>
  std::optional<T> TryAs() const;

 private:
  struct Held {
    std::shared_ptr<void> owner;  // null for a plain pointer
    AnyObject object;
  };

  template <class T>
  void Set(T&& given);
  /// The T part of the object held, if it has one. Null for a null argument or a destroyed object.
  std::optional<void*> Part(const char* mangledType) const;
  std::shared_ptr<void> Owner() const;
  [[noreturn]] void Mismatch(const std::type_info& wanted) const;

  std::variant<std::monostate, bool, int64_t, double, Ref<Object>, Held> value;
};

/// Arguments of mixed types, as an opener hands them to a window:
///
///     Open("PopupBuy", {"coins", 3, this});          auto [product, count] = args.Unpack<std::string, int>();
///
/// Reading past the end throws std::out_of_range, and reading as another type BadArgument.
class Args {
 public:
  Args() = default;
  Args(std::initializer_list<Arg> values) : values(values) {}

  size_t Size() const { return values.size(); }
  bool Empty() const { return values.empty(); }
  const Arg& operator[](size_t index) const;
  auto begin() const { return values.begin(); }
  auto end() const { return values.end(); }
  void Add(Arg value) { values.push_back(std::move(value)); }

  template <class T>
  T Get(size_t index) const {
    return (*this)[index].As<T>();
  }

  /// For an argument that the opener may leave out.
  template <class T>
  T GetOr(size_t index, T fallback) const {
    return index < Size() ? Get<T>(index) : std::move(fallback);
  }

  /// Reads the first arguments into the variables given, in order.
  template <class... T>
  void Read(T&... results) const {
    size_t index = 0;
    ((results = Get<T>(index++)), ...);
  }

  template <class... T>
  std::tuple<T...> Unpack() const {
    size_t index = 0;
    return {Get<T>(index++)...};
  }

 private:
  std::vector<Arg> values;
};

template <class T>
void Arg::Set(T&& given) {
  using Value = std::decay_t<T>;
  if constexpr (std::is_null_pointer_v<Value> || std::is_same_v<Value, std::nullopt_t>) {
  } else if constexpr (std::is_same_v<Value, bool>) {
    value.emplace<bool>(given);
  } else if constexpr (std::is_integral_v<Value> || std::is_enum_v<Value>) {
    value.emplace<int64_t>(static_cast<int64_t>(given));
  } else if constexpr (std::is_floating_point_v<Value>) {
    value.emplace<double>(given);
  } else if constexpr (std::is_same_v<Value, const char*> || std::is_same_v<Value, std::string_view>) {
    Set(std::string(given));
  } else if constexpr (detail::kIs<Value, Ref>) {
    if (given) value.emplace<Ref<Object>>(given.GetObject());
  } else if constexpr (detail::kIs<Value, std::optional>) {
    if (given) Set(*std::forward<T>(given));
  } else if constexpr (detail::kIs<Value, std::shared_ptr>) {
    using Target = std::remove_const_t<typename Value::element_type>;
    if (given) value.emplace<Held>(Held{std::const_pointer_cast<Target>(given), detail::Identify(*given)});
  } else if constexpr (std::is_pointer_v<Value>) {
    if (!given) return;
    const AnyObject object = detail::Identify(*given);
    if (void* tracked = object.As(typeid(Object))) {
      value.emplace<Ref<Object>>(static_cast<Object*>(tracked));
    } else {
      value.emplace<Held>(Held{nullptr, object});
    }
  } else if constexpr (std::is_base_of_v<Object, Value>) {
    Set(&given);
  } else if constexpr (!detail::kIs<Value, std::function> && requires { std::function(given); }) {
    Set(std::function(std::forward<T>(given)));
  } else {
    Set(std::make_shared<Value>(std::forward<T>(given)));
  }
}

template <class T>
std::optional<T> Arg::TryAs() const {
  const int64_t* const integer = std::get_if<int64_t>(&value);
  if constexpr (std::is_same_v<T, bool>) {
    if (const bool* flag = std::get_if<bool>(&value)) return *flag;
  } else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>) {
    if (integer && static_cast<int64_t>(static_cast<T>(*integer)) == *integer) return static_cast<T>(*integer);
  } else if constexpr (std::is_floating_point_v<T>) {
    if (integer) return static_cast<T>(*integer);
    if (const double* real = std::get_if<double>(&value)) return static_cast<T>(*real);
  } else if constexpr (detail::kIs<T, std::optional>) {
    if (IsNull()) return std::make_optional<T>();
    if (T read = TryAs<typename T::value_type>()) return std::make_optional<T>(std::move(read));
  } else if constexpr (detail::kIs<T, Ref>) {
    using Target = detail::FirstArgument<T>;
    if (const std::optional<void*> part = Part(detail::MangledName<Target>())) {
      if (!*part) return T();
      if (const auto* object = std::get_if<Ref<Object>>(&value)) return T(object->Get(), static_cast<Target*>(*part));
      if (void* object = Part(typeid(Object).name()).value_or(nullptr)) {
        return T(static_cast<Object*>(object), static_cast<Target*>(*part));
      }
    }
  } else if constexpr (detail::kIs<T, std::shared_ptr>) {
    using Target = typename T::element_type;
    const std::optional<void*> part = Part(detail::MangledName<Target>());
    if (part && (!*part || Owner())) return T(Owner(), static_cast<Target*>(*part));
  } else if constexpr (std::is_pointer_v<T>) {
    if (const auto part = Part(detail::MangledName<std::remove_pointer_t<T>>())) return static_cast<T>(*part);
  } else {
    if constexpr (std::is_same_v<T, std::string> || detail::kIs<T, std::function>) {
      if (IsNull()) return T();
    }
    if (const void* part = Part(typeid(T).name()).value_or(nullptr)) return *static_cast<const T*>(part);
  }
  return std::nullopt;
}
