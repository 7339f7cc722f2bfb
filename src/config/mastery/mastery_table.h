#pragma once

#include <algorithm>
#include <memory>
#include <string>
#include <vector>

#include "config/attributes/attribute_type.h"
#include "config/core/table.h"
#include "platform/assets/string_tables.h"

class AttributeModifierPreset;

ENUM(MasteryType, StartingExp, HealthIncrement, HealIncrementLevelUp, DamageIncrement, EquipmentHP, WeaponATK,
     HealthKitIncrement, DeffenseAgainstMelee, DeffenseAgainstRange, CoinIncrement, StatEquipmentSlot34,
     IncrementSkillDamageLevel)

/// A bonus for the whole account. Each upgrade raises one mastery, drawn at random.
struct MasteryItemData {
  /// A new modifier for the mastery at that level.
  std::shared_ptr<AttributeModifierPreset> GetAttribute(int level) const;

  MasteryType masteryType = MasteryType::StartingExp;
  LocalizedString name;
  LocalizedString desc;
  int levelMax = 0;
  int levelFirstUnlock = 0;  // after so many upgrades the next is this one; until then it is never drawn
  float rateRandom = 0;
  AttributeType target = AttributeType::ExpMax;
  MathOperation operation = MathOperation::Add;
  TimeOperation permanence = TimeOperation::Temporary;
  float amount = 0;  // per level
  std::string icon;
  FIELDS(MasteryItemData, masteryType, name, desc, levelMax, levelFirstUnlock, rateRandom, target, operation,
         permanence, amount, icon)
};

/// How many upgrades an account of that level may have made in all.
struct MasteryPointData {
  int level = 0;
  int point = 0;
  FIELDS(MasteryPointData, level, point)
};

/// A mastery's bonus at each level.
struct MasteryUpgrade {
  MasteryType masteryType = MasteryType::StartingExp;
  std::vector<float> upgrades;
  FIELDS(MasteryUpgrade, masteryType, upgrades)
};

/// The masteries and the price of their upgrades.
class MasteryScriptableObject : public BaseDatabaseScriptableObject {
 public:
  void Init() override { masteries.Build(datas, &MasteryItemData::masteryType); }
  const MasteryItemData* GetMasteryItemData(MasteryType type) const { return masteries.Find(type); }
  /// Above the highest account level it stays the same.
  int GetTotalPoint(int level) const { return points.at(std::min<size_t>(level, points.size() - 1)).point; }
  /// 0 for a negative level.
  float GetStat(MasteryType type, int level) const;
  /// The gold for the next upgrade after so many. The last price holds beyond the table.
  int GetCost(int totalPoint) const;
  void CheckRules(TableRules& rules) const override;

  std::vector<MasteryItemData> datas;
  std::vector<MasteryPointData> points;
  std::vector<int> cost;
  std::vector<MasteryUpgrade> upgrades;
  FIELDS(MasteryScriptableObject, datas, points, cost, upgrades)

 private:
  RowIndex<MasteryType, MasteryItemData> masteries{Duplicates::KeepFirst};
};
