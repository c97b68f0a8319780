#include <fstream>

#include "engine/files/Files.h"
#include "engine/files/SettingsStore.h"
#include "tests/support/TemporaryFolder.h"

using namespace engine;
using std::filesystem::exists;

TEST(Files, AWriteReplacesTheWholeFileAndKeepsTheOldOne) {
  TemporaryFolder folder;
  auto save = folder / "save.xml", backup = folder / "save.xml.bac";
  Files::Write(save, "a much longer first text", {.Backup = backup});
  EXPECT_FALSE(exists(backup));
  Files::Write(save, "second", {.Flush = true, .Backup = backup});
  Files::Write(save, std::string_view("th\0ird", 6), {.Backup = backup});
  EXPECT_EQ(Files::Read(save), std::string("th\0ird", 6));
  EXPECT_EQ(Files::Read(backup), "second");
  EXPECT_FALSE(exists(folder / "save.xml.tmp"));
}

TEST(Files, AFailedWriteLeavesTheOldFileAndSaysThatTheDiskIsFull) {
  TemporaryFolder folder;
  auto save = folder / "save.xml";
  Files::Write(save, "old");
  struct {
    FileAct Act;
    int Error;
    bool IsDiskFull;
  } cases[] = {{FileAct::Write, ENOSPC, true}, {FileAct::Write, EACCES, false}, {FileAct::Replace, EDQUOT, true}};
  for (auto& each : cases) {
    Files::Script([&](FileAct act, const auto&) { return act == each.Act ? each.Error : 0; });
    try {
      Files::Write(save, "new");
      ADD_FAILURE() << "written";
    } catch (const FileException& exception) {
      EXPECT_EQ(exception.IsDiskFull(), each.IsDiskFull);
      EXPECT_EQ(exception.Path(), save);
    }
    EXPECT_EQ(Files::Read(save), "old");
  }
  Files::Script(nullptr);
  EXPECT_THROW(Files::Write(folder / "missing/save.xml", "new"), FileException);
  EXPECT_THROW(Files::Read(folder.Path()), FileException);
}

TEST(Files, AFullDeviceIsToldApart) {
  if (!exists("/dev/full")) GTEST_SKIP();
  TemporaryFolder folder;
  std::filesystem::create_symlink("/dev/full", folder / "save.xml.tmp");
  try {
    Files::Write(folder / "save.xml", "new");
    ADD_FAILURE() << "written";
  } catch (const FileException& exception) {
    EXPECT_TRUE(exception.IsDiskFull()) << exception.what();
  }
}

TEST(Files, ResourcesAreFoundByNameAndKindInsideTheContentOnly) {
  TemporaryFolder folder;
  std::filesystem::create_directories(folder / "resources/Configs");
  for (const char* name : {"resources/Configs/Main.xml", "resources/Configs/Main.png", "secret.xml"})
    std::ofstream(folder / name) << name;
  Files::SetContentFolder(folder.Path());
  EXPECT_EQ(Files::FindResource("Configs/Main", ResourceKind::Text), folder / "resources/Configs/Main.xml");
  EXPECT_EQ(Files::FindResource("Configs/Main", ResourceKind::Picture), folder / "resources/Configs/Main.png");
  std::string outside = (folder / "secret").string();
  for (std::string name : {"Configs/Main.xml", "Configs", "", "../secret", "Configs/../../secret", outside.c_str()})
    EXPECT_EQ(Files::FindResource(name, ResourceKind::Text), "") << name;
  Files::SetContentFolder({});
}

TEST(SettingsStore, ValuesOutliveTheProgram) {
  TemporaryFolder folder;
  EXPECT_TRUE(SettingsStore::SetText("name", "Grüße \"\\\n"));
  SettingsStore::SetInt("count", -2147483647 - 1);
  SettingsStore::SetFloat("share", 0.1f);
  SettingsStore::SetFloat("whole", 2);
  SettingsStore::SetText("gone", "");
  SettingsStore::Delete("gone");

  {
    TemporaryFolder other;
    EXPECT_FALSE(SettingsStore::Has("name"));
  }
  Files::SetDataFolder(folder.Path());
  EXPECT_EQ(SettingsStore::GetText("name"), "Grüße \"\\\n");
  EXPECT_EQ(SettingsStore::GetInt("count"), -2147483647 - 1);
  EXPECT_EQ(SettingsStore::GetFloat("share"), 0.1f);
  EXPECT_EQ(SettingsStore::GetFloat("whole"), 2);
  EXPECT_FALSE(SettingsStore::Has("gone"));
  EXPECT_EQ(SettingsStore::GetText("count", "other type"), "other type");

  SettingsStore::DeleteAll();
  EXPECT_FALSE(SettingsStore::Has("name"));
}

TEST(SettingsStore, SomebodyCanReadAndWriteItByHand) {
  TemporaryFolder folder;
  SettingsStore::SetFloat("share", 0.3f);
  EXPECT_THAT(Files::Read(folder / "settings.json"), testing::HasSubstr("0.3\n"));
  TemporaryFolder other;
  std::ofstream(other / "settings.json") << R"({"flag": true, "share": 1})";
  EXPECT_EQ(SettingsStore::GetInt("flag"), 1);
  EXPECT_EQ(SettingsStore::GetFloat("share"), 1);
}

TEST(SettingsStore, AFailedWriteIsReportedAndKeepsTheValueForNow) {
  TemporaryFolder folder;
  SettingsStore::SetInt("kept", 1);
  Files::Script([](FileAct act, const auto&) { return act == FileAct::Write ? ENOSPC : 0; });
  EXPECT_FALSE(SettingsStore::SetInt("new", 2));
  EXPECT_EQ(SettingsStore::GetInt("new"), 2);
  Files::Script(nullptr);
  EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST(SettingsStore, SettingsThatCannotBeReadAreSetAside) {
  TemporaryFolder folder;
  std::ofstream(folder / "settings.json") << "{\"name\": ";
  EXPECT_EQ(SettingsStore::GetText("name", "none"), "none");
  EXPECT_EQ(TakeErrors().size(), 1u);
  SettingsStore::SetInt("new", 1);
  EXPECT_EQ(Files::Read(folder / "settings.json.corrupted"), "{\"name\": ");
}
