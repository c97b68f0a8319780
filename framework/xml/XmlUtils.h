// Documents on disk. A save is whole or not at all, and a load finds the last save that was reported as done: when the
// file itself is missing or damaged, the version before it, and puts that back in its place.
#pragma once

#include <filesystem>

#include "framework/core/Results.h"
#include "framework/core/WrapperException.h"
#include "framework/xml/XmlNode.h"

namespace VQ {

class Crc32MismatchException : public WrapperExceptionOf<Crc32MismatchException> {
 public:
  explicit Crc32MismatchException(std::string message) : ExceptionOf(std::move(message)) {}
};

class MalformedBase64Exception : public WrapperExceptionOf<MalformedBase64Exception> {
 public:
  MalformedBase64Exception(std::string_view path, int invalidPos, std::string_view textPart,
                           const engine::ExceptionPtr& inner);
};

class MalformedXmlException : public WrapperExceptionOf<MalformedXmlException> {
 public:
  explicit MalformedXmlException(std::string message) : ExceptionOf(std::move(message)) {}
};

class BackupRestoreException : public WrapperExceptionOf<BackupRestoreException> {
 public:
  BackupRestoreException(std::string_view dstPath, std::string_view backupPath, engine::ExceptionPtr inner);
};

ENUM(XmlLoadResultType, Loaded, Failed, NotFound, InvalidXml)

class XmlLoadResult : public CustomResult {
 public:
  XmlLoadResult(XmlLoadResultType type, std::shared_ptr<XmlDocument> document, engine::ExceptionPtr exception)
      : CustomResult(type == XmlLoadResultType::Loaded, std::move(exception)),
        Type(type),
        Document(std::move(document)) {}
  static XmlLoadResult Loaded(XmlDocument document) {
    return {XmlLoadResultType::Loaded, std::make_shared<XmlDocument>(std::move(document)), nullptr};
  }
  static XmlLoadResult Failed(engine::ExceptionPtr exception) {
    return {XmlLoadResultType::Failed, nullptr, std::move(exception)};
  }
  static XmlLoadResult NotFound(engine::ExceptionPtr exception) {
    return {XmlLoadResultType::NotFound, nullptr, std::move(exception)};
  }
  static XmlLoadResult InvalidXml(engine::ExceptionPtr exception) {
    return {XmlLoadResultType::InvalidXml, nullptr, std::move(exception)};
  }
  std::string ToString() const;

  XmlLoadResultType Type;
  std::shared_ptr<XmlDocument> Document;  // null unless loaded
};

class XmlSaveResult : public CustomResult {
 public:
  static XmlSaveResult Saved() { return XmlSaveResult(true); }
  static XmlSaveResult Failed(engine::ExceptionPtr exception) { return XmlSaveResult(false, std::move(exception)); }

 private:
  using CustomResult::CustomResult;
};

// Report what is strange about something that is to be saved; the save goes on.
namespace XmlGuard {

void ValidateXmlDocument(const XmlDocument& xmlDoc, std::string_view context);  // its element should be "root"
void ValidateOuterXml(std::string_view outerXml, std::string_view context);
void ValidateBase64String(std::string_view base64String, std::string_view context);

}  // namespace XmlGuard

// The forms with a `rootPath` may be called from any thread, the others, which mean the data folder, from the main one.
// `encrypt` and `tryToDecode` are about Base64; plain documents are read either way. A `crc32` of 0 is not compared.
namespace XmlUtils {

using Path = std::filesystem::path;

Path GetDefaultDataDirectory();
Path GetDocumentPath(const Path& rootPath, std::string_view name);
Path GetDefaultDocumentPath(std::string_view name);

XmlLoadResult LoadXmlDocumentFromDirectory(std::string_view name, bool tryToDecode, uint32_t crc32,
                                           const Path& rootPath);
XmlLoadResult LoadXmlDocumentFromSave(std::string_view name, bool tryToDecode, uint32_t crc32);
XmlLoadResult LoadXmlDocumentFromText(std::string_view text, std::string_view context, bool tryToDecode,
                                      uint32_t crc32);
// A text resource of the game; null when it is missing or no document.
std::shared_ptr<XmlDocument> LoadXmlDocumentFromAssets(std::string_view filename);

// A document without an element is refused, so that no save is replaced by nothing.
XmlSaveResult SaveXmlDocumentToDirectory(const XmlDocument& xmlDoc, std::string_view name, bool encrypt,
                                         bool withBackup, const Path& rootPath);
XmlSaveResult SaveXmlDocument(const XmlDocument& xmlDoc, std::string_view name, bool encrypt, bool withBackup);
XmlSaveResult SaveXmlContentToDirectory(std::string_view contents, std::string_view name, bool encrypt, bool withBackup,
                                        const Path& rootPath);
XmlSaveResult SaveXmlContent(std::string_view contents, std::string_view name, bool encrypt, bool withBackup);

void DeleteSavedXmlDocumentInDirectory(std::string_view name, const Path& rootPath);
void DeleteSavedXmlDocument(std::string_view name);

// For messages: "root.farm.truck.", with an attribute "root.farm.truck.@level=3".
std::string GetXmlPath(XmlNode node, std::string_view attribute = {});

}  // namespace XmlUtils
}  // namespace VQ
