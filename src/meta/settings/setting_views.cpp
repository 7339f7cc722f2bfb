/*
 * Lets the player pick the graphics quality and the language from two drop-down lists, and stores
 * the choice in the settings record. Setup shows the current value with the list closed, and a
 * click on the button opens it. A click on a row runs back through a callback to the view or
 * scroller that filled it, which stores the value, closes the list and calls the owner's handler.
 * Both views open and close their lists through DropDown, which is wired up when the view is
 * enabled.
 */
#include "meta/settings/setting_views.h"

#include "config/core/config_utils.h"
#include "config/core/languages.h"
#include "config/core/localize_utils.h"
#include "domain/player/player_data.h"
#include "platform/input/input.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/button_click.h"
#include "ui/framework/utils/graphics_quality.h"
#include "ui/framework/widgets/show.h"

REGISTER_COMPONENT(UIGraphicQualityItem)
REGISTER_COMPONENT(UIGraphicQualityView)
REGISTER_COMPONENT(UILanguageItem)
REGISTER_COMPONENT(UILanguageScrollerView)
REGISTER_COMPONENT(UILanguageView)

namespace {

auto& Settings() { return PlayerData::Manager().SettingRoammingData; }

const GameConfigScriptableObject& GeneralTable() { return *ConfigUtils::GetDatabase<GameConfigScriptableObject>(); }

std::string NameOf(EGraphicQuality quality) { return LocalizeUtils::GetLocalizeCommon(EnumName(quality)); }

// Returns true only if this call closed an open list, which is also the answer that the back key
// handlers pass on. A null list counts as closed.
bool Hide(const Ref<SceneObject>& list) {
  const bool wasOpen = list && list->IsActive();
  if (wasOpen) list->SetActive(false);
  return wasOpen;
}

/// For as long as `owner` stays enabled. The click on `opener` that ends such a touch does not open the list again.
void DropDown(Component& owner, Button& opener, Ref<RectTransform> list, std::function<void()> open) {
  // Both handlers capture by copy, so the flag lives on the heap for them to share: the touch
  // writes it, and the click that follows reads it.
  const auto wasOpen = std::make_shared<bool>();
  // A touch inside the list never reaches Hide, so the list stays up for the click on its row. A
  // touch on the opener while the list is open closes it and sets the flag, so that click opens
  // nothing; the next touch finds the list closed and clears the flag again.
  const auto hide = [=](Vec2 touch) { *wasOpen = !list->ContainsScreenPoint(touch) && Hide(list->Owner()); };
  // OnEnable subscribes anew every time, so without the disable token the handlers would pile up.
  Input::FingerDown().Subscribe(&owner, hide).Until(owner.DisableToken());
  const auto show = [=] {
    if (!*wasOpen) open();
  };
  opener.onClick.Subscribe(&owner, show).Until(owner.DisableToken());
}

}  // namespace

void UIGraphicQualityItem::OnCreate() { button->onClick.Subscribe(this, &UIGraphicQualityItem::OnClicked); }

void UIGraphicQualityItem::SetData(EGraphicQuality shown, bool isCurrent, OnGraphicQualityChanged callback) {
  quality = shown;
  callbackSelect = std::move(callback);
  selectObj->SetActive(isCurrent);
  nameTxt->SetText(NameOf(quality));
}

void UIGraphicQualityItem::OnClicked() {
  // SetData must have run before a click arrives, since an empty std::function throws when called.
  callbackSelect(quality);
  ZQAnalyticsService::button_click(ButtonClickCategory::graphic, EnumLowerName(quality), 0);
}

void UIGraphicQualityView::OnEnable() {
  DropDown(*this, *button, selectExpand, [this] { ShowGraphicSelect(); });
}

void UIGraphicQualityView::Setup(std::function<void()> onChange) {
  onChanged = std::move(onChange);
  ShowClosed(Settings()->graphicQuantity);
}

void UIGraphicQualityView::ShowClosed(EGraphicQuality quality) {
  qualityCurrentName->SetText(NameOf(quality));
  ShowPart(selectExpand, false);
}

