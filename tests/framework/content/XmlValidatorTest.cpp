#include "framework/content/XmlValidator.h"
#include "tests/framework/content/ContentFixture.h"

namespace VQ {
namespace {

TEST_F(ContentTest, ADocumentFitsItsSchemaOrHasNone) {
  constexpr std::string_view schema =
      "<xs:schema xmlns:xs='http://www.w3.org/2001/XMLSchema'><xs:element name='root'/></xs:schema>";
  Write("resources/ConfigSchemas/BaseSchema.xsd", "<xs:schema xmlns:xs='http://www.w3.org/2001/XMLSchema'/>");
  Write("resources/ConfigSchemas/Good.xsd", schema);
  Write("resources/ConfigSchemas/Broken.xsd", schema.substr(9));
  Write("resources/Fits.xml", "<root/>");
  Write("resources/Other.xml", "<other/>");
  struct {
    const char *Document, *Schema;
    bool Fits;
    size_t Lines;
  } cases[] = {{"Fits", "Good", true, 0},
               {"Other", "Good", false, 1},
               {"Other", "Missing", true, 0},
               {"Other", "Broken", true, 1},
               {"Missing", "Good", false, 0}};
  XmlValidator validator;
  for (const auto& each : cases) {
    TakeErrors();
    std::string path = std::string("ConfigSchemas/") + each.Schema;
    EXPECT_EQ(validator.LoadXmlDocumentFromAssetsWithSchema(each.Document, path) != nullptr, each.Fits)
        << each.Document << " with " << each.Schema;
    EXPECT_EQ(TakeErrors().size(), each.Lines) << each.Document << " with " << each.Schema;
  }
}

}  // namespace
}  // namespace VQ
