/*
 * Shows the prizes of a cast in a popup, with the fish apart from the combined list of items.
 * Initialize merges equal fish, and Refresh then puts one or two into fixed slots and hands a
 * larger number to a scroller. Both use the same UIFishReward view. The popup grants nothing: it
 * only draws the lists it is given and runs an optional action on closing.
 */
#include <algorithm>

#include "config/core/config_utils.h"
#include "config/core/item_texts.h"
#include "config/sound/sound_fx_wrapper.h"
#include "domain/rewards/reward_lists.h"
#include "meta/fishing/event_summer_controller.h"
#include "platform/core/wait.h"
#include "platform/text/format.h"
#include "platform/ui/button.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "platform/ui/rect_transform.h"
#include "ui/framework/icons/item_icons.h"
#include "ui/framework/items/item_lists.h"
#include "ui/framework/widgets/base_enhanced_scroller.h"
#include "ui/framework/widgets/show.h"
#include "ui/framework/windows/base_popup.h"

namespace {

// Indexed by the value of the rarity, so the order must follow the enum; a rarity beyond the last
// colour makes at() throw.
constexpr std::array kRarityColors{"4ac3ff", "c34fff", "ffd234"};
constexpr float kSecondsBeforeClose = 1;
// Counted after merging: five fish of two kinds still fit the fixed slots.
constexpr int kMostFixedSlots = 2;

/// Each kind of fish once, with the weight of the heaviest.
std::vector<FishData> Merged(const std::vector<FishData>& fishes) {
  std::vector<FishData> merged;
  for (const FishData& data : fishes) {
    // Two fish with the same key, weighing 1.2 and 3.4, become one entry of 3.4, in the place
    // where the first stood. The lists are short enough for a linear search.
    const auto same =
        std::ranges::find(merged, data.fish->DbKey, [](const FishData& other) { return other.fish->DbKey; });
    if (same == merged.end()) {
      merged.push_back(data);
    } else {
      same->weight = std::max(same->weight, data.weight);
    }
  }
  return merged;
}

}  // namespace

/// A fish that was caught.
class UIFishReward : public ListCell {
 public:
  void SetData(const ItemPtr& fish, float weight) {
    // The item's DbKey doubles as its FishType, which leads to the row that holds the rarity.
    const RarityFishType rarity = ConfigUtils::GetDatabase<EventSummerScriptableObject>()
                                      ->GetWeightFishConfig(static_cast<FishType>(fish->DbKey))
                                      .rarity;
    Utils::ShowSprite(icon, Utils::GetIcon(*fish)).Forget();
    textRarity->SetText(Format("<color=#{0}>{1}</color>", kRarityColors.at(static_cast<size_t>(rarity)),
                               LocalizeUtils::GetLocalizeCommon(EnumLowerName(rarity))));
    textName->SetText(LocalizeUtils::GetTitle(*fish));
    textWeight->SetText(Format("{0:F1}\nKG", weight));
    // Sets each effect on or off, because a reused cell may still show that of another rarity.
    for (int i = 0; i < std::ssize(goFxs); ++i) goFxs[i]->SetActive(i == static_cast<int>(rarity));
  }

 private:
  Ref<Image> icon;
  std::vector<Ref<SceneObject>> goFxs;  // by rarity
  Ref<Label> textRarity;
  Ref<Label> textName;
  Ref<Label> textWeight;
  FIELDS(UIFishReward, icon, goFxs, textRarity, textName, textWeight)
};

/// The fish of a large catch, side by side.
class UIEventSummerRewardEnhancedScroller : public BaseEnhancedScroller {
 public:
  void SetData(std::vector<FishData> fishDatas) {
    _fishDatas = std::move(fishDatas);
    // A few stand in the middle.
    const float length = static_cast<float>(CountData()) * (cellViewSize + scrollRect->spacing) - scrollRect->spacing;
    // Three cells of 200 with a spacing of 20 take 640; in a view 1000 wide that leaves 180 on
    // either side. A row wider than the view gets 0 and scrolls from the edge.
    const float room = std::max(0.0f, (scrollRect->GetRectTransform().Size().x - length) / 2);
    scrollRect->padding.low.x = scrollRect->padding.high.x = room;
    // Last, once the count and the padding it lays out are in place.
    Init();
  }

  int CountData() const override { return static_cast<int>(_fishDatas.size()); }
  void SetDataItem(Ref<ListCell> item, int dataIndex) override {
    item.As<UIFishReward>()->SetData(_fishDatas[dataIndex].fish, _fishDatas[dataIndex].weight);
  }

 private:
  std::vector<FishData> _fishDatas;
  FIELDS(UIEventSummerRewardEnhancedScroller)
};

/// What a cast has brought. Arguments: the items, the fish among them with their weights, and what to do on closing.
class PopupEventSummerRewardItem : public BasePopup {
 public:
  Task<> Initialize(Args args) override {
    SoundFXWrapper::PlaySFXRewardItem();
    ItemList datas;
    std::vector<FishData> fishes;
    // Read in order: the items, then the fish. The closing action is the third argument and may be
    // missing.
    args.Read(datas, fishes);
    onClose = args.GetOr<std::function<void()>>(2, {});
    Refresh(datas, Merged(fishes));
    ShowPart(buttonTapToClose, false);
    // The close button stays away for a second, so a player who is still tapping does not dismiss
    // the prize unseen. Unscaled time lets it appear even while the game is paused.
    CallAfter(kSecondsBeforeClose, RentalToken(), [this] { ShowPart(buttonTapToClose, true); }, TimeKind::Unscaled);
    return BasePopup::Initialize(args);
  }

  using BasePopup::Close;
  void Close(std::function<void()> callback) override {
    // Taking the action out first means that a second Close finds it empty and cannot run it
    // twice.
    const auto action = std::exchange(onClose, {});
    BasePopup::Close(std::move(callback));
    // Runs after the base has been told to close, so the action may open another window.
    if (action) action();
  }

 private:
  void Refresh(const ItemList& datas, const std::vector<FishData>& fishes) {
    const int count = static_cast<int>(fishes.size());
    const bool isLarge = count > kMostFixedSlots;
    goScrollRect->SetActive(isLarge);
    // A large catch shows none of the fixed slots, which also clears those left from an earlier
    // use.
    ShowFirstParts(fishRewards, isLarge ? 0 : count);
    if (isLarge) fishRewardEnhancedScroller->SetData(fishes);
    for (int i = 0; i < count && !isLarge; ++i) fishRewards.at(i)->SetData(fishes[i].fish, fishes[i].weight);
    // All the items are listed here, the fish included, with equal ones combined.
    item->SetData(Utils::CombineBaseItem(datas));
  }

  Ref<SceneObject> goScrollRect;
  std::vector<Ref<UIFishReward>> fishRewards;
  Ref<UIEventSummerRewardEnhancedScroller> fishRewardEnhancedScroller;
  Ref<UIAutoBaseItem> item;
  FIELDS(PopupEventSummerRewardItem, goScrollRect, fishRewards, fishRewardEnhancedScroller, item)
  std::function<void()> onClose;
};

REGISTER_COMPONENT(UIFishReward)
REGISTER_COMPONENT(UIEventSummerRewardEnhancedScroller)
REGISTER_COMPONENT(PopupEventSummerRewardItem)
