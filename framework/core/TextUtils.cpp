/*
 * Cuts printable excerpts out of texts, explains the first difference between two texts, and
 * filters unwanted characters. Excerpts and comparison both turn UTF-8 into UTF-16 first, so a
 * position found by Compare can go straight to GetPartAround, which leaves the clipping to
 * GetSpan. Nothing is kept between calls; besides their results, the functions write only to the
 * log or the console.
 */
#include "framework/core/TextUtils.h"

#include "engine/base/Text.h"
#include "framework/log/Log.h"

namespace VQ::Utils::Text {
namespace {

std::u16string Escape(std::u16string_view text) {
  // Both tables share their index: a tab is found at 3 and becomes a backslash and the 't' at 3.
  // The length 9 is spelled out because the literal starts with a null, where the view would
  // otherwise end.
  constexpr std::u16string_view escaped(u"\0\a\b\t\n\v\f\r\\", 9), letters = u"0abtnvfr\\";
  std::u16string safe;
  safe.reserve(text.size());
  for (char16_t unit : text) {
    size_t which = escaped.find(unit);
    if (which != std::u16string_view::npos) safe += u'\\';
    safe += which == std::u16string_view::npos ? unit : letters[which];
  }
  return safe;
}

// Folds ASCII letters only, so 'ä' and 'Ä' differ even when case is ignored.
char16_t Upper(char16_t unit) { return unit >= u'a' && unit <= u'z' ? static_cast<char16_t>(unit - 32) : unit; }
bool IsHead(char16_t unit) { return unit >= 0xD800 && unit < 0xDC00; }
bool IsTail(char16_t unit) { return unit >= 0xDC00 && unit < 0xE000; }

}  // namespace

std::string StringFormatter::GetPartAround(std::string_view text, int centerIndex, int scopeSize) {
  return GetSpan(text, centerIndex - scopeSize, centerIndex + scopeSize);
}

std::string StringFormatter::GetPartAtStart(std::string_view text, int length) { return GetSpan(text, 0, length); }

std::string StringFormatter::GetSpan(std::string_view text, int from, int to) {
  std::u16string units = engine::ToUtf16(text);
  int last = static_cast<int>(units.size()) - 1;
  int start = std::max(from, 0), end = std::min(to, last);
  // A start one behind the last unit still gives an empty excerpt; beyond that substr would throw.
  // With ten units, from 10 to 20 has length 9 - 10 + 1 = 0, but from 11 it is -1. An empty text,
  // where `last` is -1, passes from 0.
  if (end - start + 1 < 0) {
    Log::TraceException(engine::Exception(engine::Format("No text from {0} to {1}: it ends at {2}", from, to, last)),
                        true);
    return "internal_error";
  }
  std::u16string_view span = std::u16string_view(units).substr(static_cast<size_t>(start), end - start + 1u);
  return engine::Format("[{0}-{1}]: '{2}{3}{4}'", start, end, from > 0 ? "..." : "", engine::ToUtf8(Escape(span)),
                        to < last ? "..." : "");
}

StringComparator::Result StringComparator::Result::AsNotEqual(std::string message) {
  engine::Console::Write(engine::LogType::Log, {}, message);
  return {false, std::move(message)};
}

StringComparator::Result StringComparator::Compare(std::optional<std::string_view> expected,
                                                   std::optional<std::string_view> actual, bool ignoreCase) {
  // Null equals only null; an empty text is not the same as a missing one.
  if (!expected || !actual) {
    if (!expected && !actual) return Result::AsEqual();
    return Result::AsNotEqual(engine::Format("expected value is {0}, but actual value is {1}",
                                             expected ? "not null" : "null", actual ? "not null" : "null"));
  }
  std::u16string expectedUnits = engine::ToUtf16(*expected), actualUnits = engine::ToUtf16(*actual);
  // The loop below uses one index for both texts, so their lengths must agree first.
  if (expectedUnits.size() != actualUnits.size())
    return Result::AsNotEqual(engine::Format("expected value length is {0}, but actual length is {1}",
                                             expectedUnits.size(), actualUnits.size()));
  for (size_t i = 0; i < expectedUnits.size(); ++i) {
    char16_t wanted = expectedUnits[i], got = actualUnits[i];
    if (ignoreCase ? Upper(wanted) == Upper(got) : wanted == got) continue;
    int at = static_cast<int>(i);
    return Result::AsNotEqual(
        engine::Format("at position {0} expected char is '{1}', but got '{2}' (expected {3}, actual {4})", at,
                       engine::ToUtf8(std::u16string_view(&wanted, 1)), engine::ToUtf8(std::u16string_view(&got, 1)),
                       StringFormatter::GetPartAround(*expected, at), StringFormatter::GetPartAround(*actual, at)));
  }
  return Result::AsEqual();
}

std::optional<std::u16string> StringSanitizer::Sanitize(std::optional<std::u16string_view> unsafeInput,
                                                        std::string_view context) {
  if (!unsafeInput) return std::nullopt;
  std::u16string safe;
  safe.reserve(unsafeInput->size());
  for (size_t i = 0; i < unsafeInput->size(); ++i) {
    char16_t unit = (*unsafeInput)[i];
    // Beyond either end the neighbour counts as 0, which is no surrogate, so a half standing there
    // is found to be alone. Neighbours come from the input, not from what was kept: of D83D D83D
    // DE00 the first unit goes and the pair stays.
    char16_t next = i + 1 < unsafeInput->size() ? (*unsafeInput)[i + 1] : 0,
             previous = i > 0 ? (*unsafeInput)[i - 1] : 0;
    std::string_view fault;
    if (unit < 0x20 && unit != '\t' && unit != '\n' && unit != '\r')
      fault = "Invalid char with code point {0} at pos {1} found ({2}).";
    else if (IsHead(unit) && !IsTail(next))
      fault = "Invalid char with code point {0} at pos {1} found: missing surrogate tail ({2})!";
    else if (IsTail(unit) && !IsHead(previous))
      fault = "Invalid char with code point {0} at pos {1} found: missing surrogate head ({2})!";
    if (fault.empty()) {
      safe += unit;
      continue;
    }
    char code[8];
    std::snprintf(code, sizeof(code), "%X", unit);
    Log::TraceErrorFormat(LogTag::Utils, fault, code, i, context);
  }
  return safe;
}

}  // namespace VQ::Utils::Text

namespace VQ::Utils::Extensions {

std::string StringExtensions::StripQuotes(std::string text) {
  // Going by bytes can't damage UTF-8, where no byte of a longer character equals a quote.
  std::erase_if(text, [](char c) { return c == '\'' || c == '"'; });
  return text;
}

}  // namespace VQ::Utils::Extensions
