/*
 * Converts a jump between two descriptions, apex height and duration or speed and gravity, through
 * h = g·t²/2 and v = g·t.
 */
#include "movement/states/movement_parameters.h"

void VerticalMovementParameters::UpdateParameters() {
  if (!autoCalculate) return;
  // A height of 2.25 reached in 0.5 s gives gravity 18 and jump speed 9.
  gravity = 2 * jumpApexHeight / (jumpApexDuration * jumpApexDuration);
  jumpSpeed = gravity * jumpApexDuration;
  airJumpGravity = 2 * airJumpApexHeight / (airJumpApexDuration * airJumpApexDuration);
  airJumpSpeed = airJumpGravity * airJumpApexDuration;
}

void VerticalMovementParameters::AfterLoad() {
  if (autoCalculate) return UpdateParameters();
  jumpApexDuration = jumpSpeed / gravity;
  jumpApexHeight = gravity * jumpApexDuration * jumpApexDuration / 2;
  airJumpApexDuration = airJumpSpeed / airJumpGravity;
  airJumpApexHeight = airJumpGravity * airJumpApexDuration * airJumpApexDuration / 2;
}
