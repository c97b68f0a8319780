#include "engine/device/Device.h"
#include "engine/files/SettingsStore.h"
#include "tests/support/TemporaryFolder.h"

using namespace engine;

TEST(Device, TheIdLastsAsLongAsTheDataFolder) {
  TemporaryFolder folder;
  Device device = Device::Desktop();
  std::string id = device.Id();
  EXPECT_THAT(id, testing::MatchesRegex("[0-9a-f]+"));
  EXPECT_EQ(id.size(), 32u);
  SettingsStore::DeleteAll();
  {
    TemporaryFolder other;
    EXPECT_NE(device.Id(), id);
  }
  Files::SetDataFolder(folder.Path());
  EXPECT_EQ(device.Id(), id);
}

TEST(Device, ThePlatformIsASetting) {
  TemporaryFolder folder;
  Device device = Device::Desktop();
  EXPECT_EQ(device.Platform(), Platform::Android);
  SettingsStore::SetText("platform", "IPhone");
  EXPECT_EQ(device.Platform(), Platform::IPhone);
}

TEST(Device, TheLanguageFollowsTheSystem) {
  struct {
    const char* System;
    Language Expected;
  } cases[] = {{"de_AT.UTF-8", Language::German},
               {"zh_CN.UTF-8", Language::ChineseSimplified},
               {"zh_TW.UTF-8", Language::ChineseTraditional},
               {"fi_FI.UTF-8", Language::Unknown},
               {"C", Language::English}};
  std::string before = getenv("LANG") ? getenv("LANG") : "";
  unsetenv("LANGUAGE");
  for (auto& each : cases) {
    setenv("LANG", each.System, 1);
    EXPECT_EQ(Device::Desktop().Language(), each.Expected) << each.System;
  }
  setenv("LANG", before.c_str(), 1);
}

TEST(Device, TheMachineHasMemoryAndStorage) {
  TemporaryFolder folder;
  Device device = Device::Desktop();
  EXPECT_GT(device.Memory(), 100u << 20);
  EXPECT_GT(device.FreeStorage(), 0u);
  EXPECT_GE(device.TotalStorage(), device.FreeStorage());
}

TEST(Device, OnlyWebAddressesAreOpened) {
  TemporaryFolder folder;
  StartDevice(true);
  struct {
    const char* Address;
    bool IsOpened;
  } cases[] = {{"https://example.com/a?b=c&d=%20#e", true},
               {"HTTP://example.com", true},
               {"", false},
               {"file:///etc/passwd", false},
               {"--help", false},
               {"https", false},
               {"https://example.com/$(id)\"", false},
               {"https://a b", false},
               {"javascript:alert(1)", false}};
  for (auto& each : cases) EXPECT_EQ(Device::Current().Open(each.Address), each.IsOpened) << each.Address;
}
