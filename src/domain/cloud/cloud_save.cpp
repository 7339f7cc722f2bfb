#include "domain/cloud/cloud_save.h"

#include <algorithm>
#include <stdexcept>

#include "domain/cloud/cloud_entries.h"
#include "domain/player/marked_records.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/analytics_record.h"
#include "domain/records/campaign_record.h"
#include "domain/records/claims_record.h"
#include "domain/records/currency_record.h"
#include "domain/records/periods_record.h"
#include "domain/records/setting_record.h"
#include "domain/records/shop_record.h"
#include "domain/time/seconds_since.h"
#include "foundation/logging/debug.h"
#include "platform/storage/save_health.h"
#include "platform/text/secrets.h"

namespace CloudSave {
namespace {

constexpr int kWorldThatOpensUploads = 2;
constexpr char kChoice[] = "__cloud_choice";
constexpr char kHome[] = "__home_account";  // while a choice is due
constexpr char kLeftBehind[] = "__left_behind";
constexpr char kUploads[] = "__cloud_uploads";  // the names of the copies that the save has come from, oldest first
constexpr int kOlderUploadsKept = 100;          // for days, because a back end may come back as it was in a backup

/// What a save leaves to the one that takes its place.
struct LeftBehind {
  EntryList<PaymentUserData> payments;
  ClaimsRoamingData claims;
  FIELDS(LeftBehind, payments, claims)
};

/// What the cloud has.
struct CloudCopy : RivalCopy {
  LeftBehind left;
};

/// The client calls its callbacks without testing them.
template <class... Args>
std::function<void(Args...)> OrNothing(std::function<void(Args...)> callback) {
  return callback ? std::move(callback) : [](Args...) {};
}

/// Empty without a back end, which has then been reported.
Ref<IPlayerDataClient> Client(const BackendErrorCallback& onError) {
  const Ref<IPlayerDataClient> client = Global<CloudSaveServices>().client;
  if (!client && onError) onError({BackendError::kConnectionError, "There is no back end"});
  return client;
}

/// False when the step threw, which has then been reported.
bool Attempt(const BackendErrorCallback& onError, const std::function<void()>& step) {
  try {
    step();
    return true;
  } catch (const std::exception& error) {
    if (onError) onError({BackendError::kUnknown, error.what()});
    return false;
  }
}

/// False when the answer lacks the entry, which has then been reported.
bool Found(const GetUserDataResult& result, std::string_view key, const OnNotFound& onDataNotFound) {
  if (result.Data.contains(key)) return true;
  Debug::Log("No data found in the server");
  if (onDataNotFound) onDataNotFound();
  return false;
}

BackendError TooLate() { return {BackendError::kUnknown, "It came too late"}; }

SaveSettings OperatorFile(const std::string& playerId) {
  if (playerId.find_first_of(std::string_view("/\\\0", 3)) != std::string::npos ||
      playerId.find("..") != std::string::npos) {
    throw std::invalid_argument("Not a player id: " + playerId);
  }
  return {"Player_" + playerId + ".brask", SaveLocation::File};
}

void WriteFile(const Json& save, const SaveSettings& file) {
  if (!SaveFiles::SaveRaw(save.Dump(), file)) throw std::runtime_error("Could not write " + file.path);
}

/// Leaves the file as it was unless the whole cloud save is readable.
void Download(const GetUserDataResult& result, const SaveSettings& file, const LeftBehind* left = nullptr) {
  Json save = CloudEntries::Unpack(result);
  PlayerData::Manager().CheckReadable(save);
  // In the same write, because the game may be closed right after it.
  if (left) save[kLeftBehind] = Json::Object({{"value", ToJson(*left)}});
  WriteFile(save, file);
}

UserDataEntries PackOpenSave() {
  MarkedRecords::Instance().WriteAll();
  Json save = SaveFiles::LoadContent(SaveFiles::DefaultSettings());
  // With anything that is no record, nobody could load the copy.
  std::erase_if(save.Members(), [](const JsonMember& entry) { return !entry.value.Has("value"); });
  return CloudEntries::Pack(std::move(save));
}

bool MayUpload(bool forced) {
  PlayerData& player = PlayerData::Manager();
  if (player.EnableAdminApi || DueChoice() != CloudChoice::None) return false;
  if (forced) return true;
  if (player.AnalyticsRoamingData->iapCount < 1 && player.CampaignRoammingData->WorldUnlock < kWorldThatOpensUploads) {
    return false;
  }
  return SecondsSince(player.SettingRoammingData->obscuredLastTimeAutoSave) >=
         static_cast<int64_t>(PlayerData::SAVE_INTERVAL);
}

/// What this account has paid for stays the player's, though this save does not know of it. The store has done with it,
/// so it is noted as still to be given. Other accounts' payments are kept for when their own copies are loaded.
void OwePayments(const EntryList<PaymentUserData>& payments) {
  ShopRoammingData& shop = *PlayerData::Manager().ShopRoammingData;
  for (const PaymentUserData& payment : payments) {
    if (payment.userId.empty()) continue;  // There was no account yet, or an older version did not ask.
    if (!payment.IsOwn()) {
      PaymentUserData& kept = shop.GetPayment(payment.transactionId);
      if (!kept.isCounted) kept = payment;
    } else if (payment.isCounted) {
      shop.CountPayment(payment);
    } else {
      PaymentUserData& putOff = shop.GetPayment(payment.transactionId);
      putOff.userId = payment.userId;
      putOff.periodEnd = payment.periodEnd;
    }
  }
}

void TakeOver(const LeftBehind& left) {
  OwePayments(left.payments);
  PlayerData::Manager().ShopRoammingData.Save();
  PlayerData::Manager().ClaimsRoamingData.Update([&](ClaimsRoamingData& claims) { claims.TakeOver(left.claims); });
}

/// Fresh if the save has none.
template <class Record>
Record RecordIn(const Json& records, const RecordSlot<Record>& slot) {
  const Json* entry = records.Find(slot.DataKey());
  return entry ? FromJson<Record>(entry->At("value")) : Record();
}

SaveProgress ProgressIn(const AccountRoamingData& account, const CampaignRoammingData& campaign,
                        CurrencyRoammingData& purse) {
  return {account.Level() + 1, campaign.WorldUnlock + 1, purse.GetQuantityCurrency(ItemType::Gem),
          purse.GetQuantityCurrency(ItemType::Coin)};
}

using Uploads = std::vector<std::string>;

/// Earlier versions gave their uploads no names, but each has the time at which it was made.
std::string NameOf(const SettingRoammingData& settings) { return std::to_string(settings.obscuredLastTimeAutoSave); }

Uploads Names() { return SaveFiles::Load(kUploads, Uploads{NameOf(*PlayerData::Manager().SettingRoammingData)}); }

void AddName(const std::string& name) {
  Uploads names = Names();
  names.push_back(name);
  SaveFiles::Save(kUploads, names);
}

/// All that a player could miss, and so neither settings and statistics nor what each start changes.
std::string WorthKeeping() {
  MarkedRecords::Instance().WriteAll();
  Json save = SaveFiles::LoadContent(SaveFiles::DefaultSettings());
  const PlayerData& player = PlayerData::Manager();
  for (const std::string_view entry : {std::string_view(kUploads), player.SettingRoammingData.DataKey(),
                                       player.AnalyticsRoamingData.DataKey(), player.PeriodsRoamingData.DataKey()}) {
    save.Remove(entry);
  }
  if (Json* account = save.Find(player.AccountRoamingData.DataKey())) (*account)["value"].Remove("lastLoadUserData");
  std::ranges::sort(save.Members(), {}, &JsonMember::name);
  return std::to_string(player.AnalyticsRoamingData->iapCount) + save.Dump();
}

/// Before it is sent, because the answer may be lost. The name follows from the one before and from what is in the
/// save, so whoever uploads the same again, on whichever device, makes no rival of it.
void NameUpload() {
  const std::string content = WorthKeeping();
  const Uploads names = Names();
  const std::string last = names.empty() ? "" : names.back();
  const std::string before = names.size() > 1 ? names[names.size() - 2] : "";
  if (last != DigestOf(before + content)) AddName(DigestOf(last + content));
}

/// Whether nothing is lost if the save takes the copy's place.
bool HasComeFrom(const CloudCopy& copy) {
  Uploads names = Names();
  const auto known = std::ranges::find(names, copy.name);
  if (known == names.end()) return false;
  if (known - names.begin() > kOlderUploadsKept) names.erase(names.begin(), known - kOlderUploadsKept);
  SaveFiles::Save(kUploads, names);
  return true;
}

/// Of an entry that nobody can read there is nothing to keep.
std::optional<CloudCopy> Opened(const std::string& commonEntry) {
  try {
    const Json records = CloudEntries::Open(commonEntry).value_or(Json::Object());
    const PlayerData& player = PlayerData::Manager();
    CurrencyRoammingData purse = RecordIn(records, player.CurrencyRoammingData);
    const Json* uploads = records.Find(kUploads);
    const Uploads names = uploads ? FromJson<Uploads>(uploads->At("value")) : Uploads();
    return CloudCopy{
        {ProgressIn(RecordIn(records, player.AccountRoamingData), RecordIn(records, player.CampaignRoammingData),
                    purse),
         names.empty() ? NameOf(RecordIn(records, player.SettingRoammingData)) : names.back()},
        {RecordIn(records, player.ShopRoammingData).payments, RecordIn(records, player.ClaimsRoamingData)}};
  } catch (const std::exception& error) {
    Debug::LogWarning(std::string("The cloud's copy is unreadable: ") + error.what());
    return std::nullopt;
  }
}

void ReadCopy(std::function<void(const std::optional<CloudCopy>&)> onRead, const BackendErrorCallback& onError) {
  const auto open = [=](const GetUserDataResult& result) {
    if (PlayerData::Manager().EnableAdminApi) return OrNothing(onError)(TooLate());  // The open save is another's.
    const auto entry = result.Data.find(PlayerData::CommonDataKey);
    onRead(entry == result.Data.end() ? std::nullopt : Opened(entry->second));
  };
  if (const auto client = Client(onError)) {
    client->GetUserData({std::string(PlayerData::CommonDataKey)}, open, OrNothing(onError));
  }
}

}  // namespace

void SaveAllPlayerData(bool forced, OnUpdate onSuccess, BackendErrorCallback onError) {
  if (!MayUpload(forced)) return;
  NameUpload();
  PlayerData& player = PlayerData::Manager();
  player.SettingRoammingData->obscuredLastTimeAutoSave = TimeManager::Instance().NowInSeconds();
  player.SettingRoammingData.Save();
  PlayerData::StoreCachedFile();
  if (const auto client = Client(onError))
    client->UpdateUserData(PackOpenSave(), OrNothing(onSuccess), OrNothing(onError));
}

CloudChoice DueChoice() {
  if (SaveFiles::TakeDamage()) {
    SaveFiles::Save(kUploads, Uploads());  // The copy may hold what the damage has taken.
    SetChoice(CloudChoice::Damaged);
  }
  return SaveFiles::Load(kChoice, CloudChoice::None);
}

void SetChoice(CloudChoice choice) {
  if (SaveFiles::Load(kChoice, CloudChoice::None) == choice) return;
  if (choice == CloudChoice::None) {
    SaveFiles::DeleteKey(kChoice);
    SaveFiles::DeleteKey(kHome);
  } else {
    SaveFiles::Save(kChoice, choice);
  }
  PlayerData::RequestSave();
}

void NoteSwitch(const std::string& left, const std::string& entered) {
  const CloudChoice due = DueChoice();
  if (due == CloudChoice::Damaged) return;
  const bool wasAway = due == CloudChoice::OtherAccount || due == CloudChoice::OtherLater;
  if (!wasAway) SaveFiles::Save(kHome, left);
  const bool isBack = SaveFiles::Load(kHome, std::string()) == entered;
  SetChoice(isBack ? CloudChoice::Later : CloudChoice::OtherAccount);
}

SaveProgress Progress() {
  const PlayerData& player = PlayerData::Manager();
  return ProgressIn(*player.AccountRoamingData, *player.CampaignRoammingData, *player.CurrencyRoammingData);
}

void FindRival(OnRival onFound, BackendErrorCallback onError) {
  const auto compare = [onFound](const std::optional<CloudCopy>& copy) {
    const CloudChoice due = DueChoice();
    const bool isSettled = (due == CloudChoice::None || due == CloudChoice::Later) && (!copy || HasComeFrom(*copy));
    if (isSettled && due == CloudChoice::Later) SetChoice(CloudChoice::None);
    if (isSettled && copy) TakeOver(copy->left);
    onFound(copy && !isSettled ? std::optional<RivalCopy>(*copy) : std::nullopt);
  };
  ReadCopy(compare, onError);
}

void ReadProgress(std::function<void(const std::optional<SaveProgress>&)> onRead, BackendErrorCallback onError) {
  ReadCopy([onRead](const auto& copy) { onRead(copy ? std::optional(copy->progress) : std::nullopt); }, onError);
}

void PreferTo(const RivalCopy& rival) {
  AddName(rival.name);
  SetChoice(CloudChoice::None);
}

void LoadAllPlayerData(OnGet onSuccess, BackendErrorCallback onError, OnNotFound onDataNotFound,
                       std::function<bool()> isWanted) {
  const auto payments = [] { return PlayerData::Manager().AnalyticsRoamingData->iapCount; };
  const auto restore = [=, paidBefore = payments()](const GetUserDataResult& result) {
    // What was paid for while it was on its way is not in it.
    if ((isWanted && !isWanted()) || payments() != paidBefore) return OrNothing(onError)(TooLate());
    if (!Found(result, PlayerData::CommonDataKey, onDataNotFound)) return;
    PlayerData& player = PlayerData::Manager();
    const std::string userId = player.AccountRoamingData->userId;
    const LeftBehind left{player.ShopRoammingData->payments, *player.ClaimsRoamingData};
    if (!Attempt(onError, [&] { Download(result, player.EncryptionSettings, &left); })) return;
    player.UnloadAll();
    player.Initialize(true);
    if (!userId.empty()) player.AccountRoamingData->userId = userId;
    FinishRestore();
    if (onSuccess) onSuccess(result);
  };
  if (PlayerData::Manager().EnableAdminApi) {
    if (onError) onError({BackendError::kUnknown, "Another player's save is open"});
  } else if (const auto client = Client(onError)) {
    client->GetUserData(CloudEntries::Keys(), restore, OrNothing(onError));
  }
}

void FinishRestore() {
  if (!SaveFiles::KeyExists(kLeftBehind)) return;
  TakeOver(SaveFiles::Load<LeftBehind>(kLeftBehind));
  SaveFiles::DeleteKey(kLeftBehind);
  PlayerData::Manager().SaveAll();
}

void SavePlayerKey(std::string key, std::string value, OnUpdate onSuccess, BackendErrorCallback onError) {
  if (const auto client = Client(onError)) {
    client->UpdateUserData({{std::move(key), std::move(value)}}, OrNothing(onSuccess), OrNothing(onError));
  }
}

void LoadPlayerKey(std::string key, std::function<void(const std::string&)> onSuccess, BackendErrorCallback onError,
                   OnNotFound onDataNotFound) {
  const auto read = [=](const GetUserDataResult& result) {
    if (!Found(result, key, onDataNotFound)) return;
    Json value;
    if (Attempt(onError, [&] { value = CloudEntries::ParseObject(result.Data.at(key)); }) && onSuccess)
      onSuccess(value.Dump());
  };
  if (const auto client = Client(onError)) client->GetUserData({key}, read, OrNothing(onError));
}

void LoadAllPlayerDataAdmin(std::string playerId, OnGet onSuccess, BackendErrorCallback onError,
                            OnNotFound onDataNotFound, std::function<bool()> isWanted) {
  SaveSettings file;
  if (!Attempt(onError, [&] { file = OperatorFile(playerId); })) return;
  const auto open = [=](const GetUserDataResult& result) {
    if (isWanted && !isWanted()) return OrNothing(onError)(TooLate());
    if (!Found(result, PlayerData::CommonDataKey, onDataNotFound)) return;
    if (!Attempt(onError, [&] { Download(result, file); })) return;
    PlayerData& player = PlayerData::Manager();
    player.UnloadAll();
    player.EncryptionSettings = file;
    SaveFiles::CacheFile(file);
    SaveFiles::DefaultSettings().path = file.path;
    player.Initialize(true);
    if (onSuccess) onSuccess(result);
  };
  if (const auto client = Client(onError))
    client->AdminGetUserData(playerId, CloudEntries::Keys(), open, OrNothing(onError));
}

void SaveAllPlayerDataAdmin(std::string playerId, OnUpdate onSuccess, BackendErrorCallback onError) {
  if (const auto client = Client(onError)) {
    AddName(NewSecret());  // The player is asked whatever has been changed.
    client->AdminUpdateUserData(std::move(playerId), PackOpenSave(), OrNothing(onSuccess), OrNothing(onError));
  }
}

void UnloadCheckUserData() {
  PlayerData::Manager().EncryptionSettings = SaveFiles::DefaultSettings().At(SaveLocation::File);
}

Task<std::shared_ptr<PlayerData>> LoadAllPlayerDataAdminAsync(std::string playerId) {
  const SaveSettings file = OperatorFile(playerId);
  const GetUserDataResult result = co_await GetUserDataAsync(playerId, CloudEntries::Keys());
  if (!result.Data.contains(PlayerData::CommonDataKey)) {
    Debug::Log("No data found on server.");
    co_return nullptr;
  }

  Json save = Json::Object();
  for (const auto& [key, entry] : result.Data) {
    if (std::optional<Json> content = TryDecompress(entry)) save[key] = std::move(*content);
  }
  if (Json common = save.Remove(PlayerData::CommonDataKey); common.IsObject()) {
    for (JsonMember& record : common.Members()) save[record.name] = std::move(record.value);
  }
  WriteFile(save, file);

  PlayerData::Manager();  // The first store to be made is taken for the player's own.
  auto store = std::make_shared<PlayerData>();
  store->EncryptionSettings = file;
  store->Initialize(false);
  co_return store;
}

Task<GetUserDataResult> GetUserDataAsync(std::string playerId, std::vector<std::string> keys) {
  const TaskSource<GetUserDataResult> answer;
  const auto fail = [answer](const BackendError& error) {
    Debug::LogError(error.GenerateErrorReport());
    answer.SetException(std::make_exception_ptr(std::runtime_error(error.GenerateErrorReport())));
  };
  if (const auto client = Client(fail)) {
    client->AdminGetUserData(
        std::move(playerId), std::move(keys), [answer](const GetUserDataResult& result) { answer.SetResult(result); },
        fail);
  }
  return answer.GetTask();
}

std::optional<Json> TryDecompress(std::string_view json) {
  try {
    return CloudEntries::Open(json);
  } catch (const std::exception& error) {
    Debug::LogError(std::string("Error while decompressing: ") + error.what());
    return std::nullopt;
  }
}

}  // namespace CloudSave

void Utils::SaveAllPlayerData(bool force) {
  const auto& checkAuthenticated = Global<CloudSaveServices>().CheckAuthenticated;
  if (!checkAuthenticated) return;
  const BackendErrorCallback onError = [](const BackendError&) { Debug::Log("SaveAllPlayerData Error"); };
  const auto judge = [=](const std::optional<RivalCopy>& rival) {
    if (!rival) {
      return CloudSave::SaveAllPlayerData(
          force, [](const UpdateUserDataResult&) { Debug::Log("SaveAllPlayerData Success"); }, onError);
    }
    if (CloudSave::DueChoice() != CloudChoice::None) return;  // Another account has been signed in meanwhile.
    CloudSave::SetChoice(CloudChoice::Later);
    if (const auto& remind = Global<CloudSaveServices>().remindOfChoice) remind();
  };
  const auto upload = [=] {
    if (CloudSave::MayUpload(force)) CloudSave::FindRival(judge, onError);
  };
  checkAuthenticated(upload, [] {});
}
