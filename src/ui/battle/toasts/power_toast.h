#pragma once

#include "platform/math/color.h"
#include "ui/framework/overlays/text_toasts.h"
#include "ui/framework/popup_utility.h"

class Image;

/// One stat, counting from its old value to its new one.
class UIPowerChangeItem : public Component {
 public:
  void SetUI();

  ToastPowerChangeItem attribute;

 private:
  static constexpr const char* up = "up_stats";
  static constexpr const char* down = "down_stats";

  Task<> Count(CancelToken token);

  Ref<Image> m_Icon;
  Ref<Image> m_IconState;
  Ref<Label> m_CurrentPowerTxt;
  Ref<Label> m_ChangePowerTxt;
  Color m_ColorUp;
  Color m_ColorDown;
  float animDelay = 0.3f;
  float animDuration = 0.5f;
  FIELDS(UIPowerChangeItem, m_Icon, m_IconState, m_CurrentPowerTxt, m_ChangePowerTxt, m_ColorUp, m_ColorDown, animDelay,
         animDuration)
};

/// What a change of gear did to the hero. Its argument is a `ToastPowerChangeData`.
class ToastPowerChange : public TimedToast {
 public:
  Task<> Initialize(Args args) override;

 private:
  std::vector<Ref<UIPowerChangeItem>> _cache;
  FIELDS(ToastPowerChange, _cache)
};
