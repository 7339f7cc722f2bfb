/*
 * Lists the player's past arena fights. The popup opens while Reload is still fetching them under
 * a loading overlay; afterwards it fills the rows, shows the empty text, or reports an error and
 * closes. Each row keeps the controller and its fight, so that its info button can open the
 * opponent's profile.
 */
#include "arena/menu/popup_arena_records.h"

#include <algorithm>

#include "foundation/logging/debug.h"
#include "meta/leaderboards/profile_hero.h"
#include "platform/text/format.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/icons/item_icons.h"
#include "ui/framework/overlays/while_loading.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/widgets/page_list.h"

REGISTER_COMPONENT(UIArenaRecordItem)
REGISTER_COMPONENT(PopupArenaRecords)

void UIArenaRecordItem::OnStart() { infoButton->AddListener(this, &UIArenaRecordItem::OnClickInfoBtn); }

void UIArenaRecordItem::Reload(Ref<ArenaModeController> controller, ArenaRecordData record) {
  _controller = std::move(controller);
  _recordData = std::move(record);
  SetOpponentName(_recordData.OpponentName);
  userAvatarImg->sprite = Utils::GetHeroIcon(KnownHero(_recordData.OpponentHeroId));
  // The opponent's loss is the player's win, so the flag picks the win format.
  SetEloPoint(_recordData.Elo, _recordData.IsOpponentLose);
  // Any type other than 0 or 1 shows neither marker.
  defenderGO->SetActive(_recordData.BattleType == 1);
  attackerGO->SetActive(_recordData.BattleType == 0);
}

void UIArenaRecordItem::SetOpponentName(const std::string& name) {
  if (name.empty()) Debug::LogError("Username can not be null or empty!");
  userNameTxt->SetText(name);  // The row may have been another's.
}

void UIArenaRecordItem::SetEloPoint(int score, bool playerWon) {
  // The sign comes from the format, so a negative score is shown as 0 and never gets a second
  // sign.
  eloDisplayTxt->SetText(Format(playerWon ? winFormat : loseFormat, std::max(score, 0)));
}

void UIArenaRecordItem::OnClickInfoBtn() { _controller->OpenCharacterInfo(_recordData); }

Task<> PopupArenaRecords::Initialize(Args args) {
  args.Read(_controller);
  // Not awaited, so opening does not wait for the fetch.
  Reload().Forget();
  return BasePopup::Initialize(args);
}

Task<> PopupArenaRecords::Reload() {
  const std::vector<ArenaRecordData> fights = co_await WhileLoading(_controller->GetRecordData());
  const auto record = _controller->UserServerData();
  if (fights.empty() && record && record->RequestAllRecord().IsSuccess()) {  // the opponents' profiles did not come
    PopupUtility::SomethingWentWrong();
    co_return Close();
  }
  ShowPart(scroller, !fights.empty());
  ShowPart(emptyRecordTxt, fights.empty());
  // The row callback holds its own reference to the controller and does not reach back into the
  // popup.
  scroller->Show<UIArenaRecordItem>(
      fights, [arena = _controller](UIArenaRecordItem& row, const auto& record) { row.Reload(arena, record); });
}
