/*
 * Judges unlock rules by handing each to the processor registered for its type. The constructor
 * registers the three processors, which read the player's records at the moment of the question,
 * so an answer can change between calls.
 */
#include "meta/unlocks/unlock_processors.h"

#include "config/tables/feature_unlock_table.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/campaign_record.h"
#include "platform/text/number_text.h"

namespace {

// Text that is not a number counts as 0, but a missing parameter throws, so a rule needs as many
// as its processor reads.
int Param(const UnlockFunction& function, size_t index) { return TryParse<int>(function.Params.at(index)).value_or(0); }

/// Holds from the level that is shown to the player.
struct LevelAccountUnlockFunctionProcessor : IUnlockFunctionProcessor {
  EUnlockFunction Type() const override { return EUnlockFunction::Level_Account; }
  bool Validate(const UnlockFunction& function) const override {
    // The stored level is one below the shown one: a rule for level 5 holds from a stored 4.
    return PlayerData::Manager().AccountRoamingData->Level() + 1 >= Param(function, 0);
  }
};

/// Holds from a room of a world, which is counted from 1.
struct ClearCampaignUnlockFunctionProcessor : IUnlockFunctionProcessor {
  EUnlockFunction Type() const override { return EUnlockFunction::Clear_Campaign; }
  bool Validate(const UnlockFunction& function) const override {
    // The record counts worlds from 0, so the parameters 3 and 5 ask for world 2 and room 5. The
    // room is passed on unchanged.
    return PlayerData::Manager().CampaignRoammingData->IsClearedWorld(Param(function, 0) - 1, Param(function, 1));
  }
};

// Reads no parameters, so its rule may come without them.
struct FreeAccountUnlockFunctionProcessor : IUnlockFunctionProcessor {
  EUnlockFunction Type() const override { return EUnlockFunction::Free; }
  bool Validate(const UnlockFunction&) const override { return true; }
};

}  // namespace

template <class T>
void UnlockFuntionProcessorContainer::Add() {
  // Asks a temporary object for its type, so the key cannot differ from what the processor says of
  // itself.
  AddProcessor(T().Type(), std::make_unique<T>());
}

UnlockFuntionProcessorContainer::UnlockFuntionProcessorContainer() {
  Add<ClearCampaignUnlockFunctionProcessor>();
  Add<FreeAccountUnlockFunctionProcessor>();
  Add<LevelAccountUnlockFunctionProcessor>();
}

void UnlockFuntionProcessorContainer::AddProcessor(EUnlockFunction type,
                                                   std::unique_ptr<IUnlockFunctionProcessor> processor) {
  // On a duplicate type the new processor is destroyed when this returns.
  Processor.try_emplace(type, std::move(processor));
}

bool UnlockFuntionProcessorContainer::Validate(const UnlockFunction& function) const {
  const auto found = Processor.find(function.Type);
  return found != Processor.end() && found->second->Validate(function);
}
