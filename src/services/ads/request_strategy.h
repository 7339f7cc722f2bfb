#pragma once

#include "platform/core/event.h"

/// Decides when ads that failed to load are asked for again.
class IRequestStrategy {
 public:
  virtual ~IRequestStrategy() = default;

  /// Asks for an `OnRequest`, later.
  virtual void Request() = 0;
  virtual void MarkSuccess() = 0;
  /// Silences it for good.
  virtual void Cancel() = 0;

  Event<> OnRequest;
};

/// Signals after a wait in game time. Requests that come during the wait are dropped.
class RequestCooldown : public Object, public IRequestStrategy {
 public:
  void Request() override;
  void Cancel() override { _cancelSource.Cancel(); }

 private:
  virtual float NextWaitSeconds() = 0;
  void OnNextRequest();

  bool _cooldown = false;
  CancelSource _cancelSource;
};

/// Waits the base, then its square, and so on up to a highest power, until a load succeeds.
class ExponentialCooldown : public RequestCooldown {
 public:
  ExponentialCooldown(int maxRetryAttempt, int baseValue) : _maxRetryAttempt(maxRetryAttempt), _baseValue(baseValue) {}

  void MarkSuccess() override { _retryAttempt = 0; }
  void SetBaseValue(int seconds) { _baseValue = seconds; }
  void SetMaxRetryAttempt(int power) { _maxRetryAttempt = power; }

 private:
  float NextWaitSeconds() override;

  int _maxRetryAttempt;
  int _baseValue;
  int _retryAttempt = 0;
};

/// Always waits equally long.
class FixedCooldown : public RequestCooldown {
 public:
  explicit FixedCooldown(float interval) : _interval(interval) {}

  void MarkSuccess() override {}
  void SetInterval(float seconds) { _interval = seconds; }

 private:
  float NextWaitSeconds() override;

  float _interval;
};
