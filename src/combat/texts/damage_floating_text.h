#pragma once

#include <string>

#include "combat/texts/floating_text.h"

class SpriteRenderer;

/// How one kind of damage number looks and moves. Times are in seconds.
struct DamageTextData {
  float lifeTime = 0.5f;
  Vec3 scaleTarget{0.2f, 0.2f, 0};
  float timeFadeOut = 0.5f;
  float timeScaleIn = 0.1f;
  float scaleIn = 2;
  float timeScaleOut = 0.4f;
  float timeMove = 0.3f;
  float rangeX = 1;  // half the width and height of the scatter
  float rangeY = 0.5f;
  float rangeMoveY = 2;  // the rise
  Vec2 ofsetStartPosition{0};
  float fontSize = 16;  // in tenths of a world unit
  Color colorOutLine{0, 0, 0, 1};
  std::string font;  // the text's own when empty
  FIELDS(DamageTextData, lifeTime, scaleTarget, timeFadeOut, timeScaleIn, scaleIn, timeScaleOut, timeMove, rangeX,
         rangeY, rangeMoveY, ofsetStartPosition, fontSize, colorOutLine, font)
};

/// The text of a hit, a dodge, a block or a heal. Numbers of hits pop and rise; the others only hold and fade.
class DamageFloatingText : public FloatingText {
 public:
  static constexpr const char* block = "battle/block";
  static constexpr const char* dodge = "battle/dodge";

  void OnDisable() override;

  void SetOrderLayer(int order) override;
  void Apply(float value, Vec2 spawnPosition, bool isCrit, int element, bool damageDOT) override;
  void Fade(float a) override;
  void OnComplete() override;

  void ApplyBlock(Vec2 spawnPosition);
  void ApplyDodge(Vec2 spawnPosition);
  void ApplyRegenHealth(float value, Vec2 spawnPosition);
  void ApplyText(std::string text, Vec2 spawnPosition, Color color);
  void SetActiveCrit(bool active);

  const DamageTextData& TextDatadata() const { return _textDatadata ? *_textDatadata : DamageNormalData; }

  DamageTextData DamageNormalData;
  DamageTextData DamageDOTData;
  DamageTextData DamageCritData;
  Color colorDamagePhysic{1, 0, 0, 1};  // of critical hits too
  Color colorDamageBlock{0, 0, 1, 1};
  Color colorDamageDodge{0, 0, 1, 1};
  Color colorRegenHealth{0, 1, 0, 1};
  Color colorDamageFire{1, 0, 0, 1};
  Color colorDamageBleed{1, 0, 0, 1};
  Color colorDamagePoison{0, 1, 0, 1};
  Color colorDamageLightning{1, 1, 1, 1};
  Color colorDamageCold{0, 0, 1, 1};
  Ref<SpriteRenderer> iconCrit;

 private:
  void Use(const DamageTextData& data);
  void SortCritIcon();

  const DamageTextData* _textDatadata = nullptr;
  int element = 0;
  TweenSequence mySequence;
  FIELDS(DamageFloatingText, DamageNormalData, DamageDOTData, DamageCritData, colorDamagePhysic, colorDamageBlock,
         colorDamageDodge, colorRegenHealth, colorDamageFire, colorDamageBleed, colorDamagePoison, colorDamageLightning,
         colorDamageCold, iconCrit)
};
