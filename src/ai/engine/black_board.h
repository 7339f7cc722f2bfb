/*
 * Holds an agent's shared values under numeric ids, in a separate store for each kind. The setters
 * and getters go through `At` and the checks through `Has`; both first fill the stores from the
 * definition if that has not happened yet. `At` hands out a reference to an entry that must
 * already exist, so a write cannot add a key. A caller that is unsure of a key can ask the `Has`
 * method of its kind before reading.
 */
#pragma once

#include <any>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "foundation/datalab/preset_ids.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

// The kind picks the store. `Object` takes a value of any copyable type, while `EngineObject` and
// `GameObject` hold references.
ENUM(KeyType, Vector3, Vector2, Object, Float, Int, Bool, EngineObject, GameObject, String)

struct KeyDefinition {
  SerializableId keyName;
  KeyType keyType = KeyType::Vector3;
  FIELDS(KeyDefinition, keyName, keyType)
};

/// The keys that an agent's blackboard has. One id may be declared for several kinds.
struct BlackBoardDefinition {
  std::vector<KeyDefinition> definitions;
  FIELDS(BlackBoardDefinition, definitions)
};

/// What an agent's brain, considerations and actions tell each other. Setting or reading a key that the definition does
/// not declare for that kind throws. The keys are the `GameWorldIds`.
class BlackBoard : public Component {
 public:
  using Key = SerializableId;

  // Does its work once until the next `Reset`. Throws if there is no definition.
  void Init();
  /// Every key goes back to its default.
  void Reset();
  // Does nothing if another component has used the blackboard before this.
  void OnCreate() override { Init(); }

  void SetVector3(Key key, Vec3 value) { At(vector3s, key) = value; }
  void SetVector2(Key key, Vec2 value) { At(vector2s, key) = value; }
  void SetObject(Key key, std::any value) { At(objects, key) = std::move(value); }
  void SetFloat(Key key, float value) { At(floats, key) = value; }
  void SetInt(Key key, int value) { At(ints, key) = value; }
  void SetBool(Key key, bool value) { At(bools, key) = value; }
  void SetString(Key key, std::string value) { At(strings, key) = std::move(value); }
  void SetEngineObject(Key key, Ref<Object> value) { At(engineObjects, key) = std::move(value); }
  void SetGameObject(Key key, Ref<SceneObject> value) { At(gameObjects, key) = std::move(value); }

  Vec3 GetVector3(Key key) { return At(vector3s, key); }
  Vec2 GetVector2(Key key) { return At(vector2s, key); }
  // The caller has to cast the result to the exact type that was stored. It is empty for a key
  // that has not been set.
  std::any GetObject(Key key) { return At(objects, key); }
  float GetFloat(Key key) { return At(floats, key); }
  int GetInt(Key key) { return At(ints, key); }
  bool GetBool(Key key) { return At(bools, key); }
  std::string GetString(Key key) { return At(strings, key); }
  Ref<Object> GetEngineObject(Key key) { return At(engineObjects, key); }
  Ref<SceneObject> GetGameObject(Key key) { return At(gameObjects, key); }

  // True for a declared key, even if no value was ever set.
  bool HasVector3(Key key) { return Has(vector3s, key); }
  bool HasVector2(Key key) { return Has(vector2s, key); }
  bool HasObject(Key key) { return Has(objects, key); }
  bool HasFloat(Key key) { return Has(floats, key); }
  bool HasInt(Key key) { return Has(ints, key); }
  bool HasBool(Key key) { return Has(bools, key); }
  bool HasEngineObject(Key key) { return Has(engineObjects, key); }
  bool HasGameObject(Key key) { return Has(gameObjects, key); }

  // Must be there before the first access. Another definition put here later counts from the next
  // `Reset`, which clears the keys that it declares but does not drop the old ones.
  std::shared_ptr<const BlackBoardDefinition> blackBoard;
  FIELDS(BlackBoard, blackBoard)

 private:
  template <class T>
  struct Store {
    const char* missing;  // the message for a key that it lacks
    std::unordered_map<uint32_t, T> values;
  };

  template <class T>
  T& At(Store<T>& store, Key key) {
    Init();
    // Uses `find`, because `operator[]` would quietly add the missing key.
    const auto found = store.values.find(key);
    if (found == store.values.end()) ThrowMissing(store.missing, key);
    return found->second;
  }
  template <class T>
  bool Has(const Store<T>& store, Key key) {
    Init();
    return store.values.contains(key);
  }
  // Does not return, so `At` cannot go on to read past the end of the map.
  [[noreturn]] static void ThrowMissing(const char* message, uint32_t key);

  Store<std::any> objects{"The object key '{0}' doesn't exist"};
  Store<Ref<Object>> engineObjects{"The EngineObject key '{0}' doesn't exist"};
  Store<Vec3> vector3s{"The Vector3 key {0} doesn't exist"};
  Store<Vec2> vector2s{"The Vector2 key {0} doesn't exist"};
  Store<float> floats{"The float key '{0}' doesn't exist"};
  Store<int> ints{"The int key '{0}' doesn't exist"};
  Store<bool> bools{"The bool key '{0}' doesn't exist"};
  Store<std::string> strings{"The string key '{0}' doesn't exist"};
  Store<Ref<SceneObject>> gameObjects{"The GameObject key '{0}' doesn't exist"};
  bool isInitialized = false;
};
