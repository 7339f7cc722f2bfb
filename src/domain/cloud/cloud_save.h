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
};

/// Why the player has to choose between this save and the cloud's copy: the save was damaged, or he has signed in to
/// an account that it is not of. With Later he has put it off until the next start. Until he has chosen, nothing
/// replaces the copy. With SignedOut there is no copy, and he is only told that this device has lost its way into his
/// account.
ENUM(CloudChoice, None, Damaged, OtherAccount, Later, SignedOut)

/// How far a save has come.
struct SaveProgress {
  /// Whether nothing of note would be lost if the other took its place.
  bool IsWithin(const SaveProgress& other) const;

  // As they are shown.
  int level = 0;
  int world = 0;
  int purchases = 0;
  std::vector<std::string> payments;  // the latest of them
};

/// A copy of the save file on the back end, as four compressed entries. A restore checks every record before it
/// touches the local save: it either replaces all of it, or reports an error and changes nothing. Any callback may be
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
/// The copy was out of reach at the start, and another device may have played on. So what `Utils::SaveAllPlayerData`
/// uploads next looks at it first, and leaves the choice to the player if it holds more.
void LookBeforeUpload();
/// Of the open save, and of the copy with this common entry. Throws if that is unreadable.
SaveProgress Progress();
SaveProgress ProgressOf(std::string_view commonEntry);

/// Replaces every record. Telling the game to reload is the caller's job. Fails while an operator has another player's
/// save open, which would become the operator's own, and for an answer that is no longer wanted.
void LoadAllPlayerData(OnGet onSuccess, BackendErrorCallback onError, OnNotFound onDataNotFound = {},
                       std::function<bool()> isWanted = {});

/// For a game that was closed in the middle of that.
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

/// What features call after something worth keeping: signs in if need be, uploads, and logs the outcome.
void SaveAllPlayerData(bool force);

}  // namespace Utils
