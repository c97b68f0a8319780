#pragma once

#include <map>
#include <memory>
#include <string>

#include "framework/xml/XmlNode.h"

namespace VQ {

// Compares documents with their schemas, which are text resources: one with the types that all share, and one for each
// class. One thread at a time; schemas are read on the main one.
class XmlValidator {
 public:
  void PreloadSchemaSet(const std::string& schemaFileName);

  // False, and reported, for a document that doesn't fit. One without a readable schema does. Throws when the two
  // schemas don't go together.
  bool ValidateXmlDocument(std::string_view documentFileName, const XmlDocument& document,
                           const std::string& schemaFileName);
  // A text resource; null when it is missing, no document, or doesn't fit.
  std::shared_ptr<XmlDocument> LoadXmlDocumentFromAssetsWithSchema(std::string_view fileName,
                                                                   const std::string& schemaFileName);

 private:
  struct Schema {
    std::string BaseContent, Content;  // empty when missing
    std::shared_ptr<void> Set;         // both in one; null until a document needs it
  };
  Schema& LoadSchemaSet(const std::string& schemaFileName);

  std::map<std::string, Schema> _schemas;
};

}  // namespace VQ
