/*
 * Lists the past raids it is given, newest first, in a recycling list that asks the popup for a
 * row when it needs one.
 */
#include "meta/boss_raid/popup_boss_raid_records.h"

#include "config/core/localize_utils.h"
#include "foundation/helpers/number_extensions.h"
#include "platform/text/format.h"
#include "platform/ui/label.h"

REGISTER_COMPONENT(UIBossRaidRecordItem)
REGISTER_COMPONENT(PopupBossRaidRecords)

void UIBossRaidRecordItem::SetData(const BattleRecordItem& data, int index) {
  m_RecordTitleTxt->SetText(Format(m_MatchLcl.Text(), index + 1));
  const DateTime day = data.Time.ToLocalTime();
  m_RecordDateTxt->SetText(Format(LocalizeUtils::GetLocalizeCommon("date_format"), day.Day(), day.Month(), day.Year()));
  m_DamageTxt->SetText(NumberExtensions::FormatNumber(data.PlayerDamageDeal, 1));
}

Task<> PopupBossRaidRecords::Initialize(Args args) {
  args.Read(records);
  // The records have to be read by now, because the number of cells and the rows come from them.
  if (!m_Scroller->Delegate()) m_Scroller->SetDelegate(this);
  m_Scroller->ReloadData(0);
  m_Empty->SetActive(records.Count() == 0);
  return BasePopup::Initialize(args);
}

float PopupBossRaidRecords::GetCellViewSize(RecyclingList&, int) {
  constexpr float kRowHeight = 145;
  return kRowHeight;
}

Task<Ref<ListCell>> PopupBossRaidRecords::GetCellView(Ref<RecyclingList> list, int dataIndex) {
  // Records are numbered from the oldest. Of 3 raids, cell 0 takes record 2 and is titled 3, and
  // cell 2 takes record 0 and is titled 1.
  const int fight = records.Count() - 1 - dataIndex;
  const auto row = list->GetCellView<UIBossRaidRecordItem>(m_Prefab.key);
  row->SetData(records.Records.at(fight), fight);
  co_return row;
}
