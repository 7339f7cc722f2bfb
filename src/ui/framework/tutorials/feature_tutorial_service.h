#pragma once

#include <optional>

#include "ui/framework/tutorials/feature_tutorials.h"

class FeatureTutorialService : public Object, public IFeatureTutorialService {
 public:
  FeatureTutorialService();

  bool IsForceTut() const override;
  Task<> RequestTutorial(std::vector<TutorialRequest> requests) override;
  void ResetRequest() override;
  bool CanRunAny(const std::vector<TutorialRequest>& requests) const override;
  bool IsCurrentTut(ETutorialCategory category) const override;
  bool IsCurrentTut(ETutorialCategory category, int step) const override;
  bool IsRunningTut() const override;
  std::shared_ptr<FeatureTutorialStepRuntime> GetCurrentTut() const override { return currentTutRuntime; }

 private:
  bool CanShow(const TutorialRequest& request) const;

  // The last request that was chosen. While its view lives, only a later step of the same tutorial can follow.
  std::optional<TutorialRequest> currentRequest;
  std::shared_ptr<FeatureTutorialStepRuntime> currentTutRuntime;
  std::vector<std::shared_ptr<FeatureTutorialStepRuntime>> allTutRuntime;  // since the last reset
};
