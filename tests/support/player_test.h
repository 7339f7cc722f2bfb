#pragma once

#include "domain/player/marked_records.h"
#include "domain/player/player_data.h"
#include "support/config_test.h"

/// A test with a running engine, the shipped tables and a player who has just installed the game.
class PlayerTest : public ConfigTest {
 protected:
  static PlayerData& Player() { return PlayerData::Manager(); }

  /// The record as it was last saved, whether or not that has reached the disk; null when it never was.
  static Json Saved(const RecordSlotBase& slot) {
    MarkedRecords::Instance().WriteAll();
    const Json content = SaveFiles::LoadContent(Player().EncryptionSettings.At(SaveLocation::Cache));
    return content[slot.DataKey()]["value"];
  }

  /// Ends the game and starts it again. Only what has reached the disk comes back.
  void Relaunch(double secondsAway = 0) {
    Restart(secondsAway);
    LoadTables();
  }
};
