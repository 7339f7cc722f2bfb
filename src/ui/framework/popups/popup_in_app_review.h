#pragma once

#include <vector>

#include "ui/framework/windows/base_popup.h"

class Image;
class IRemoteConfigService;

/// One star of the rating.
class UIRatingStar : public Component {
 public:
  void SetFill(bool isFill);
  void SetSelected(bool isSelected) { SetFill(isSelected); }

  Ref<Button> button;

 private:
  Ref<Image> starFill;
  Ref<Image> starEmpty;
  FIELDS(UIRatingStar, starFill, starEmpty, button)
};

/// Asks for a rating. Five stars lead to the store, and fewer to the community while the remote setting allows it.
class PopupInAppReview : public BasePopup {
 public:
  Task<> Initialize(Args args) override;
  using BasePopup::Close;
  /// Records that the player gave no rating.
  void Close() override;

  void Inject(Scope& scope) override;
  void OnStart() override;

 private:
  void OnStarClick(int index);
  void RepaintStar(int index);
  void OnRateClick();
  /// For the newest world.
  static void SaveRating(int rate);

  Ref<Button> btnRate;
  std::vector<Ref<UIRatingStar>> starButtons;
  FIELDS(PopupInAppReview, btnRate, starButtons)

  Ref<IRemoteConfigService> ConfigService;
  int _rating = 0;
};
