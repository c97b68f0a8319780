#include "framework/core/TextUtils.h"
#include "tests/framework/FrameworkTest.h"

namespace VQ {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::SizeIs;

struct TextUtilsTest : FrameworkTest {};

TEST_F(TextUtilsTest, ExcerptsSayWhereTheyWereCut) {
  std::string long_(300, 'x');
  auto x = [](size_t count) { return std::string(count, 'x'); };
  EXPECT_EQ(StringFormatter::GetPartAround(long_, 120), "[70-170]: '..." + x(101) + "...'");
  EXPECT_EQ(StringFormatter::GetPartAround(long_, 10), "[0-60]: '" + x(61) + "...'");
  EXPECT_EQ(StringFormatter::GetPartAtStart(x(101)), "[0-100]: '" + x(101) + "'");
  EXPECT_EQ(StringFormatter::GetPartAtStart(x(102)), "[0-100]: '" + x(101) + "...'");
  EXPECT_EQ(StringFormatter::GetPartAtStart(""), "[0--1]: ''");
  EXPECT_EQ(StringFormatter::GetPartAtStart("a\t\\\n\x01"), "[0-4]: 'a\\t\\\\\\n\x01'");
  EXPECT_EQ(StringFormatter::GetSpan("\u0434\U0001F69C!", 1, 2), "[1-2]: '...\U0001F69C...'");
  EXPECT_EQ(StringFormatter::GetPartAround("abc", 53), "[3-2]: '...'");
  EXPECT_EQ(StringFormatter::GetPartAround("abc", 60), "internal_error");
  EXPECT_THAT(TakeErrors(), SizeIs(1));
}

TEST_F(TextUtilsTest, AComparisonTellsTheFirstDifference) {
  EXPECT_TRUE(StringComparator::Compare("abc", "ABC").Equal);
  EXPECT_TRUE(StringComparator::Compare({}, {}).Equal);
  EXPECT_EQ(StringComparator::Compare("abc", "ABC", false).Message,
            "at position 0 expected char is 'a', but got 'A' (expected [0-2]: 'abc', actual [0-2]: 'ABC')");
  EXPECT_EQ(StringComparator::Compare("abc", "abcd").Message, "expected value length is 3, but actual length is 4");
  EXPECT_EQ(StringComparator::Compare({}, "x").Message, "expected value is null, but actual value is not null");
  EXPECT_THAT(TakeLines(), SizeIs(3));
}

TEST_F(TextUtilsTest, WhatXmlCantHoldIsDropped) {
  const char16_t head = 0xD83D, tail = 0xDE9C;
  EXPECT_EQ(StringSanitizer::Sanitize(u"a\x01\tb"), u"a\tb");
  EXPECT_EQ(StringSanitizer::Sanitize(std::u16string{head, head, tail, u'x', head}),
            (std::u16string{head, tail, u'x'}));
  EXPECT_EQ(StringSanitizer::Sanitize(std::u16string{tail, u'x'}, "save"), u"x");
  EXPECT_FALSE(StringSanitizer::Sanitize(std::nullopt));
  EXPECT_THAT(TakeErrors(), ElementsAre("Invalid char with code point 1 at pos 1 found ().",
                                        HasSubstr("D83D at pos 0 found: missing surrogate tail ()!"),
                                        HasSubstr("D83D at pos 4 found: missing surrogate tail ()!"),
                                        HasSubstr("DE9C at pos 0 found: missing surrogate head (save)!")));
}

}  // namespace
}  // namespace VQ
