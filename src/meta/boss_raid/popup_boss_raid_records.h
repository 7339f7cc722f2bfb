#pragma once

#include "platform/assets/string_tables.h"
#include "platform/ui/recycling_list.h"
#include "server/boss_raid/boss_raid_models.h"
#include "ui/framework/windows/base_popup.h"

class Label;

/// A past raid.
class UIBossRaidRecordItem : public ListCell {
 public:
  /// The season's first has the index 0.
  void SetData(const BattleRecordItem& data, int index);

 private:
  Ref<Label> m_RecordTitleTxt;
  Ref<Label> m_RecordDateTxt;
  Ref<Label> m_DamageTxt;
  LocalizedString m_MatchLcl;
  FIELDS(UIBossRaidRecordItem, m_RecordTitleTxt, m_RecordDateTxt, m_DamageTxt, m_MatchLcl)
};

/// The player's raids of this season, the newest first. Its argument is the `BossRaidRecordUserData`.
class PopupBossRaidRecords : public BasePopup, public IListDelegate {
 public:
  Task<> Initialize(Args args) override;

  int GetNumberOfCells(RecyclingList&) override { return records.Count(); }
  float GetCellViewSize(RecyclingList&, int) override;
  Task<Ref<ListCell>> GetCellView(Ref<RecyclingList> list, int dataIndex) override;

 private:
  AssetRef m_Prefab;
  Ref<RecyclingList> m_Scroller;
  Ref<SceneObject> m_Empty;
  FIELDS(PopupBossRaidRecords, m_Prefab, m_Scroller, m_Empty)

  BossRaidRecordUserData records;
};
