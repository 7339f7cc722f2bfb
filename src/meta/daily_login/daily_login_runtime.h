#pragma once

struct DailyLoginConfig;
struct DailyLoginUserData;
struct ValueUserData;

/// One day of a login calendar: its row, joined with the player's claim on it.
struct DailyLoginRuntime {
  void SetData(ValueUserData& userData, const DailyLoginConfig& config, DailyLoginUserData& loginUserData);
  /// It is unclaimed, and its day has come.
  bool CanClaim() const;
  bool Claimed() const;
  /// Marks it as claimed, and saves. The caller grants the rewards.
  void Claim() const;

  ValueUserData* UserData = nullptr;
  const DailyLoginConfig* Config = nullptr;
  DailyLoginUserData* LoginUserData = nullptr;
};
