#pragma once

#include <string>
#include <vector>

#include "platform/ui/back_key.h"
#include "platform/ui/button.h"
#include "platform/ui/recycling_list.h"

class Label;

/// A button that shows one of several options, and opens a list of them all.
class Dropdown : public Button, public IListDelegate, public IBackKeyHandler {
 public:
  Event<int> onValueChanged;

  const std::vector<std::string>& Options() const { return options; }
  /// Keeps the index if there is still such an option.
  void SetOptions(std::vector<std::string> newOptions);

  int Value() const { return value; }
  /// The index is clamped to the options.
  void SetValue(int index);
  void SetValueWithoutNotify(int index);
  /// The chosen option; empty when there is none.
  std::string Caption() const { return options.empty() ? "" : options.at(value); }

  void Open();
  void Close();
  bool HandleBackKey() override;
  bool IsOpen() const { return static_cast<bool>(popup); }

  void OnBind() override;
  void OnDisable() override;

  int GetNumberOfCells(RecyclingList&) override { return static_cast<int>(options.size()); }
  float GetCellViewSize(RecyclingList&, int) override { return optionHeight; }
  Task<Ref<ListCell>> GetCellView(Ref<RecyclingList> list, int dataIndex) override;

 protected:
  void OnClicked() override;

 private:
  std::vector<std::string> options;
  int value = 0;
  Ref<Label> caption;
  AssetRef listTemplate = "DropdownList";
  AssetRef optionTemplate = "DropdownOption";
  float optionHeight = 64;
  int optionsInView = 6;
  FIELDS(Dropdown, options, value, caption, listTemplate, optionTemplate, optionHeight, optionsInView)

  Ref<SceneObject> popup;
};
