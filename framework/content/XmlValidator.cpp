#include "framework/content/XmlValidator.h"

#include <libxml/parser.h>
#include <libxml/xmlschemas.h>

#include "engine/files/Files.h"
#include "framework/content/ConfigExceptions.h"
#include "framework/log/Log.h"
#include "framework/xml/XmlUtils.h"

namespace VQ {
namespace {

using SchemaDocument = std::shared_ptr<xmlDoc>;

void KeepFirst(void* message, const xmlError* error) {
  auto& first = *static_cast<std::string*>(message);
  if (first.empty() && error->level >= XML_ERR_ERROR && error->message)
    first = engine::Format("{0} (line {1})", engine::Trim(error->message), error->line);
}
// Its parameter is constant in newer versions of the library only.
xmlStructuredErrorFunc Keeper() { return reinterpret_cast<xmlStructuredErrorFunc>(&KeepFirst); }

SchemaDocument Read(const std::string& text) {
  SchemaDocument document(xmlReadMemory(text.data(), static_cast<int>(text.size()), nullptr, nullptr,
                                        XML_PARSE_NONET | XML_PARSE_NOERROR | XML_PARSE_NOWARNING),
                          &xmlFreeDoc);
  if (document && xmlDocGetRootElement(document.get())) return document;
  const xmlError* error = xmlGetLastError();
  throw MalformedXmlException(
      engine::Format("Invalid XML: {0}", error && error->message ? engine::Trim(error->message) : "empty"));
}

SchemaDocument LoadXmlSchema(const std::string& text) {
  if (text.empty()) return nullptr;
  try {
    return Read(text);
  } catch (...) {
    Log::TraceException(engine::Capture(), true);
    return nullptr;
  }
}

std::shared_ptr<xmlSchema> Compile(const SchemaDocument& base, const SchemaDocument& own) {
  xmlNode* root = xmlDocGetRootElement(own.get());
  for (xmlNode* each = xmlDocGetRootElement(base.get())->children; each; each = each->next)
    if (each->type == XML_ELEMENT_NODE) xmlAddChild(root, xmlDocCopyNode(each, own.get(), 1));

  std::string fault;
  std::unique_ptr<xmlSchemaParserCtxt, void (*)(xmlSchemaParserCtxt*)> context(xmlSchemaNewDocParserCtxt(own.get()),
                                                                               &xmlSchemaFreeParserCtxt);
  xmlSchemaSetParserStructuredErrors(context.get(), Keeper(), &fault);
  xmlSchema* schema = xmlSchemaParse(context.get());
  if (!schema) throw MalformedXmlException("Invalid schema: " + fault);
  return {schema, [own](xmlSchema* compiled) { xmlSchemaFree(compiled); }};  // it points into its document
}

std::string LoadXmlContentFromAssets(std::string_view fileName) {
  std::filesystem::path path = engine::Files::FindResource(fileName, engine::ResourceKind::Text);
  return path.empty() ? std::string() : engine::Files::Read(path);
}

}  // namespace

void XmlValidator::PreloadSchemaSet(const std::string& schemaFileName) {
  if (_schemas.contains(schemaFileName)) return;
  _schemas[schemaFileName] = {LoadXmlContentFromAssets("ConfigSchemas/BaseSchema"),
                              LoadXmlContentFromAssets(schemaFileName), nullptr};
}

XmlValidator::Schema& XmlValidator::LoadSchemaSet(const std::string& schemaFileName) {
  PreloadSchemaSet(schemaFileName);
  Schema& schema = _schemas[schemaFileName];
  if (schema.Set) return schema;
  if (SchemaDocument base = LoadXmlSchema(schema.BaseContent))
    if (SchemaDocument own = LoadXmlSchema(schema.Content)) schema.Set = Compile(base, own);
  return schema;
}

bool XmlValidator::ValidateXmlDocument(std::string_view documentFileName, const XmlDocument& document,
                                       const std::string& schemaFileName) {
  auto* schema = static_cast<xmlSchema*>(LoadSchemaSet(schemaFileName).Set.get());
  if (!schema) return true;
  std::string fault;
  std::unique_ptr<xmlSchemaValidCtxt, void (*)(xmlSchemaValidCtxt*)> context(xmlSchemaNewValidCtxt(schema),
                                                                             &xmlSchemaFreeValidCtxt);
  xmlSchemaSetValidStructuredErrors(context.get(), Keeper(), &fault);
  if (xmlSchemaValidateDoc(context.get(), Read(document.OuterXml()).get()) == 0) return true;
  Log::TraceException(ConfigValidateException(documentFileName, MalformedXmlException(fault).Clone()), true);
  return false;
}

std::shared_ptr<XmlDocument> XmlValidator::LoadXmlDocumentFromAssetsWithSchema(std::string_view fileName,
                                                                               const std::string& schemaFileName) {
  std::shared_ptr<XmlDocument> document = XmlUtils::LoadXmlDocumentFromAssets(fileName);
  return document && ValidateXmlDocument(fileName, *document, schemaFileName) ? document : nullptr;
}

}  // namespace VQ
