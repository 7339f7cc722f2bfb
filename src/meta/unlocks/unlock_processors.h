#pragma once

#include <map>
#include <memory>

#include "config/enums/feature.h"

struct UnlockFunction;

/// Judges one kind of unlock rule against the player's records.
class IUnlockFunctionProcessor {
 public:
  virtual ~IUnlockFunctionProcessor() = default;
  virtual EUnlockFunction Type() const = 0;
  virtual bool Validate(const UnlockFunction& unlockFunction) const = 0;
};

/// The judges of the campaign, free and level rules.
class UnlockFuntionProcessorContainer {
 public:
  UnlockFuntionProcessorContainer();

  /// The first of a type stays.
  void AddProcessor(EUnlockFunction type, std::unique_ptr<IUnlockFunctionProcessor> processor);
  /// A rule that nobody judges never holds.
  bool Validate(const UnlockFunction& function) const;

 private:
  template <class T>
  void Add();

  std::map<EUnlockFunction, std::unique_ptr<IUnlockFunctionProcessor>> Processor;
};
