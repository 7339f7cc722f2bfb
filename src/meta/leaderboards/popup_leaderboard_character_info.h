#pragma once

#include "domain/records/user_models.h"
#include "server/cloud/response.h"
#include "ui/framework/windows/base_popup.h"

class BaseButton;
class IRemoteConfigService;
class ILiveOpsService;
class Label;
class OperatorService;
class TextInput;
class UIHeroInventory;
class UISlotEquipment;
class UserModelsServices;

/// What only operators see below another player's gear.
struct LiveOpsCharacter {
  Ref<SceneObject> LiveOps;
  Ref<BaseButton> LiveOpsDetail;  // the game switches over to the player's save
  Ref<BaseButton> LiveOpsPreviewData;
  Ref<BaseButton> LiveOpsBanBtn;
  Ref<TextInput> LiveOpsBanReasonField;
  FIELDS(LiveOpsCharacter, LiveOps, LiveOpsDetail, LiveOpsPreviewData, LiveOpsBanBtn, LiveOpsBanReasonField)
};

/// Another player's hero and gear, as their public profile has them. Its argument is the `UserModels`.
class PopupLeaderboardCharacterInfo : public BasePopup {
 public:
  Task<> Initialize(Args args) override;
  void Repaint(std::shared_ptr<const UserModels> characterInfo);
  void HackReportActionHandler();

  void Inject(Scope& scope) override;
  void OnStart() override;

 private:
  Task<> Report();
  Task<> ShowDetails();
  Task<> ShowPreview();

  Ref<Button> _hackReportBtn;
  LiveOpsCharacter CharacterLiveOps;
  std::vector<Ref<UISlotEquipment>> slotEquipments;  // in the order of `EquipmentType`
  Ref<UIHeroInventory> heroInventory;
  Ref<Label> userDisplayName;
  Ref<Label> userDisplayUID;
  FIELDS(PopupLeaderboardCharacterInfo, _hackReportBtn, CharacterLiveOps, slotEquipments, heroInventory,
         userDisplayName, userDisplayUID)

  Ref<ILiveOpsService> _liveOpsService;
  Ref<IRemoteConfigService> _remoteConfig;
  Ref<OperatorService> operators;
  Ref<UserModelsServices> player;
  std::shared_ptr<const UserModels> entry;
  double lastTimeSent = 0;  // of the last report, in game time; 0 before the first
};

/// Opens it with the profile that the server answers, or else with the one that is known, which may be null.
Task<> ShowCharacter(std::shared_ptr<const UserModels> known, Task<ResponsePtr> answer);
