/*
 * Declares the rows, the list and the views with which the player picks graphics quality and
 * language. A row holds the value it stands for and a callback, and leaves the settings record
 * alone; the view or scroller that fills it stores the choice and tells its owner. The qualities
 * use a fixed set of rows, while the languages go through a scroller that asks for its cells by
 * index.
 */
#pragma once

#include "config/tables/game_config_table.h"
#include "domain/records/setting_record.h"
#include "platform/ui/back_key.h"
#include "ui/framework/widgets/base_enhanced_scroller.h"

class Button;
class Label;

/// A line in the list of graphics qualities.
class UIGraphicQualityItem : public Component {
 public:
  using OnGraphicQualityChanged = std::function<void(EGraphicQuality)>;

  void SetData(EGraphicQuality shown, bool isCurrent, OnGraphicQualityChanged callback);

  void OnCreate() override;

 private:
  void OnClicked();

  Ref<SceneObject> selectObj;
  Ref<Button> button;
  Ref<Label> nameTxt;
  FIELDS(UIGraphicQualityItem, selectObj, button, nameTxt)

  EGraphicQuality quality{};
  OnGraphicQualityChanged callbackSelect;
};

/// The graphics quality, and the list that drops down to change it.
class UIGraphicQualityView : public Component, public IBackKeyHandler {
 public:
  void Setup(std::function<void()> onChange);
  // Fills the rows again at each opening, so the mark sits on the quality that is stored at that
  // moment.
  void ShowGraphicSelect();
  void OnChanged(EGraphicQuality quality);
  bool HandleBackKey() override;

  void OnEnable() override;

 private:
  void ShowClosed(EGraphicQuality quality);

  Ref<Button> button;
  Ref<RectTransform> selectExpand;
  std::vector<Ref<UIGraphicQualityItem>> graphicItems;
  // Entry i is shown by row i of graphicItems, so changing the order here changes which row offers
  // which quality.
  std::vector<EGraphicQuality> eQuality{EGraphicQuality::Low, EGraphicQuality::Medium, EGraphicQuality::High};
  Ref<Label> qualityCurrentName;
  FIELDS(UIGraphicQualityView, button, selectExpand, graphicItems, eQuality, qualityCurrentName)

  std::function<void()> onChanged;
};

/// A line in the list of languages.
class UILanguageItem : public ListCell {
 public:
  using OnLanguageChanged = std::function<void(int)>;

  void SetData(const LanguageData& row, bool isCurrent, OnLanguageChanged callback);

  void OnCreate() override;

 private:
  void OnLanguageSelect();

  Ref<SceneObject> selectObj;
  Ref<Button> button;
  Ref<Label> languageTxt;
  FIELDS(UILanguageItem, selectObj, button, languageTxt)

  int languageId = 0;
  OnLanguageChanged onChanged;
};

/// The list of the languages that can be chosen.
class UILanguageScrollerView : public BaseEnhancedScroller {
 public:
  /// Shows the list.
  void Setup(std::function<void()> onChange);
  void OnChanged(int languageId);

  // With a delegate in place only the active cells are filled again; without one the list is
  // loaded from the start.
  void Init() override { scrollRect->Delegate() ? RefillActiveCells() : Reload(0); }
  // Stays 0 until the first Setup, which is what fills the rows.
  int CountData() const override { return static_cast<int>(language.size()); }
  void SetDataItem(Ref<ListCell> item, int dataIndex) override;

 private:
  // A copy taken at each Setup. SetDataItem looks rows up in it by index, and at() throws for an
  // index past its end.
  std::vector<LanguageData> language;
  std::function<void()> onChanged;
};

/// The current language, and the button that opens the list.
class UILanguageView : public Component, public IBackKeyHandler {
 public:
  void Setup(std::function<void()> onChange);
  bool HandleBackKey() override;

  void OnEnable() override;

 private:
  Ref<UILanguageScrollerView> scroller;
  Ref<Label> _currentLanguage;
  Ref<Button> button;
  FIELDS(UILanguageView, scroller, _currentLanguage, button)

  std::function<void()> onChanged;
};
