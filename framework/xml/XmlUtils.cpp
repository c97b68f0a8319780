/*
 * Loads and saves XML documents, optionally as Base64, and turns failures of reading and writing
 * into results. A load reads the file, decodes it if asked, compares the checksum and parses; the
 * first stage that fails decides the XmlLoadResult. LoadXmlDocumentFromDirectory sends the backup
 * through the same stages when the file itself gives no document. A save turns the document into
 * text and leaves the writing, with or without a backup, to FileUtils.
 */
#include "framework/xml/XmlUtils.h"

#include "engine/files/Files.h"
#include "framework/core/TextUtils.h"
#include "framework/log/Log.h"
#include "framework/xml/EncodingUtils.h"
#include "framework/xml/FileUtils.h"

namespace VQ {

// The inner exception is asked for its description here, so it must not be null.
MalformedBase64Exception::MalformedBase64Exception(std::string_view path, int invalidPos, std::string_view textPart,
                                                   const engine::ExceptionPtr& inner)
    : ExceptionOf(engine::Format("Invalid base64 string at {0} {1} in '{2}', exception: {3}", invalidPos, textPart,
                                 path, inner->Describe()),
                  inner) {}

BackupRestoreException::BackupRestoreException(std::string_view dstPath, std::string_view backupPath,
                                               engine::ExceptionPtr inner)
    : ExceptionOf(engine::Format("Failed to restore to '{0}' from '{1}'.", dstPath, backupPath), std::move(inner)) {}

std::string XmlLoadResult::ToString() const {
  return engine::Format("Type: {0}, Document: {1}, Exception: {2}", Type, Document ? Document->OuterXml() : "",
                        Exception() ? Exception()->Describe() : "");
}

namespace {

// Reports a failure but still returns it, so the caller decides whether it matters. The position
// of the bad character is looked for only after decoding has failed.
EncodingResult DecodeOrReport(std::string_view text, std::string_view context) {
  EncodingResult decoded = EncodingUtils::TryToDecodeStringFromBase64(text);
  if (decoded.Success()) return decoded;
  int position = EncodingUtils::GetInvalidBase64CharIndex(text);
  Log::TraceException(MalformedBase64Exception(context, position, Text::StringFormatter::GetPartAround(text, position),
                                               decoded.Exception()),
                      true);
  return decoded;
}

bool ReportEmpty(std::string_view text, std::string_view name, std::string_view context) {
  if (text.empty()) Log::TraceException(InvalidArgumentException::Empty(name, context), true);
  return text.empty();
}

}  // namespace

namespace XmlGuard {

void ValidateXmlDocument(const XmlDocument& xmlDoc, std::string_view context) {
  if (!xmlDoc.FirstChild("root"))
    Log::TraceException(MalformedXmlException(engine::Format("No root inside XmlDocument in {0}", context)), true);
}

void ValidateOuterXml(std::string_view outerXml, std::string_view context) {
  ReportEmpty(outerXml, "outerXml", context);
}

void ValidateBase64String(std::string_view base64String, std::string_view context) {
  // Empty text is reported once, as empty, and not tried as Base64. The decoded value is dropped,
  // since only the report counts.
  if (!ReportEmpty(base64String, "base64String", context)) DecodeOrReport(base64String, context);
}

}  // namespace XmlGuard

namespace XmlUtils {
namespace {

// What is no Base64 may be a plain document: it is used as it is.
std::string Decode(std::string text, std::string_view context) {
  // With tryToDecode a plain document still loads, but DecodeOrReport leaves a trace of the failed
  // decoding each time.
  EncodingResult decoded = DecodeOrReport(text, context);
  return decoded.Success() ? std::move(decoded.Value) : text;
}

XmlLoadResult Parse(std::string_view text) {
  XmlDocument document;
  XmlDocument::SyntaxError error = document.Parse(text);
  if (error.Reason.empty()) return XmlLoadResult::Loaded(std::move(document));
  std::string_view line = engine::Split(text, '\n')[static_cast<size_t>(error.Line) - 1];
  // Turns a byte position into a count of UTF-16 units from 0. At position 5, four bytes come
  // before the error; if they are two Cyrillic letters, the result is 2.
  int position = static_cast<int>(engine::ToUtf16(line.substr(0, static_cast<size_t>(error.Position) - 1)).size());
  return XmlLoadResult::InvalidXml(std::make_shared<MalformedXmlException>(
      engine::Format("Invalid XML at {0} in {1}: {2}, line {3}", position,
                     Text::StringFormatter::GetPartAround(line, position), error.Reason, error.Line)));
}

// The checksum is taken of the text after decoding, so the expected one must belong to the XML and
// not to its Base64 form. On a mismatch the text isn't parsed at all.
XmlLoadResult CheckAndParse(std::string_view text, std::string_view context, uint32_t expected) {
  if (expected != 0)
    if (uint32_t actual = HashUtils::Crc32String(text); actual != expected)
      return XmlLoadResult::Failed(std::make_shared<Crc32MismatchException>(
          engine::Format("Crc32 mismatch: expectedCrc32: {0}, actualCrc32: {1}, context: '{2}' content (part of) {3}",
                         expected, actual, context, Text::StringFormatter::GetPartAtStart(text))));
  return Parse(text);
}

XmlLoadResult LoadFile(const Path& path, bool tryToDecode, uint32_t crc32) {
  std::error_code error;
  // Only a file that is surely absent counts as NotFound. If the check itself fails, the read is
  // tried anyway and its exception tells the reason.
  if (!std::filesystem::exists(path, error) && !error) return XmlLoadResult::NotFound(nullptr);
  try {
    return LoadXmlDocumentFromText(engine::Files::Read(path), path.string(), tryToDecode, crc32);
  } catch (...) {
    return XmlLoadResult::Failed(engine::Capture());
  }
}

}  // namespace

Path GetDefaultDataDirectory() { return engine::Files::DataFolder(); }
// By the rules of operator/, an absolute name would replace rootPath, so names must be relative.
Path GetDocumentPath(const Path& rootPath, std::string_view name) { return rootPath / name; }
Path GetDefaultDocumentPath(std::string_view name) { return GetDocumentPath(GetDefaultDataDirectory(), name); }

XmlLoadResult LoadXmlDocumentFromDirectory(std::string_view name, bool tryToDecode, uint32_t crc32,
                                           const Path& rootPath) {
  Path path = GetDocumentPath(rootPath, name), backupPath = FileUtils::BackupOf(path);
  XmlLoadResult result = LoadFile(path, tryToDecode, crc32);
  if (result.Success()) return result;
  XmlLoadResult backup = LoadFile(backupPath, tryToDecode, crc32);
  // With no backup there is nothing to fall back on, and the first result says more about what
  // went wrong.
  if (backup.Type == XmlLoadResultType::NotFound) return result;
  // A file that only can't be read just now may be the newer save.
  bool isDamaged = !std::dynamic_pointer_cast<const engine::FileException>(result.Exception());
  // A missing file has no exception, so the cast gives null and it counts as damaged, like a wrong
  // checksum or invalid XML. Only a backup that has loaded completely is copied over the file.
  if (backup.Success() && isDamaged) {
    try {
      FileUtils::Copy(backupPath, path, false);
    } catch (...) {
      // A failed copy is only logged, because the document from the backup is already in memory
      // and can be used.
      Log::TraceException(BackupRestoreException(path.string(), backupPath.string(), engine::Capture()), false);
    }
  }
  return backup;
}

XmlLoadResult LoadXmlDocumentFromSave(std::string_view name, bool tryToDecode, uint32_t crc32) {
  return LoadXmlDocumentFromDirectory(name, tryToDecode, crc32, GetDefaultDataDirectory());
}

XmlLoadResult LoadXmlDocumentFromText(std::string_view text, std::string_view context, bool tryToDecode,
                                      uint32_t crc32) {
  // The decoded string is a temporary that lives to the end of this expression, long enough for
  // the view that CheckAndParse takes.
  return tryToDecode ? CheckAndParse(Decode(std::string(text), context), context, crc32)
                     : CheckAndParse(text, context, crc32);
}

std::shared_ptr<XmlDocument> LoadXmlDocumentFromAssets(std::string_view filename) {
  Path path = engine::Files::FindResource(filename, engine::ResourceKind::Text);
  // Assets are read without decoding or checksum, and the reason for a failure is dropped with the
  // result.
  return path.empty() ? nullptr : LoadFile(path, false, 0).Document;
}

XmlSaveResult SaveXmlDocumentToDirectory(const XmlDocument& xmlDoc, std::string_view name, bool encrypt,
                                         bool withBackup, const Path& rootPath) {
  if (!xmlDoc.FirstChild()) {
    auto nothing =
        std::make_shared<MalformedXmlException>(engine::Format("No element inside XmlDocument in {0}", name));
    return XmlSaveResult::Failed(Log::TraceException(nothing, true));
  }
  // A document whose element isn't "root" is reported but still saved; only one without any
  // element was refused above.
  XmlGuard::ValidateXmlDocument(xmlDoc, name);
  Path path = GetDocumentPath(rootPath, name);
  // The Base64 form holds OuterXml and the plain form holds Print, so a checksum for a later load
  // must be taken from the matching one.
  std::string contents = encrypt ? EncodingUtils::StringToBase64(xmlDoc.OuterXml()) : xmlDoc.Print();
  try {
    FileUtils::WriteAllText(path, contents, withBackup);
    return XmlSaveResult::Saved();
  } catch (...) {
    return XmlSaveResult::Failed(IOExceptionFilter::Handle(path, contents, engine::Capture()));
  }
}

XmlSaveResult SaveXmlDocument(const XmlDocument& xmlDoc, std::string_view name, bool encrypt, bool withBackup) {
  return SaveXmlDocumentToDirectory(xmlDoc, name, encrypt, withBackup, GetDefaultDataDirectory());
}

// Takes the text as it is, without looking for an element. Encoding stands inside the try, so its
// exceptions become a failed result too.
XmlSaveResult SaveXmlContentToDirectory(std::string_view contents, std::string_view name, bool encrypt, bool withBackup,
                                        const Path& rootPath) {
  try {
    FileUtils::WriteAllText(GetDocumentPath(rootPath, name),
                            encrypt ? EncodingUtils::StringToBase64(contents) : std::string(contents), withBackup);
    return XmlSaveResult::Saved();
  } catch (...) {
    return XmlSaveResult::Failed(engine::Capture());
  }
}

XmlSaveResult SaveXmlContent(std::string_view contents, std::string_view name, bool encrypt, bool withBackup) {
  return SaveXmlContentToDirectory(contents, name, encrypt, withBackup, GetDefaultDataDirectory());
}

// The backup has to go as well: one left behind would be loaded and copied back by the next
// LoadXmlDocumentFromDirectory.
void DeleteSavedXmlDocumentInDirectory(std::string_view name, const Path& rootPath) {
  FileUtils::DeleteAllFiles(GetDocumentPath(rootPath, name));
}
void DeleteSavedXmlDocument(std::string_view name) {
  DeleteSavedXmlDocumentInDirectory(name, GetDefaultDataDirectory());
}

std::string GetXmlPath(XmlNode node, std::string_view attribute) {
  std::string path;
  // Climbs to the top and puts each name in front: "truck.", "farm.truck.", "root.farm.truck.".
  // The node without a parent ends the loop and isn't named.
  for (XmlNode each = node; each.Parent(); each = each.Parent()) path.insert(0, std::string(each.Name()) + ".");
  // An attribute that the node lacks is left out, and the path stands alone.
  const char* value = attribute.empty() ? nullptr : node.Attribute(attribute);
  return value ? engine::Format("{0}@{1}={2}", path, attribute, value) : path;
}

}  // namespace XmlUtils
}  // namespace VQ
