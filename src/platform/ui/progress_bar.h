#pragma once

#include "platform/ui/widget.h"

class Image;
class Label;

/// Shows a share from 0 to 1 as the fill of an image.
class ProgressBar : public Widget {
 public:
  float Value() const { return value; }
  void SetValue(float share);
  /// Also writes "current/total" into its label.
  void SetProgress(int64_t current, int64_t total);

  void OnBind() override;

 private:
  float value = 0;
  Ref<Image> fill;
  Ref<Label> label;
  FIELDS(ProgressBar, value, fill, label)
};
