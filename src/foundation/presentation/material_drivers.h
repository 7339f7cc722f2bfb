#pragma once

#include "platform/ui/image.h"

/// Passes two values, which a clip can animate, to its image's material in every frame.
class Blur_Para : public Component {
 public:
  static constexpr char AmountGradient[] = "_AmountGradient";
  static constexpr char Blur[] = "_Blur";

  void OnBind() override;
  void OnFrame() override;

  float _AmountGradient = 0;
  float _Blur = 0;
  Ref<Image> image;
  FIELDS(Blur_Para, _AmountGradient, _Blur, image)

 private:
  const int AmountGradientPropertyId = Material::PropertyId(AmountGradient);
  const int BlurPropertyId = Material::PropertyId(Blur);
};

/// Gives its image's material a time that goes on while the game is slowed or paused.
class UnscaledTime : public Component {
 public:
  static constexpr char _UnscaledTime[] = "_UnscaledTime";

  void OnStart() override { image = GetComponent<Image>(); }
  void OnFrame() override;

 private:
  Ref<Image> image;
};
