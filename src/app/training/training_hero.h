#pragma once

#include <optional>
#include <string>
#include <vector>

#include "platform/animation/figure_renderer.h"
#include "platform/input/input_action.h"

/// The hero of the training ground: just enough running, jumping and striking to try the engine by hand, with none of
/// the game's rules.
class TrainingHero : public Component {
 public:
  /// A blow has landed on a dummy.
  Event<> hit;

  void OnCreate() override;
  void OnFrame() override;

 private:
  void Jump();
  void Strike();
  void OnClipEvent(const AnimationEvent& event);
  void StrikeDummy(FigureRenderer& dummy);
  bool IsStriking() const;

  Ref<FigureRenderer> body;
  std::vector<Ref<FigureRenderer>> dummies;
  std::vector<std::string> combo;
  float speed = 0;
  float jumpSpeed = 0;
  float gravity = 0;
  float reach = 0;
  float bounds = 0;  // how far it may go to either side
  AssetRef impact;
  FIELDS(TrainingHero, body, dummies, combo, speed, jumpSpeed, gravity, reach, bounds, impact)

  std::optional<InputActionSet> actions;
  float riseSpeed = 0;
  size_t comboStep = 0;
  bool committed = false;  // to a strike that has yet to land
};
