/*
 * Declares a popup that shows one player's store and lets an operator ban, unban or copy the id.
 * SetData keeps the store and drives the setters, and the button handlers later read the same
 * store.
 */
#pragma once

#include "ui/framework/buttons/base_button.h"
#include "ui/framework/windows/base_popup.h"

class IBaseItem;
class IBossRaidServices;
class OperatorService;
class PlayerData;
class TextInput;
class UIHero;
class UIInventory;

/// Another player's save, for operators. Its argument is the store that holds it, which it never saves.
class PopupOperatorUserInfoView : public BasePopup {
 public:
  Task<> Initialize(Args args) override;
  void DidPushEnter(Args args) override;

  void Inject(Scope& scope) override;
  void OnStart() override;

 private:
  // Runs the setters in one go, then waits for the raid score.
  Task<> SetData(std::shared_ptr<PlayerData> data);
  void SetCommonUserInfo();
  void SetOwnHeros();
  void SetOwnResources();
  void SetOwnEquipments();
  void setOwnRunes();
  void SetIAPText();
  /// Writes the level of its slot on a piece that is worn.
  void OnUpdate(IBaseItem& view) const;
  void CopyUIDActionHandler();
  void BanActionHandler();
  void UnbanActionHandler();

  // Shared with the caller and unset until SetData runs. It is also compared after the raid
  // request, to tell whether the popup has moved on to another player.
  std::shared_ptr<PlayerData> Manager;

  Ref<Label> _usernameTxt;
  Ref<Label> _userIdTxt;
  Ref<Label> _totalIAPTxt;
  Ref<Label> _loginDateTxt;
  Ref<Label> _levelAccountTxt;
  Ref<Label> _mapCurrentTxt;
  Ref<Label> _towerFloorCurrentTxt;
  // Shows a dash until the server answers, and keeps it if the request fails.
  Ref<Label> _bossRaidPointTxt;
  Ref<Label> _iapListTxt;
  // A fixed number of views; heroes beyond it are not shown.
  std::vector<Ref<UIHero>> _ownHeroes;
  Ref<UIInventory> _resourceOwns;
  Ref<UIInventory> _equipmentOwns;
  Ref<UIInventory> _runeOwns;
  Ref<BaseButton> _copyUserIdbtn;
  Ref<BaseButton> _banUserBtn;
  Ref<BaseButton> _unbanUserBtn;
  // Text passed as the reason for a ban.
  Ref<TextInput> _banField;
  FIELDS(PopupOperatorUserInfoView, _usernameTxt, _userIdTxt, _totalIAPTxt, _loginDateTxt, _levelAccountTxt,
         _mapCurrentTxt, _towerFloorCurrentTxt, _bossRaidPointTxt, _iapListTxt, _ownHeroes, _resourceOwns,
         _equipmentOwns, _runeOwns, _copyUserIdbtn, _banUserBtn, _unbanUserBtn, _banField)

  Ref<IBossRaidServices> _bossRaid;
  Ref<OperatorService> operators;
};
