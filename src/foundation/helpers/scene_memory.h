#pragma once

#include <memory>
#include <typeindex>
#include <unordered_map>

#include "platform/core/object.h"

/// Marks a record that can be kept in scene memory.
struct ISceneMemory {
  virtual ~ISceneMemory() = default;
};

/// Carries what to do on the way back across a scene switch: at most one record of each class, never saved.
class ISceneMemoryService {
 public:
  virtual ~ISceneMemoryService() = default;

  template <class T>
  bool CheckAndForget() {
    return Forget<T>();
  }
  /// True if there was an entry.
  template <class T>
  bool Forget() {
    return Lookup().erase(typeid(T)) > 0;
  }
  /// Removes the entry of the record's own class.
  bool Forget(const ISceneMemory& memory) { return Lookup().erase(typeid(memory)) > 0; }
  template <class T>
  bool HasMemory() {
    return Lookup().contains(typeid(T));
  }
  template <class T>
  void Remember(std::shared_ptr<T> memory) {
    Lookup()[typeid(T)] = std::move(memory);
  }
  /// Null when there is none.
  template <class T>
  std::shared_ptr<T> RetrieveMemory() {
    const auto found = Lookup().find(typeid(T));
    return found != Lookup().end() ? std::static_pointer_cast<T>(found->second) : nullptr;
  }
  template <class T>
  std::shared_ptr<T> RetrieveMemoryAndForget() {
    auto memory = RetrieveMemory<T>();
    if (memory) Forget(*memory);
    return memory;
  }

 protected:
  using Records = std::unordered_map<std::type_index, std::shared_ptr<ISceneMemory>>;
  virtual Records& Lookup() = 0;
};

/// The app-wide scope holds the one instance.
class SceneMemoryService : public Object, public ISceneMemoryService {
 private:
  Records& Lookup() override { return _memoryLookup; }

  Records _memoryLookup;
};
