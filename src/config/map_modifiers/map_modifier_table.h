#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "config/attributes/attribute_type.h"
#include "config/core/small_records.h"
#include "config/core/table.h"

class AttributeModifierRuntime;

ENUM(EMapMod, Attribute, Mod)

/// Something that can describe itself to the player.
class ILocalizable {
 public:
  virtual ~ILocalizable() = default;
  virtual std::string GetLocalize() const = 0;
};

/// A buff or debuff that a room lays on one side of the fight.
struct BaseMapModConfig : ILocalizable {
  virtual EMapMod type() const = 0;
  /// The key of its behaviour's template.
  virtual std::string GetPrefabPath() const { return TemplateKey(id); }

  std::string id;
  std::string iconPath;
  FIELDS(BaseMapModConfig, id, iconPath)

 protected:
  static std::string TemplateKey(const std::string& name) { return kPrefabFolder + name + kPrefabSuffix; }

 private:
  static constexpr char kPrefabFolder[] = "MapMod/";
  static constexpr char kPrefabSuffix[] = ".prefab";
};

struct AttributeBuff {
  /// A new modifier without a source. Modifiers belong to the battle, so this is a template: the caller includes them.
  template <class Modifier = AttributeModifierRuntime>
  std::shared_ptr<Modifier> Parse() const {
    return std::make_shared<Modifier>(attribute, operation, value, nullptr);
  }

  AttributeType attribute = AttributeType::ExpMax;
  float value = 0;  // negative for a debuff
  MathOperation operation = MathOperation::Add;
  FIELDS(AttributeBuff, attribute, value, operation)
};

/// A plain change of one stat.
struct MapBuffAttributeConfig : BaseMapModConfig {
  std::string GetLocalize() const override;
  EMapMod type() const override { return EMapMod::Attribute; }

  AttributeBuff buffConfig;
  FIELDS(MapBuffAttributeConfig, buffConfig)
};

/// A modifier with a behaviour of its own, which reads its numbers by name.
struct MapBuffModConfig : BaseMapModConfig {
  static constexpr std::string_view mapmodlcl = "mapmod";

  std::string GetLocalize() const override;
  EMapMod type() const override { return EMapMod::Mod; }
  std::string GetPrefabPath() const override { return TemplateKey(prefabPath); }
  /// 0 for a name that it does not have.
  float GetConfig(std::string_view valueName) const { return GetCustomValue(buffConfig, valueName); }

  std::vector<ConfigCustom> buffConfig;
  std::string localize;  // its description's key in the table `mapmodlcl`
  std::string prefabPath;
  FIELDS(MapBuffModConfig, buffConfig, localize, prefabPath)
};

/// Both kinds of map modifier, under one set of ids.
class MapModifierScriptableObject : public BaseDatabaseScriptableObject {
 public:
  void Init() override;
  void CheckRules(TableRules& rules) const override;

  /// Null on a miss.
  const BaseMapModConfig* GetMapModConfig(const std::string& buffId) const { return byId.Find(buffId); }

  std::vector<MapBuffAttributeConfig> AttributeBuff;
  std::vector<MapBuffModConfig> ModBuff;
  FIELDS(MapModifierScriptableObject, AttributeBuff, ModBuff)

 private:
  RowIndex<std::string, BaseMapModConfig> byId{Duplicates::Reject};
};

/// A rule for the tables that name modifiers.
void RequireMapModifier(const std::string& id, TableRules& rules);
