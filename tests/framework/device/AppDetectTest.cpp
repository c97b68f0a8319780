#include "engine/device/Device.h"
#include "framework/device/AppDetect.h"
#include "tests/framework/FrameworkTest.h"

namespace VQ::AppDetect {
namespace {

struct AppDetectTest : FrameworkTest {};

TEST_F(AppDetectTest, AsksTheDeviceOnceUntilItIsForced) {
  engine::Device before = engine::Device::Current();
  std::vector<std::string> asked;
  std::string installed = "com.tovarel.saffrelqa";
  engine::Device::Current().IsInstalled = [&](const std::string& package) {
    asked.push_back(package);
    if (package == "com.tovarel.tessaly") throw engine::Exception("no answer");
    return package == installed;
  };

  EXPECT_TRUE(AppDetect::IsAppInstalled("Saffrel"));
  EXPECT_EQ(asked, (std::vector<std::string>{"com.tovarel.saffrel", "com.tovarel.saffrelqa"}));
  installed = "com.tovarel.tessalyqa";
  EXPECT_TRUE(AppDetect::IsAppInstalled("Saffrel"));
  EXPECT_FALSE(AppDetect::IsAppInstalled("Saffrel", true));
  EXPECT_TRUE(AppDetect::IsAppInstalled("Quorrel"));  // although one of its packages gave no answer
  EXPECT_FALSE(AppDetect::IsAppInstalled("saffrel", true));
  EXPECT_EQ(AppDetect::AvailableAppIds().size(), 5u);
  EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("AppDetect: Exception: no answer")));

  engine::Device::Current() = before;
}

}  // namespace
}  // namespace VQ::AppDetect
