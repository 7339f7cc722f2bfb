#pragma once

#include "movement/input/character_actions.h"
#include "platform/data/fields.h"

ENUM(SequenceType, Duration, OnWallHit)

/// One step of a scripted input: hold these actions for a time, or until the body hits a wall.
struct CharacterAIAction {
  SequenceType sequenceType = SequenceType::Duration;
  float duration = 1;
  CharacterActions action;
  FIELDS(CharacterAIAction, sequenceType, duration, action)
};
