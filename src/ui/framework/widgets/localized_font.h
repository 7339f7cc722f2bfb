#pragma once

#include "platform/data/fields.h"
#include "platform/scene/component.h"

class Label;
class Material;

/// Gives a label the font family that the current language names in its table "Fonts". Missing letters fall back by
/// themselves, so a language needs one only for a look of its own.
class LocalizedFontComponent : public Component {
 public:
  static constexpr char tableReference[] = "Fonts";
  static constexpr char primaryFontKey[] = "title";

  void UpdateAsset(const std::string& family);

  void OnStart() override;

 private:
  void FollowLocale();

  Ref<Label> label;  // that of its own object, unless set
  FIELDS(LocalizedFontComponent, label)

  std::shared_ptr<const Material> defaultMaterial;
  std::string appliedFamily;
};
