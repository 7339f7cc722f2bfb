/*
 * Writes the description of a quest by filling its localized text with the target count and the
 * name of what the quest is about. The quest type decides how `value` is read: as an item id, an
 * event id, a rarity or a plain number.
 */
#include "config/quests/quest_config.h"

#include "config/core/config_utils.h"
#include "config/core/item_texts.h"
#include "config/enums/gacha_types.h"
#include "config/modes/weekly_event_table.h"

namespace {

std::string BoxName(GachaBoxType type) { return LocalizeUtils::GetCheatName(static_cast<int>(type)); }
std::string ItemName(ItemType type, int id) { return LocalizeUtils::GetTitle(BaseItem(id, 1, type)); }
std::string RarityName(int rarity) { return LocalizeUtils::GetItemRarity(static_cast<ItemRarity>(rarity)); }

// Box types ignore `value`, because the type alone settles which box is meant.
std::string SubjectOf(QuestType type, int value) {
  switch (type) {
    case QuestType::OpenEquipmentNormalBox:
      return BoxName(GachaBoxType::EquipmentNormal);
    case QuestType::OpenEquipmentSilverBox:
      return BoxName(GachaBoxType::EquipmentSilver);
    case QuestType::OpenEquipmentBanerBox:
      return BoxName(GachaBoxType::EquipmentBanner);
    case QuestType::OpenHeroNormalBox:
      return BoxName(GachaBoxType::HeroNormal);
    case QuestType::OpenHeroBanerBox:
      return BoxName(GachaBoxType::HeroBanner);
    case QuestType::UseHeroElementId:
    case QuestType::UseAnyHeroElement:
      return ItemName(ItemType::HeroElement, value);
    case QuestType::GetAnyHeroShard:
    case QuestType::GetHeroShardId:
      return ItemName(ItemType::HeroShard, value);
    case QuestType::LevelUpHeroId:
      return ItemName(ItemType::Hero, value);
    case QuestType::PlayEventId: {
      const auto& events = ConfigUtils::GetDatabase<WeeklyEventScriptableObject>()->weeklyEvent;
      return RequireRow(events, &WeeklyEventConfig::eventId, value).eventName.Text();
    }
    case QuestType::EquipEquipmentRarity:
      return RarityName(value);
    case QuestType::OpenRuneBox:
      // A rune box is named after its key, whose item id is the box type.
      return ItemName(ItemType::GachaKey, static_cast<int>(GachaBoxType::Rune));
    case QuestType::EventDiceCurrency1:
      return ItemName(ItemType::EventDiceCurrency1, value);
    case QuestType::EquipEquipmentRarityPlus:
      // The last digit is the number of pluses and the rest is the rarity: 42 gives the name of
      // rarity 4 followed by "++". The value must not be negative, since a negative remainder
      // would become a huge string length.
      return RarityName(value / 10) + std::string(value % 10, '+');
    default:
      return ToText(value);
  }
}

}  // namespace

int BaseQuestConfig::ShownCount(int stored) const {
  // A stored 9 reads as 10 for these two types and stays 9 for others. Progress shown beside a
  // target has to pass through here too, or the two would be one apart.
  return questType == QuestType::LevelAccount || questType == QuestType::AnyLevelEquipment ? stored + 1 : stored;
}

std::string BaseQuestConfig::GetDescription() const {
  // This text names two boxes, so it takes one argument more than the others and leaves `value`
  // out.
  if (questType == QuestType::OpenEquipmentBanerBoxEvent) {
    return Format(description.Text(), GetCountUI(), BoxName(GachaBoxType::EquipmentBanner),
                  BoxName(GachaBoxType::EquipmentEventBanner));
  }
  return Format(description.Text(), GetCountUI(), SubjectOf(questType, value));
}
