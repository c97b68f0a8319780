/*
 * Pairs the members of the two sample records with their names in a configuration, and holds a
 * text written to fit them. A name changed in a Describe has to change in RawText too, or the text
 * no longer fits the record.
 */
#include "framework/xml/SampleConfig.h"

namespace VQ {

void SampleConfigChild::Describe(engine::Fields& f) {
  f("string_param", StringField);
  f("float_param", FloatField);
  f("date_time", DateField);
  f("set", SetField);
  f("bool_param", BoolField);
}

void SampleConfig::Describe(engine::Fields& f) {
  f("string_field", StringField, {.DeprecatedAfter = 2});
  f("int_field", IntField);
  f("float_field", FloatField, {.Mode = engine::DefaultMode::AlwaysUseDefaultValue});
  f("int", IntList);
  f("string_dict", StringDict);
  f("introduced_value", IntroducedValue, {.IntroducedIn = 1});
  f("deprecated_value", DeprecatedValue, {.DeprecatedAfter = 1});
  f("child_object", ChildConfig);
}

// The root states version 0, below the CurrentVersion of 2, and has neither introduced_value nor
// deprecated_value. The uneven blanks around the equals signs are legal XML.
const std::string_view SampleConfig::RawText =
    R"(<root version="0" string_field="test string field" int_field="5" float_field="0.1">
	<child_object string_param="qwer" float_param="1.51" date_time="2019-12-19 20-00" bool_param="True">
		<set value="a" />
		<set value="b" />
		<set value="c" />
	</child_object>
	<int value = "0" />
	<int value ="1"/>
	<int value = "2" />
	<int value ="3"/>
	<int value = "4" />
	<int value ="6"/>

	<string_dict name = "a" value="0" />
	<string_dict name = "b" value="1" />
	<string_dict name = "c" value="2" />
</root>)";

}  // namespace VQ
