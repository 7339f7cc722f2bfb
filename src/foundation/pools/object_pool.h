#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "platform/core/global.h"
#include "platform/core/log.h"

/// Reuses plain objects. Releasing each only once is the caller's duty.
template <class T>
class ObjectPool {
 public:
  using Action = std::function<void(T&)>;

  explicit ObjectPool(Action actionOnGet = {}, Action actionOnRelease = {})
      : m_ActionOnGet(std::move(actionOnGet)), m_ActionOnRelease(std::move(actionOnRelease)) {}

  std::shared_ptr<T> Get() {
    std::shared_ptr<T> element;
    if (m_Stack.empty()) {
      element = std::make_shared<T>();
      ++countAll;
    } else {
      element = std::move(m_Stack.back());
      m_Stack.pop_back();
    }
    if (m_ActionOnGet) m_ActionOnGet(*element);
    return element;
  }

  void Release(std::shared_ptr<T> element) {
    if (!m_Stack.empty() && m_Stack.back() == element) {
      Log::Error("Internal error. Trying to destroy object that is already released to pool.");
    }
    if (m_ActionOnRelease) m_ActionOnRelease(*element);
    m_Stack.push_back(std::move(element));
  }

  int countInactive() const { return static_cast<int>(m_Stack.size()); }
  int countActive() const { return countAll - countInactive(); }

  /// How many this pool has ever made.
  int countAll = 0;

 private:
  std::vector<std::shared_ptr<T>> m_Stack;
  Action m_ActionOnGet;
  Action m_ActionOnRelease;
};

/// Lends out empty lists that keep their storage.
template <class T>
class ListPool {
 public:
  static std::shared_ptr<std::vector<T>> Get() { return Global<ListPool>().s_ListPool.Get(); }
  static void Release(std::shared_ptr<std::vector<T>> toRelease) {
    Global<ListPool>().s_ListPool.Release(std::move(toRelease));
  }

 private:
  static void Clear(std::vector<T>& list) { list.clear(); }

  ObjectPool<std::vector<T>> s_ListPool{{}, Clear};
};
