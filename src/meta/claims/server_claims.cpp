/*
 * A claim enters the record, is stored with the save, sent, and on an answer struck off and
 * settled. Make, MakeOnce and AskAgain all end in Ask, which does the storing, sending and
 * waiting, and hands over to Settle. `asking` holds the ids with a request under way, and
 * `unsettled` those whose settling failed, which Ask then passes over. Ask can be suspended for
 * long, so it looks the claim up again before settling.
 */
#include "meta/claims/server_claims.h"

#include "config/core/localize_utils.h"
#include "domain/cloud/cloud_save.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/claims_record.h"
#include "domain/time/time_manager.h"
#include "platform/core/log.h"
#include "platform/core/scope.h"
#include "platform/core/wait.h"
#include "platform/math/random.h"
#include "platform/scene/scenes.h"
#include "server/auth/auto_ban.h"
#include "server/cloud/claim_scope.h"
#include "server/title/server_manager.h"
#include "ui/framework/navigation/scene_loading.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"

namespace {

RecordSlot<ClaimsRoamingData>& Record() { return PlayerData::Manager().ClaimsRoamingData; }

// Gives a copy, because the list may change while the caller is suspended.
std::optional<PendingClaim> FindClaim(const std::string& id) {
  const auto& claims = Record()->Claims;
  const auto claim = std::ranges::find(claims, id, &PendingClaim::id);
  return claim == claims.end() ? std::nullopt : std::optional(*claim);
}

const std::string& Account() { return PlayerData::Manager().AccountRoamingData->userId; }

bool IsOwn(const PendingClaim& claim) { return claim.IsOf(Account()); }

/// Sends its request in its own name.
Task<ResponsePtr> Send(const ClaimKind& kind, const PendingClaim& claim, Scope& services) {
  // It ends as this returns the task, so the request must go out before `ask` first suspends.
  const ClaimScope own(claim.id, claim.time);
  return kind.ask(claim.details, services);
}

/// In place of the answer that did not come in time.
const ResponsePtr& Silence() {
  // One shared object, so that AskAgain can tell a timeout from other failures by comparing
  // pointers.
  static const ResponsePtr silence = std::make_shared<SimpleResponse>(false);
  return silence;
}

void StrikeOff(const std::string& id) {
  Record().Update(
      [&](ClaimsRoamingData& record) { std::erase_if(record.Claims, [&](const auto& c) { return c.id == id; }); });
}

}  // namespace

void ServerClaims::Inject(Scope& scope) { this->scope = scope; }

bool ServerClaims::MayShowRewards() {
  const Ref<WindowContainerManager> windows = ScreenNavigator::ContainerManager();
  return Scenes::Active().name == PopupUtility::MenuScene && !windows->IsActivityShowing("ScreenLoading") &&
         !windows->IsActivityShowing("TapToPlay");
}

// Unlike IsWaiting, this also counts claims that could not be settled in this session.
bool ServerClaims::HasWaiting() const { return std::ranges::any_of(Record()->Claims, IsOwn); }

bool ServerClaims::IsWaiting(const std::string& kind) const {
  return std::ranges::any_of(Record()->Claims, [&](const PendingClaim& claim) {
    return claim.kind == kind && IsOwn(claim) && !unsettled.contains(claim.id);
  });
}

Task<ResponsePtr> ServerClaims::MakeOnce(std::string kind, Json details) {
  const auto& claims = Record()->Claims;
  // The match needs equal details too. `atOnce` sends the request again under the same id even
  // while an earlier one is still running.
  const auto waiting = std::ranges::find_if(claims, [&](const PendingClaim& claim) {
    return claim.kind == kind && claim.details == details && IsOwn(claim) && !unsettled.contains(claim.id);
  });
  return waiting != claims.end() ? Ask(waiting->id, /*isLate=*/false, /*atOnce=*/true)
                                 : Make(std::move(kind), std::move(details));
}

Task<ResponsePtr> ServerClaims::Make(std::string kind, Json details) {
  const std::string id = Random::NewGuid();
  const int64_t now = TimeManager::Instance().NowInSeconds();
  // Nothing suspends between paying and recording, so no other coroutine sees one without the
  // other. If `pay` throws, no claim is recorded.
  if (const ClaimKind* known = ClaimKinds::Find(kind); known && known->pay) known->pay(*scope, now);
  Record().Update([&](ClaimsRoamingData& record) {
    record.Claims.push_back({id, std::move(kind), std::move(details), now, Account()});
  });
  co_return co_await Ask(id, false);
}

