#pragma once

#include <map>
#include <memory>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "combat/passives/passive.h"
#include "platform/scene/component.h"

/// Keeps a character's passives.
class IPassiveSourceHandler {
 public:
  virtual ~IPassiveSourceHandler() = default;

  virtual Ref<CharacterActor> Actor() const = 0;
  /// Starts afresh, without a word to the passives that it had.
  virtual void Initialize(Ref<CharacterActor> actor) = 0;
  /// Places and starts the passive, and then lists it. One that is no component must be held by a shared_ptr, of which
  /// the holder takes a share.
  virtual Task<> Attach(Ref<IPassive> passive) = 0;
  /// Calls its `OnRemoved`, even if it was not listed.
  virtual void Dettach(Ref<IPassive> passive) = 0;
  /// Passives that are still starting go too.
  virtual void DettachAll() = 0;
  virtual void OnUpdate() = 0;
  virtual void ReInitialize() = 0;

  bool ContainPassive(std::string_view key) const { return static_cast<bool>(FindByKey(key)); }
  /// The first of exactly this class; one of a derived class does not count.
  template <class TPassive>
  Ref<TPassive> GetPassive(const std::type_info& type = typeid(TPassive)) const {
    return FindByType(type).As<TPassive>();
  }
  /// Throws if the passive of that key is no TPassive.
  template <class TPassive>
  Ref<TPassive> GetPassive(std::string_view key) const {
    const Ref<IPassive> found = FindByKey(key);
    return found ? &dynamic_cast<TPassive&>(*found) : nullptr;
  }
  /// All of this class, derived class or interface, oldest first.
  template <class TPassive>
  std::vector<Ref<TPassive>> GetPassives() const {
    std::vector<Ref<TPassive>> found;
    for (const Held& held : passives) {
      if (Ref<TPassive> match = held.passive.As<TPassive>()) found.push_back(std::move(match));
    }
    return found;
  }

 protected:
  struct Held {
    Ref<IPassive> passive;
    std::shared_ptr<Object> share;
  };
  std::vector<Held> passives;

 private:
  Ref<IPassive> FindByKey(std::string_view key) const;
  Ref<IPassive> FindByType(const std::type_info& type) const;
};
using IEquipmentPassiveHandler = IPassiveSourceHandler;

/// The passive holder on a character's object. Passives with objects of their own hang under it.
class PassiveSourceHandler : public Component, public IPassiveSourceHandler {
 public:
  Ref<CharacterActor> Actor() const override { return actor; }
  void Initialize(Ref<CharacterActor> actor) override;
  Task<> Attach(Ref<IPassive> passive) override;
  void Dettach(Ref<IPassive> passive) override;
  void DettachAll() override;
  /// Newest first. A passive may remove itself or others meanwhile.
  void OnUpdate() override;
  void ReInitialize() override;

 private:
  bool IsListed(const Ref<IPassive>& passive) const;

  Ref<CharacterActor> actor;
  std::map<int, Ref<IPassive>> starting;  // by the number of their Attach
  int attachCount = 0;
};

/// Stands in for the holder of an actor that has none. It keeps nothing.
class NullEquipmentHandlerPassive : public Object, public IPassiveSourceHandler {
 public:
  Ref<CharacterActor> Actor() const override { return nullptr; }
  void Initialize(Ref<CharacterActor>) override {}
  Task<> Attach(Ref<IPassive>) override { return {}; }
  void Dettach(Ref<IPassive>) override {}
  void DettachAll() override {}
  void OnUpdate() override {}
  void ReInitialize() override {}
};
