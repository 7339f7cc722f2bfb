#include "platform/device/device.h"

#include "platform/core/global.h"
#include "platform/core/paths.h"
#include "platform/device/desktop.h"
#include "platform/services/games_services_client.h"
#include "platform/storage/files.h"
#include "platform/storage/preferences.h"
#include "support/engine_test.h"

namespace {

using DeviceTest = EngineTest;

TEST_F(DeviceTest, OnlyWebAndMailLinksAreOpened) {
  for (const char* url : {"file:///etc/passwd", "/bin/sh", "--help", "javascript:x", " http://a", "http://a\nb", ""}) {
    EXPECT_FALSE(Device::OpenUrl(url)) << url;
  }
  // The scheme matches in any case, and the space in the mail link is escaped before it is passed
  // on.
  EXPECT_TRUE(Device::OpenUrl("HTTPS://example.com"));
  EXPECT_TRUE(Device::OpenUrl("mailto:help@example.com?subject=My id"));
  EXPECT_EQ(Desktop::Current().openedUrls,
            (std::vector<std::string>{"HTTPS://example.com", "mailto:help@example.com?subject=My%20id"}));
}

TEST_F(DeviceTest, TheIdOutlastsARestart) {
  std::filesystem::create_directory(Paths::Data() / "device-id.tmp");  // so its file cannot be written at first
  ExpectError("the device's id");
  const std::string id = Device::UniqueId();
  Restart(60);
  EXPECT_EQ(Device::UniqueId(), id);
  // A file cut short or filled with zero bytes must not be taken for an id. The same id has to
  // come back from somewhere other than this file.
  for (const std::string& damaged : {id.substr(0, 10), std::string(id.size(), '\0')}) {
    Restart(60);
    Files::WriteAtomically(Paths::Data() / "device-id", damaged);
    EXPECT_EQ(Device::UniqueId(), id);
  }
  EXPECT_EQ(id.size(), 32);
}

TEST_F(DeviceTest, AnAccountThatCannotBeNotedLeavesTheWayIntoTheFormer) {
  LocalGamesServicesClient& account = Global<LocalGamesServicesClient>();
  const std::string code = "K7QF-2M9X-WA3D-51TN-0RVE-8HCR";
  ASSERT_TRUE(account.SignInWithCode(code));
  // A directory in the place of the temporary file makes saving fail. The second sign-in must then
  // be refused, with the former code still stored.
  std::filesystem::create_directory(Paths::Data() / "preferences.json.tmp");
  ExpectError("Could not save preferences.json");
  EXPECT_FALSE(account.SignInWithCode("0000-0000-0000-0000-0000-0005"));
  EXPECT_EQ(Preferences::GetString(LocalGamesServicesClient::kAccountKey), code);
}

TEST_F(DeviceTest, HapticsCanBeSwitchedOff) {
  Device::PlayHaptic(HapticImpact::Heavy);
  Device::SetHapticsEnabled(false);
  Device::PlayHaptic(HapticImpact::Light);
  // The heavy impact is recorded at strength 1, and the light one leaves no entry.
  EXPECT_EQ(Desktop::Current().rumbles, std::vector<float>{1});
}

}  // namespace
