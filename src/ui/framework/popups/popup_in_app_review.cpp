/*
 * Asks for a star rating, saves it for the world in WorldUnlock and opens either the store or the
 * community. A star click sets the rating and repaints the row; the rate button then closes the
 * popup, saves the rating and opens a link, in that order.
 */
#include "ui/framework/popups/popup_in_app_review.h"

#include "config/remote/remote_config_service.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/campaign_record.h"
#include "platform/core/scope.h"
#include "platform/ui/button.h"
#include "platform/ui/image.h"
#include "ui/framework/utils/links.h"

namespace {

constexpr int kTopRating = 5;
constexpr int kNotRated = -1;

}  // namespace

void UIRatingStar::SetFill(bool isFill) {
  starFill->SetEnabled(isFill);
  starEmpty->SetEnabled(!isFill);
}

void PopupInAppReview::Inject(Scope& scope) {
  BasePopup::Inject(scope);
  ConfigService = scope.TryResolve<IRemoteConfigService>();
}

void PopupInAppReview::OnStart() {
  btnRate->onClick.Subscribe(this, &PopupInAppReview::OnRateClick);
  for (int i = 0; i < std::ssize(starButtons); ++i) {
    starButtons[i]->button->onClick.Subscribe(this, [this, i] { OnStarClick(i); });
  }
}

Task<> PopupInAppReview::Initialize(Args args) {
  // Starts at the top: index 4 gives a rating of 5, until a click changes it.
  OnStarClick(kTopRating - 1);
  dontHandleBackKey = true;
  return BasePopup::Initialize(args);
}

void PopupInAppReview::OnStarClick(int index) {
  _rating = index + 1;
  RepaintStar(index);
}

void PopupInAppReview::RepaintStar(int index) {
  for (int i = 0; i < std::ssize(starButtons); ++i) starButtons[i]->SetFill(i <= index);
}

void PopupInAppReview::OnRateClick() {
  // Without the service or the setting, a low rating goes to the store as well; with the setting
  // on, 4 stars lead to the community.
  const auto setting = ConfigService ? ConfigService->GetValue("rating") : nullptr;
  const bool asksForFeedback = _rating < kTopRating && setting && setting->Boolean();
  // Has to come before the save, because Close records kNotRated in the same place and would wipe
  // out the real rating.
  Close();
  SaveRating(_rating);
  asksForFeedback ? Links::OpenCommunity() : Links::OpenStorePage();
}

void PopupInAppReview::Close() {
  dontHandleBackKey = false;
  BasePopup::Close();
  SaveRating(kNotRated);
}

void PopupInAppReview::SaveRating(int rate) {
  PlayerData& player = PlayerData::Manager();
  player.AccountRoamingData.Update([&](AccountRoamingData& account) {
    account.lastRatingWorlds.FindOrAdd(&RatingWorld::worldId, player.CampaignRoammingData->WorldUnlock).rating = rate;
  });
}

REGISTER_COMPONENT(UIRatingStar)
REGISTER_COMPONENT(PopupInAppReview)
