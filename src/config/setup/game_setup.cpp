/*
 * Prepares what the game needs from its first scene: the version code, the frame rate, the world
 * counts and the game clock. The version is read on creation, but the world counts arrive only
 * once the campaign table can be found. The clock is built at its first use, so RegisterClock must
 * have been called by then.
 */
#include "config/setup/game_setup.h"

#include <stdexcept>

#include "config/campaign/campaign_table.h"
#include "config/core/config_utils.h"
#include "platform/assets/assets.h"
#include "platform/core/wait.h"
#include "platform/device/device.h"
#include "platform/scene/transform.h"
#include "platform/text/number_text.h"

REGISTER_COMPONENT(GameSetup)

namespace {

constexpr std::string_view kVersionAsset = "Version_Android";
constexpr int kUnknownVersion = 999999;
constexpr int kFramesPerSecond = 60;

GameSetup::ClockType& RegisteredClock() {
  // A local static is built when first reached, so a clock can be registered during static
  // initialisation, whatever order the source files start in.
  static GameSetup::ClockType type;
  return type;
}

// A missing asset and text that does not parse as an int both give kUnknownVersion.
int ReadVersionCode() {
  if (!Assets::Exists(kVersionAsset)) return kUnknownVersion;
  return TryParse<int>(Assets::ReadText(kVersionAsset)).value_or(kUnknownVersion);
}

}  // namespace

bool GameSetup::RegisterClock(ClockType type) {
  RegisteredClock() = type;
  return true;
}

void GameSetup::OnCreate() {
  Singleton::OnCreate();
  // The switches and the clock must outlast the boot scene.
  if (Instance() == this && !GetTransform().Parent()) Scenes::KeepAcrossLoads(Owner());
  GameVersionCode = ReadVersionCode();
}

// Certificate checks, rumble, a screen that stays awake and en-US number text are how the platform always runs.
void GameSetup::OnStart() {
  Device::SetTargetFrameRate(kFramesPerSecond);
  IsTest = false;
  if (cheatObject) cheatObject->SetActive(false);
  CountWorlds().Forget();
}

Task<> GameSetup::CountWorlds() {
  // The table may not be loaded yet at start. The token ties the wait to this component's life, so
  // that the members below are not written after it is destroyed.
  co_await WaitUntil([] { return static_cast<bool>(ConfigUtils::GetDatabase<CampaignScriptableObject>()); },
                     DestroyToken());
  WorldTotal = ConfigUtils::GetDatabase<CampaignScriptableObject>()->WorldCount();
  WorldUnlock = WorldTotal - 1;
}

TimeManager& GameSetup::Time() {
  if (!time) {
    // Checked at the first use and not at start, so a program that never asks for the time can do
    // without a clock.
    if (!RegisteredClock().create) throw std::logic_error("This program has no game clock");
    time = RegisteredClock().create();
  }
  return *time;
}

void GameSetup::ShowTimeNow() {
  TimeManager& clock = Time();
  Log::Info("{}", RegisteredClock().now(clock).ToString());
}

bool GameSetup::IsTester() const { return cheatObject && cheatObject->IsActiveSelf(); }

std::shared_ptr<FontMaterial> GameSetup::GetMaterial(const std::shared_ptr<const Material>& materialDefault,
                                                     const Font& localizedAsset) {
  if (!materialDefault) throw std::invalid_argument("There is no material to copy");
  // A new pair adds an empty entry, which the next line fills, so later calls with the same
  // material and font share one copy. Fonts are told apart by address, not by content.
  std::shared_ptr<FontMaterial>& copy = _cachedMaterials[{materialDefault, &localizedAsset}];
  if (!copy) copy = std::make_shared<FontMaterial>(*materialDefault, &localizedAsset);
  return copy;
}
