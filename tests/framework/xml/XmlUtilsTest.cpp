#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/files/Files.h"
#include "framework/xml/EncodingUtils.h"
#include "framework/xml/FileUtils.h"
#include "framework/xml/XmlElementExtensions.h"
#include "framework/xml/XmlUtils.h"
#include "tests/support/TemporaryFolder.h"

namespace VQ {
namespace {

using engine::FileAct;

class XmlUtilsTest : public testing::Test {
 protected:
  XmlSaveResult Save(int version, bool withBackup = true, bool encrypt = true) {
    XmlDocument document;
    XmlElement root = document.AddChild("root");
    AddAttrValue(root, "version", version);
    AddAttrValue(root, "filling", std::string(static_cast<size_t>(version % 7) * 5000, 'x'));
    return XmlUtils::SaveXmlDocument(document, "save.xml", encrypt, withBackup);
  }
  int Loaded(bool tryToDecode = true) {
    XmlLoadResult result = XmlUtils::LoadXmlDocumentFromSave("save.xml", tryToDecode, 0);
    return result.Success() ? GetAttrValue(result.Document->FirstChild("root"), "version", -1) : -1;
  }

  TemporaryFolder _folder;
  std::filesystem::path _file = _folder / "save.xml", _backup = _folder / "save.xml.bac";
};

TEST_F(XmlUtilsTest, AnyFileOperationMayFailAndTheLastSaveReportedAsDoneIsThere) {
  for (bool withBackup : {true, false})
    for (int error : {ENOSPC, EIO}) {
      int failing = 0;
      for (bool hasFailed = true; hasFailed;) {
        ++failing;
        hasFailed = false;
        FileUtils::DeleteAllFiles(_file);
        int acts = 0, done = -1;
        for (int version = 1; version <= 4; ++version) {
          engine::Files::Script([&](FileAct, const std::filesystem::path&) {
            if (++acts != failing) return 0;
            hasFailed = true;
            return error;
          });
          if (Save(version, withBackup).Success()) done = version;
          engine::Files::Script(nullptr);
          EXPECT_EQ(Loaded(), done) << "act " << failing << ", save " << version;
        }
      }
      EXPECT_GT(failing, 8);  // each save writes and replaces
    }
}

TEST_F(XmlUtilsTest, TheProcessMayBeKilledWhileItSaves) {
  for (int round = 0; round < 25; ++round) {
    int report[2];
    ASSERT_EQ(pipe(report), 0);
    pid_t child = fork();
    if (child == 0) {
      prctl(PR_SET_PDEATHSIG, SIGKILL);
      for (int version = 1;; ++version)
        if (!Save(version).Success() || write(report[1], &version, sizeof(version)) < 0) _exit(1);
    }
    close(report[1]);
    int done = 0;
    ASSERT_GT(read(report[0], &done, sizeof(done)), 0);
    usleep(static_cast<useconds_t>(round * 137));
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
    while (read(report[0], &done, sizeof(done)) > 0) continue;
    close(report[0]);
    int loaded = Loaded();
    EXPECT_TRUE(loaded == done || loaded == done + 1) << loaded << " instead of " << done;
  }
}

TEST_F(XmlUtilsTest, ADamagedFileIsReplacedByTheVersionBeforeIt) {
  Save(1);
  Save(2);
  engine::Files::Write(_file, "PHJvb3Q+");  // "<root>"
  EXPECT_EQ(Loaded(), 1);
  EXPECT_EQ(engine::Files::Read(_file), engine::Files::Read(_backup));
  std::filesystem::remove(_file);
  EXPECT_EQ(Loaded(), 1);

  // One that only can't be read now stays as it is.
  Save(3);
  engine::Files::Script([&](FileAct act, const auto& path) { return act == FileAct::Read && path == _file ? EIO : 0; });
  EXPECT_EQ(Loaded(), 1);
  engine::Files::Script(nullptr);
  EXPECT_EQ(Loaded(), 3);

  FileUtils::DeleteIfExists(_backup);
  engine::Files::Write(_file, "<root>");
  EXPECT_EQ(XmlUtils::LoadXmlDocumentFromSave("save.xml", false, 0).Type, XmlLoadResultType::InvalidXml);
  XmlUtils::DeleteSavedXmlDocument("save.xml");
  XmlLoadResult none = XmlUtils::LoadXmlDocumentFromSave("save.xml", false, 0);
  EXPECT_EQ(none.Type, XmlLoadResultType::NotFound);
  EXPECT_FALSE(none.Exception());
}

TEST_F(XmlUtilsTest, PlainAndEncodedDocumentsAreReadEitherWay) {
  Save(1, false, false);
  EXPECT_EQ(Loaded(false), 1);
  EXPECT_EQ(Loaded(true), 1);
  EXPECT_EQ(TakeErrors().size(), 1u);  // a save that isn't encoded is strange
  Save(2, false, true);
  EXPECT_EQ(Loaded(true), 2);
  EXPECT_EQ(Loaded(false), -1);
  EXPECT_FALSE(std::filesystem::exists(_backup));
}

TEST_F(XmlUtilsTest, NothingIsNoSave) {
  Save(1);
  for (bool encrypt : {true, false}) {
    XmlSaveResult result = XmlUtils::SaveXmlDocument(XmlDocument(), "save.xml", encrypt, true);
    EXPECT_FALSE(result.Success());
    EXPECT_EQ(TakeErrors().size(), 1u);
  }
  EXPECT_EQ(Loaded(), 1);
}

TEST_F(XmlUtilsTest, WhatLooksStrangeBeforeASaveIsReported) {
  XmlDocument document;
  document.AddChild("farm");
  XmlGuard::ValidateXmlDocument(document, "save");
  XmlGuard::ValidateOuterXml("", "save");
  XmlGuard::ValidateBase64String("", "save");
  XmlGuard::ValidateBase64String("a b?", "save");
  document.AddChild("root");
  XmlGuard::ValidateXmlDocument(document, "save");
  XmlGuard::ValidateOuterXml("<root/>", "save");
  XmlGuard::ValidateBase64String("YWJj", "save");
  using testing::HasSubstr;
  EXPECT_THAT(TakeErrors(), testing::ElementsAre(HasSubstr("No root inside XmlDocument in save"),
                                                 HasSubstr("Argument 'outerXml' is empty for 'save'."),
                                                 HasSubstr("Argument 'base64String' is empty for 'save'."),
                                                 HasSubstr("Invalid base64 string at 1 ")));
}

TEST_F(XmlUtilsTest, AFullDiskTellsHowMuchIsMissing) {
  IOExceptionFilter::Clear();
  engine::Files::Script([](FileAct act, const auto&) { return act == FileAct::Write ? ENOSPC : 0; });
  XmlSaveResult result = Save(0, true, false);
  auto full = std::dynamic_pointer_cast<const NotEnoughDiskSpaceException>(result.Exception());
  ASSERT_TRUE(full);
  EXPECT_GT(full->RequiredSize, 40);
  EXPECT_EQ(full->TargetFileName, "save.xml");
  EXPECT_EQ(IOExceptionFilter::FilterFirst([](const auto&) { return true; }), full);
  EXPECT_TRUE(std::dynamic_pointer_cast<const engine::FileException>(
      XmlUtils::SaveXmlContent("<root/>", "save.xml", false, true).Exception()));
}

TEST_F(XmlUtilsTest, TheChecksumIsCompared) {
  XmlUtils::SaveXmlContent("<root a='1'/>", "c.xml", true, true);
  uint32_t crc = HashUtils::Crc32String("<root a='1'/>");
  EXPECT_TRUE(XmlUtils::LoadXmlDocumentFromSave("c.xml", true, crc).Success());
  XmlLoadResult other = XmlUtils::LoadXmlDocumentFromSave("c.xml", true, crc + 1);
  EXPECT_EQ(other.Type, XmlLoadResultType::Failed);
  EXPECT_THAT(other.Exception()->Message(), testing::StartsWith("Crc32 mismatch: expectedCrc32: "));
}

TEST(XmlLoading, AFaultIsShownWithItsPlace) {
  std::string text = "<root>\n  <a/>\n  <b c='";
  for (int i = 0; i < 200; ++i) text += "ü";  // one place each
  text += "' d=>\n</root>";
  XmlLoadResult result = XmlUtils::LoadXmlDocumentFromText(text, "test", false, 0);
  EXPECT_EQ(result.Type, XmlLoadResultType::InvalidXml);
  EXPECT_THAT(result.Exception()->Message(), testing::MatchesRegex("Invalid XML at 21. in .*üü' d=>.*line 3"));
}

TEST(EncodingUtils, FollowTheStandard) {
  EXPECT_EQ(EncodingUtils::StringToBase64("Corn"), "Q29ybg==");
  struct Case {
    const char* Text;
    std::optional<std::string> Value;
    int Invalid;
  };
  for (const Case& each : std::initializer_list<Case>{{"Q29ybg==", "Corn", -1},
                                                      {" Q29y\r\nbg = = ", "Corn", 0},
                                                      {"", "", 0},
                                                      {"==", {}, 0},
                                                      {"Q29ybg=", {}, -1},
                                                      {"Q9=ybg==", {}, 2},
                                                      {"Q 9y", {}, 1},
                                                      {"/w==", "\uFFFD", -1}}) {
    EncodingResult decoded = EncodingUtils::TryToDecodeStringFromBase64(each.Text);
    EXPECT_EQ(decoded.Success(), each.Value.has_value()) << each.Text;
    EXPECT_EQ(decoded.Value, each.Value.value_or("")) << each.Text;
    EXPECT_EQ(EncodingUtils::GetInvalidBase64CharIndex(each.Text), each.Invalid) << each.Text;
  }
  EXPECT_EQ(HashUtils::Crc32String(""), 0u);
  EXPECT_EQ(HashUtils::Crc32String("abc"), 515302078u);
}

TEST(FileUtils, SizesAreReadable) {
  for (auto [bytes, text] : std::initializer_list<std::pair<uint64_t, const char*>>{
           {1023, "1023 B"}, {1024, "1 KB"}, {1536, "1.5 KB"}, {1048575, "1 MB"}, {uint64_t{5} << 40, "5120 GB"}})
    EXPECT_EQ(FileUtils::FormatSize(bytes, 2), text);
}

}  // namespace
}  // namespace VQ
