#pragma once

#include "platform/core/task.h"
#include "platform/data/args.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

/// Something that can be told to show its data anew.
class IRefresh {
 public:
  virtual ~IRefresh() = default;
  virtual Task<> OnRefresh() = 0;
};

/// The base of every page of a tabbed screen.
class UIBaseTabContent : public Component, public IRefresh {
 public:
  int Index() const { return index; }
  void SetIndex(int id) { index = id; }

  Task<> OnRefresh() override { return {}; }
  virtual Task<> Refresh() { return {}; }
  virtual void Initialize(Args args) {}
  /// Shows or hides the page, and tells it so.
  virtual void SetActive(bool active, Args data = {});
  virtual void OnActiveTab(Args data) {}
  virtual void OnDeactiveTab() {}

 private:
  int index = 0;
  FIELDS(UIBaseTabContent, index)
};
