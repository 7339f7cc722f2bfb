/*
 * Fills, flies and gives back one pooled icon. Set writes the texts, waits for the sprite and then
 * shows the content. FlyToObject moves the icon to a button and swaps the content for the effect.
 * GotoFeature returns the object to its pool.
 */
#include "ui/framework/features/feature_icon.h"

#include "config/core/localize_utils.h"
#include "foundation/pools/pool_manager.h"
#include "platform/core/wait.h"
#include "platform/tween/tween.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/widgets/show.h"

Task<> UIFeatureIcon::Set(FeatureIconData shown) {
  data = shown;
  m_TitleIcon->SetText(LocalizeUtils::GetLocalizeCommon(EnumLowerName(data.feature)));
  if (about) about->SetText(LocalizeUtils::GetLocalize("feature_notes", EnumLowerName(data.feature)));
  co_await Utils::ShowSprite(m_ImageIcon, Utils::GetSpriteAtlasFeature(EnumName(data.feature)));
  // FlyToObject ends with these two the other way round, so an icon that is used again has to be
  // put back.
  ShowPart(m_Effect, false);
  ShowPart(m_Content, true);
}

Task<> UIFeatureIcon::FlyToObject(Ref<Transform> buttonFeature, float time) {
  co_await Tweens::Move(GetTransform(), buttonFeature->Position(), time);
  ShowPart(m_Effect, true);
  co_await Delay(0.01f, RentalToken());
  ShowPart(m_Content, false);
}

void UIFeatureIcon::GotoFeature() { PoolManager::Despawn(Owner()); }

REGISTER_COMPONENT(UIFeatureIcon)
