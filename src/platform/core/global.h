#pragma once

namespace detail {
void DestroyWithGlobals(void (*destroy)());

template <class T>
inline T* globalInstance = nullptr;
}  // namespace detail

/// The one instance of T, made on first use and destroyed with the Engine. All mutable process-wide state lives here
/// and not in statics, so that each test, and each restart within a playtest, begins clean.
template <class T>
T& Global() {
  if (!detail::globalInstance<T>) [[unlikely]] {
    detail::globalInstance<T> = new T();
    detail::DestroyWithGlobals([] {
      delete detail::globalInstance<T>;
      detail::globalInstance<T> = nullptr;
    });
  }
  return *detail::globalInstance<T>;
}

/// The instance if something has used it already, else null.
template <class T>
T* FindGlobal() {
  return detail::globalInstance<T>;
}

/// Destroys every Global, newest first.
void ResetGlobals();
