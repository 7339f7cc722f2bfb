#include "platform/device/device.h"

#include "platform/device/desktop.h"
#include "support/engine_test.h"

namespace {

using DeviceTest = EngineTest;

TEST_F(DeviceTest, OnlyWebAndMailLinksAreOpened) {
  for (const char* url : {"file:///etc/passwd", "/bin/sh", "--help", "javascript:x", " http://a", "http://a\nb", ""}) {
    EXPECT_FALSE(Device::OpenUrl(url)) << url;
  }
  EXPECT_TRUE(Device::OpenUrl("HTTPS://example.com"));
  EXPECT_TRUE(Device::OpenUrl("mailto:help@example.com?subject=My id"));
  EXPECT_EQ(Desktop::Current().openedUrls,
            (std::vector<std::string>{"HTTPS://example.com", "mailto:help@example.com?subject=My%20id"}));
}

TEST_F(DeviceTest, TheIdOutlastsARestart) {
  const std::string id = Device::UniqueId();
  Restart(60);
  EXPECT_EQ(Device::UniqueId(), id);
  EXPECT_EQ(id.size(), 32);
}

TEST_F(DeviceTest, HapticsCanBeSwitchedOff) {
  Device::PlayHaptic(HapticImpact::Heavy);
  Device::SetHapticsEnabled(false);
  Device::PlayHaptic(HapticImpact::Light);
  EXPECT_EQ(Desktop::Current().rumbles, std::vector<float>{1});
}

}  // namespace
