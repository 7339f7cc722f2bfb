#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/core/global.h"
#include "platform/core/ref.h"
#include "platform/core/task.h"
#include "platform/data/enum.h"
#include "platform/data/json.h"
#include "platform/services/player_data_client.h"

class PlayerData;

/// The back end that the cloud save talks to. The app fills `Global<CloudSaveServices>()`; without a client every call
/// fails as if there were no connection.
struct CloudSaveServices {
  using Action = std::function<void()>;

  Ref<IPlayerDataClient> client;
  /// Runs the first action once the player is signed in, or the second if signing in fails.
  std::function<void(Action byPass, Action notByPass)> CheckAuthenticated;
  /// Tells the player that the copy stays as it is until he has chosen.
  Action remindOfChoice;
};

/// Why the player has to choose between this save and the cloud's copy: the save was damaged, or he has signed in to
/// an account that it is not of. With Later he has put it off until the next start; with OtherLater too, but there the
/// copy is of another game. Until he has chosen, nothing replaces the copy. With SignedOut there is no copy, and he is
/// only told that this device has lost its way into his account.
ENUM(CloudChoice, None, Damaged, OtherAccount, Later, SignedOut, OtherLater)

/// How far a save has come, as it is shown.
struct SaveProgress {
  int level = 0;
  int world = 0;
  int64_t gems = 0;
  int64_t coins = 0;
};

/// A copy that is not the save's own, by the name of its upload.
struct RivalCopy {
  SaveProgress progress;
  std::string name;
};

/// A copy of the save file on the back end, as four compressed entries. A restore checks every record before it
/// touches the local save: it either replaces all of it, or reports an error and changes nothing. Whichever of the two
/// takes the other's place, what that has paid for, or been given only once, goes over to it. Any callback may be
/// empty.
namespace CloudSave {

using OnGet = IPlayerDataClient::OnGet;
using OnUpdate = IPlayerDataClient::OnUpdate;
using OnNotFound = std::function<void()>;

/// Unless `forced`, only for a player who has bought something or reached the third world, and only so often. Never
/// while an operator has another player's save open, nor before the player has made a `CloudChoice` that is due. An
/// upload that is not due calls neither callback.
void SaveAllPlayerData(bool forced, OnUpdate onSuccess, BackendErrorCallback onError);
/// Kept in the save, so that a restored one is free of it. A damage that has just been found counts from this call on.
CloudChoice DueChoice();
void SetChoice(CloudChoice choice);
/// The player is in another account than before, which may have a copy. It is the save's own if he has come back.
void NoteSwitch(const std::string& left, const std::string& entered);
/// Of the open save.
SaveProgress Progress();

using OnRival = std::function<void(const std::optional<RivalCopy>& rival)>;
/// Looks whether the cloud has a copy that nothing may replace without the player's word: any while a choice is due,
/// and otherwise one that this save has not come from. Each upload has a name, and the save knows those of its own.
void FindRival(OnRival onFound, BackendErrorCallback onError);
/// The player has chosen this save, which may replace that copy from now on, but none that has come since he was asked.
void PreferTo(const RivalCopy& rival);
void ReadProgress(std::function<void(const std::optional<SaveProgress>&)> onRead, BackendErrorCallback onError);

/// Replaces every record. Telling the game to reload is the caller's job. Fails while an operator has another player's
/// save open, which would become the operator's own, and for an answer that is no longer wanted.
void LoadAllPlayerData(OnGet onSuccess, BackendErrorCallback onError, OnNotFound onDataNotFound = {},
                       std::function<bool()> isWanted = {});

/// For a game that was closed in the middle of a load.
void FinishRestore();

/// One entry of the player's, which holds a JSON object.
void SavePlayerKey(std::string key, std::string value, OnUpdate onSuccess, BackendErrorCallback onError);
void LoadPlayerKey(std::string key, std::function<void(const std::string&)> onSuccess, BackendErrorCallback onError,
                   OnNotFound onDataNotFound = {});

/// For operators: switches the game over to another player's save, kept in "Player_<id>.brask".
void LoadAllPlayerDataAdmin(std::string playerId, OnGet onSuccess, BackendErrorCallback onError,
                            OnNotFound onDataNotFound = {}, std::function<bool()> isWanted = {});
/// Uploads the open save as that player's.
void SaveAllPlayerDataAdmin(std::string playerId, OnUpdate onSuccess, BackendErrorCallback onError);
/// Points the store at the default save file again.
void UnloadCheckUserData();
/// A store of its own with whatever can be read of that player's save, to look at; null when there is no save.
Task<std::shared_ptr<PlayerData>> LoadAllPlayerDataAdminAsync(std::string playerId);
/// A failure is logged, and fails the task.
Task<GetUserDataResult> GetUserDataAsync(std::string playerId, std::vector<std::string> keys);

/// The object in an entry, compressed or not. A failure is logged.
std::optional<Json> TryDecompress(std::string_view json);

}  // namespace CloudSave

namespace Utils {

/// What features call after something worth keeping: signs in if need be, uploads, and logs the outcome. If the copy
/// turns out to be a rival, it stays, and the player is asked at the next start.
void SaveAllPlayerData(bool force);

}  // namespace Utils
