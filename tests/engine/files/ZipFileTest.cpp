#include "engine/files/Files.h"
#include "engine/files/ZipFile.h"
#include "tests/support/TemporaryFolder.h"
#include "tests/support/Zip.h"

using namespace engine;

TEST(ZipFile, GivesItsFilesInTheirOrder) {
  std::string large(100'000, 'x');
  ZipFile zip(MakeZip({{"b/", ""}, {"b/two.xml", large}, {"one.xml", ""}}));
  EXPECT_THAT(zip.Names(), testing::ElementsAre("b/two.xml", "one.xml"));
  EXPECT_EQ(zip.Read(0), large);
  EXPECT_EQ(zip.Read(1), "");

  TemporaryFolder folder;
  zip.ExtractTo(folder / "new/place");
  EXPECT_EQ(Files::Read(folder / "new/place/b/two.xml"), large);
}

TEST(ZipFile, NothingIsWrittenOutsideTheFolder) {
  TemporaryFolder folder;
  for (const char* name : {"../out", "a/../../out", "..\\out", "/tmp/verdalis-out"}) {
    EXPECT_THROW(ZipFile(MakeZip({{name, "x"}})).ExtractTo(folder / "in"), ZipException) << name;
    EXPECT_FALSE(std::filesystem::exists(folder / "out") || std::filesystem::exists("/tmp/verdalis-out"));
  }
}

TEST(ZipFile, ASmallArchiveCantFillTheMemoryWithManyFiles) {
  const std::string large(60 << 20, 'x');
  EXPECT_NO_THROW(ZipFile(MakeZip({{"1", large}, {"2", large}})));
  EXPECT_THROW(ZipFile(MakeZip({{"1", large}, {"2", large}, {"3", large}, {"4", large}, {"5", large}})), ZipException);
}

TEST(ZipFile, ABrokenArchiveIsNoted) {
  std::string good = MakeZip({{"name", "some text that is stored here"}});
  EXPECT_THROW(ZipFile(""), ZipException);
  EXPECT_THROW(ZipFile(good.substr(0, good.size() / 2)), ZipException);
  std::string changed = good;
  changed[good.find("name") + 8] ^= 1;  // in the packed text, behind the name
  EXPECT_THROW(ZipFile(changed).Read(0), ZipException);
}
