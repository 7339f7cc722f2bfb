/*
 * Shows one node of a skill tree, either with a panel that sells it or as bought. Initialize takes
 * the ids from the arguments, Refresh compares the node with the player's record, and a change of
 * currency draws it again. After a purchase the popup closes itself and opens the template for
 * bought nodes in its place.
 */
#include "config/core/config_utils.h"
#include "config/heroes/hero_upgrade_table.h"
#include "domain/messages/economy_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/hero_record.h"
#include "meta/heroes/skill_texts.h"
#include "meta/heroes/ui_upgrade_skill_tree.h"
#include "platform/core/bus.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "ui/framework/icons/item_icons.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/widgets/show.h"
#include "ui/framework/windows/base_popup.h"

/// Tells about a node of a hero's skill tree, and sells it. Arguments: the hero, the node, and if need be what to do
/// when it closes and whether to celebrate. Nodes that were bought have a template of their own.
class PopupUpgradeSkillTree : public BasePopup {
 public:
  void OnCreate() override {
    BasePopup::OnCreate();
    Bus::Subscribe<ChangeCurrency>(this, [this] {
      // Before Initialize the ids are still 0 and would show the wrong hero's node, hence
      // `isFilled`. A popup that is not active is drawn anew by its next Initialize.
      if (Owner().IsActive() && isFilled) Refresh();
    });
  }

  Task<> Initialize(Args args) override {
    _heroId = args.Get<int>(0);
    _skillTreeId = args.Get<int>(1);
    _onClose = args.GetOr<std::function<void()>>(2, {});
    showFx->SetActive(args.GetOr(3, false));
    isFilled = true;
    Refresh();
    return BasePopup::Initialize(args);
  }

  void DidPopExit(Args args) override {
    BasePopup::DidPopExit(std::move(args));
    // Taken out of the field first, so one opening calls it at most once.
    if (const auto onClose = std::exchange(_onClose, nullptr)) onClose();
  }

  Task<> WillPopExit(Args) override {
    PlayerData::StoreCachedFile();
    return {};
  }

 private:
  void Refresh() {
    const SkillTreeItem& node =
        *ConfigUtils::GetDatabase<HeroUpgradeConfig>()->GetHeroStarConfig(_heroId)->GetSkillTreeItem(_skillTreeId);
    Utils::ShowSprite(icon, Utils::GetIconSkillTree(node, _heroId)).Forget();
    textDesc->SetText(SkillTexts::DescribeNode(node, _heroId));
    // Nodes are bought in order of id: with a count of 3, nodes 0, 1 and 2 are bought and node 3
    // is not.
    const bool isBought = _skillTreeId < PlayerData::Manager().HeroRoammingData->GetHeroUserData(_heroId).SkillTree;
    ShowPart(UpgradeSkillTree, !isBought);
    ShowPart(deActiveBg, !isBought);
    ShowPart(activeBg, isBought);
    if (isBought) return;
    UpgradeSkillTree->SetData(_heroId, _skillTreeId, [this] { OnComplete(); });
    UpgradeSkillTree->Refresh();
  }

  // The ids are copied into the callback, so it does not depend on this popup once that has
  // closed. The nullptr just keeps the place of the closing callback, so that `true` lands in the
  // fourth argument and turns on the effect.
  void OnComplete() {
    Close([hero = _heroId, node = _skillTreeId] {
      const Args bought{hero, node, nullptr, true};
      ScreenNavigator::ContainerManager()->LoadModalAsync("PopupUpgradeSkillTree_Unlocked", bought).Forget();
    });
  }

  Ref<Image> icon;
  Ref<Label> textDesc;
  Ref<UIUpgradeSkillTree> UpgradeSkillTree;
  Ref<SceneObject> activeBg;
  Ref<SceneObject> deActiveBg;
  Ref<SceneObject> showFx;
  FIELDS(PopupUpgradeSkillTree, icon, textDesc, UpgradeSkillTree, activeBg, deActiveBg, showFx)
  int _heroId = 0;
  int _skillTreeId = 0;
  std::function<void()> _onClose;
  bool isFilled = false;
};

REGISTER_COMPONENT(PopupUpgradeSkillTree)