bool ServerClaims::HasAnswer(const ResponsePtr& reply) {
  if (reply && reply->IsAnswer()) return true;
  PopupUtility::ShowToastMessage(LocalizeUtils::GetLocalizeCommon("claim_on_its_way")).Forget();
  return false;
}

Task<bool> ServerClaims::AskAgain(bool atOnce) {
  // The ids are copied first, because settling a claim changes the list during the loop.
  std::vector<std::string> ids;
  for (const PendingClaim& claim : Record()->Claims) ids.push_back(claim.id);
  for (const std::string& id : ids) {
    // Only a timeout ends the round; a claim that is skipped or fails in another way lets the next
    // one go.
    if (co_await Ask(id, true, atOnce) == Silence()) co_return false;
  }
  co_return true;
}

Task<ResponsePtr> ServerClaims::Ask(std::string id, bool isLate, bool atOnce) {
  std::optional<PendingClaim> claim = FindClaim(id);
  const ClaimKind* kind = claim ? ClaimKinds::Find(claim->kind) : nullptr;
  // The insertion comes last: after an earlier refusal the id would stay in `asking` and block
  // later attempts. If the id is already there, a plain call gives null and leaves it to the
  // running request, while `atOnce` goes on.
  if (!kind || !IsOwn(*claim) || unsettled.contains(id) || !PopupUtility::ConnectInternet(false, true) ||
      (!asking.insert(id).second && !atOnce)) {
    co_return nullptr;
  }
  co_await EndOfFrame();  // What is being paid right now may be half done.
  // Nothing is sent unless the save was stored with the claim in it. The id is released, so a
  // later attempt can try again.
  if (!PlayerData::StoreCachedFile()) {
    asking.erase(id);
    co_return nullptr;
  }
  const std::string scene = Scenes::Active().name;
  ResponsePtr answer;
  try {
    // The game may have started without a network, and another account may sign in.
    co_await ServerManager::Instance()->Authenticate();
    // Checked again, since the account may have changed during the sign-in. The answer then stays
    // null and the claim is kept.
    if (IsOwn(*claim)) answer = co_await Send(*kind, *claim, *scope);
  } catch (const TimeoutError&) {
    answer = Silence();
  } catch (const std::exception& error) {
    Log::Warning("The claim {} has had no answer: {}", claim->kind, error.what());
  }
  asking.erase(id);
  if (ResponseExtensions::IsBanCommand(answer)) {
    AutoBan::ForceBanFromServer();
    co_return nullptr;  // and it may be lifted
  }
  // The claim is still in the record here, so it can be asked for again.
  if (!answer || !answer->IsAnswer()) co_return answer;
  // Until what it brings can be shown, the back end keeps its answer.
  const auto isWelcome = [&] { return MayShowRewards() || (!isLate && Scenes::Active().name == scene); };
  co_await WaitUntil(isWelcome, DestroyToken());
  claim = FindClaim(id);  // A save that was restored meanwhile may know more of it.
  // If another request for the same id has settled it during the wait, there is nothing left to
  // find, and it is not granted twice.
  if (claim) Settle(*std::move(claim), *kind, {answer, isLate});
  co_return answer;
}

void ServerClaims::Settle(PendingClaim claim, const ClaimKind& kind, const ClaimKind::Answer& answer) {
  // Struck off before anything is granted, so a save made while settling never holds both the
  // goods and the claim.
  StrikeOff(claim.id);
  try {
    // The flag is cleared first, so a claim that is put back because `settle` threw is not charged
    // a second time.
    if (std::exchange(claim.isUnpaid, false) && kind.pay) kind.pay(*scope, claim.time);
    kind.settle(claim.details, answer, *scope);
  } catch (const std::exception& error) {
    Log::Error("The claim {} could not be settled, and waits for the next start: {}", claim.kind, error.what());
    Record().Update([&](ClaimsRoamingData& record) { record.Claims.push_back(claim); });
    unsettled.insert(claim.id);
    return;
  }
  // The note is made before the save is stored, so the file holds it together with the goods. The
  // cloud save follows for kinds that bring goods, even if the answer was a refusal.
  Record().Update(
      [&](ClaimsRoamingData& record) { record.NoteSettled(claim, kind.bringsGoods && answer.reply->IsSuccess); });
  PlayerData::StoreCachedFile();
  if (kind.bringsGoods) Utils::SaveAllPlayerData(true);
}