void UIGraphicQualityView::ShowGraphicSelect() {
  ShowPart(selectExpand, true);
  ShowFirstParts(graphicItems, static_cast<int>(eQuality.size()));
  // Rows and qualities are paired by index and the shorter list sets the limit: three qualities
  // and two rows fill two rows.
  for (size_t index = 0; index < std::min(eQuality.size(), graphicItems.size()); ++index) {
    graphicItems[index]->SetData(eQuality[index], eQuality[index] == Settings()->graphicQuantity,
                                 [this](EGraphicQuality quality) { OnChanged(quality); });
  }
}

void UIGraphicQualityView::OnChanged(EGraphicQuality quality) {
  // Takes the picked value, because the record still holds the old one until the next statement.
  ShowClosed(quality);
  Settings().Update([=](auto& settings) { settings.graphicQuantity = quality; });
  if (const auto changed = onChanged) changed();  // a copy, because the owner sets this view up anew
  Utils::SetUpQualityLevel(quality);
}

bool UIGraphicQualityView::HandleBackKey() { return Hide(selectExpand->Owner()); }

void UILanguageItem::OnCreate() { button->onClick.Subscribe(this, &UILanguageItem::OnLanguageSelect); }

void UILanguageItem::SetData(const LanguageData& row, bool isCurrent, OnLanguageChanged callback) {
  languageId = row.id;
  onChanged = std::move(callback);
  selectObj->SetActive(isCurrent);
  languageTxt->SetText(LocalizeUtils::GetLanguage(row.language));
}

void UILanguageItem::OnLanguageSelect() {
  onChanged(languageId);
  ZQAnalyticsService::button_click(ButtonClickCategory::language, ButtonClick::language_click, languageId);
}

void UILanguageScrollerView::Setup(std::function<void()> onChange) {
  onChanged = std::move(onChange);
  constexpr int kMostInView = 5;
  language = GeneralTable().GetActiveLanguage();
  const float lines = static_cast<float>(std::min(CountData(), kMostInView));
  // The height follows the number of languages up to five rows. With cells of 80 and a total
  // padding of 20, 3 languages give 260, while 12 give 420 and the rest is reached by scrolling.
  scrollRect->GetRectTransform().SetSize(kAxisY, lines * cellViewSize + scrollRect->padding.Total().y);
  Owner().SetActive(true);
  Init();
}

void UILanguageScrollerView::SetDataItem(Ref<ListCell> item, int dataIndex) {
  const LanguageData& row = language.at(dataIndex);
  // The current row is found by its id and not by its position, and the same id comes back to
  // OnChanged on a click.
  item.As<UILanguageItem>()->SetData(row, row.id == Settings()->language, [this](int id) { OnChanged(id); });
}

void UILanguageScrollerView::OnChanged(int languageId) {
  Settings().Update([=](auto& settings) { settings.language = languageId; });
  // Both the stored setting and the selected language have changed before the owner is called, so
  // what it redraws can use the new language.
  SelectLanguage(languageId);
  if (onChanged) onChanged();
  Owner().SetActive(false);
}

void UILanguageView::OnEnable() {
  // The callback is read when the list opens, so the handler from the latest Setup is the one
  // used.
  DropDown(*this, *button, &RectTransform::Of(scroller->Owner()), [this] { scroller->Setup(onChanged); });
}

void UILanguageView::Setup(std::function<void()> onChange) {
  onChanged = std::move(onChange);
  // A reference into the record, so an index out of range is corrected there and not just on
  // screen. With 4 active languages 0 to 3 stay as they are, and -1 or 4 becomes 0.
  int& language = Settings()->language;
  if (language < 0 || language >= GeneralTable().GetMaxLanguageActive()) language = 0;
  _currentLanguage->SetText(LocalizeUtils::GetLanguage(GeneralTable().GetLanguageData(language)->language));
  ShowPart(scroller, false);
}

bool UILanguageView::HandleBackKey() { return Hide(scroller->Owner()); }
