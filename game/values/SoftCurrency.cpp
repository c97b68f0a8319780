#include "game/values/SoftCurrency.h"

#include <gmp.h>

#include <bit>

#include "engine/base/Numbers.h"
#include "engine/base/Text.h"

namespace Verdalis {
namespace {

constexpr std::string_view SimpleSuffixes = "KMBT";  // then come aa, ab … az, ba …

bool ReadWhole(std::string_view text, std::string& digits) {
  text = engine::Trim(text);
  std::string_view sign = text.substr(0, text.starts_with('-') || text.starts_with('+') ? 1 : 0);
  text.remove_prefix(sign.size());
  if (text.empty() || !std::all_of(text.begin(), text.end(), [](char c) { return c >= '0' && c <= '9'; })) return false;
  digits = (sign == "-" ? "-" : "") + std::string(text);
  return true;
}

// What the player sees, written out: "1.5B" is 1500000000. Digit by digit, since 1.005 has no exact binary form.
bool ReadDisplayed(std::string_view text, std::string& digits) {
  auto isLetter = [](char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); };
  size_t letters = 0;
  while (letters < 2 && letters < text.size() && isLetter(text[text.size() - 1 - letters])) ++letters;
  engine::Decimal number;
  if (letters == 0 || !engine::Parse(text.substr(0, text.size() - letters), number)) return false;

  std::string suffix = engine::ToUpper(text.substr(text.size() - letters));
  size_t unit = letters == 1 ? SimpleSuffixes.find(suffix) : 4 + 26 * (suffix[0] - 'A') + suffix[1] - 'A';
  if (unit == std::string_view::npos) return false;
  int64_t power = 3 * static_cast<int64_t>(unit + 1);
  int64_t decimals = letters == 1 ? power : 2;  // of the number that count

  if (int64_t extra = -decimals - number.Exponent; extra > 0) {
    number.Digits.erase(number.Digits.size() - std::min(number.Digits.size(), static_cast<size_t>(extra)));
    number.Exponent = -decimals;
  }
  constexpr int64_t mostDigits = 309;  // a text from outside must not ask for a number that fills the memory
  if (static_cast<int64_t>(number.Digits.size()) + number.Exponent > mostDigits) return false;
  digits = "0";
  if (!number.Digits.empty())
    digits =
        (number.Negative ? "-" : "") + number.Digits + std::string(static_cast<size_t>(number.Exponent + power), '0');
  return true;
}

}  // namespace

struct SoftCurrency::Gmp {
  // Read in the amount's own limbs.
  class Operand {
   public:
    Operand(const SoftCurrency& amount) { mpz_roinit_n(_value, amount.Limbs().data(), amount._size); }
    operator mpz_srcptr() const { return _value; }

   private:
    mpz_t _value;
  };

  class Integer {
   public:
    Integer() { mpz_init(_value); }
    ~Integer() { mpz_clear(_value); }
    Integer(const Integer&) = delete;
    Integer& operator=(const Integer&) = delete;
    operator mpz_ptr() { return _value; }

   private:
    mpz_t _value;
  };

  // The amount that `write` leaves in the number it gets. That number serves all results, so `write` computes no
  // other amount on the way.
  template <class F>
  static SoftCurrency Compute(F write) {
    mpz_ptr result = Result();
    write(result);
    size_t count = mpz_size(result);
    const mp_limb_t* limbs = mpz_limbs_read(result);
    SoftCurrency amount;
    amount._size = mpz_sgn(result) * static_cast<int>(count);
    if (count <= Few)
      std::copy_n(limbs, count, amount._few.begin());
    else
      amount._many.assign(limbs, limbs + count);
    return amount;
  }

  static mpz_ptr Result() {
    thread_local Integer result;
    return result;
  }

  static void Set(mpz_ptr value, float number) {
    if (!std::isfinite(number)) throw std::domain_error("An amount needs a finite number");
    mpz_set_d(value, static_cast<double>(number));
  }
};

constinit const SoftCurrency SoftCurrency::Zero;
constinit const SoftCurrency SoftCurrency::MinusOne = -1;
constinit const SoftCurrency SoftCurrency::MAXFloatSc{2, {0, 0xFFFFFF0000000000}};
constinit const SoftCurrency SoftCurrency::MINFloatSc{-2, {0, 0xFFFFFF0000000000}};

SoftCurrency::SoftCurrency(float value)
    : SoftCurrency(Gmp::Compute([&](mpz_ptr result) { Gmp::Set(result, value); })) {}

SoftCurrency::operator float() const {
  std::span<const uint64_t> limbs = Limbs();
  if (limbs.empty()) return 0;
  size_t lower = limbs.size() - 1;
  uint64_t top = limbs[lower];
  int unused = lower > 0 ? std::countl_zero(top) : 0;
  if (lower > 0) {
    // The highest 64 bits decide; what lies below them only breaks a tie.
    uint64_t next = limbs[--lower];
    if (unused > 0) top = top << unused | next >> (64 - unused);
    bool anyBelow = next << unused || std::any_of(limbs.begin(), limbs.begin() + lower, [](auto limb) { return limb; });
    top |= anyBelow ? 1 : 0;
  }
  float value = std::ldexp(static_cast<float>(top), static_cast<int>(limbs.size() - 1) * 64 - unused);
  return _size < 0 ? -value : value;
}

std::strong_ordering SoftCurrency::operator<=>(const SoftCurrency& other) const {
  if (_size != other._size) return _size <=> other._size;
  std::span<const uint64_t> mine = Limbs(), theirs = other.Limbs();
  auto order = std::lexicographical_compare_three_way(mine.rbegin(), mine.rend(), theirs.rbegin(), theirs.rend());
  return _size < 0 ? 0 <=> order : order;
}

SoftCurrency operator+(const SoftCurrency& a, const SoftCurrency& b) {
  using Gmp = SoftCurrency::Gmp;
  return Gmp::Compute([&](mpz_ptr sum) { mpz_add(sum, Gmp::Operand(a), Gmp::Operand(b)); });
}

SoftCurrency operator-(const SoftCurrency& a, const SoftCurrency& b) {
  using Gmp = SoftCurrency::Gmp;
  return Gmp::Compute([&](mpz_ptr difference) { mpz_sub(difference, Gmp::Operand(a), Gmp::Operand(b)); });
}

SoftCurrency SoftCurrency::Multiply(const SoftCurrency& a, const SoftCurrency& b) {
  return Gmp::Compute([&](mpz_ptr product) { mpz_mul(product, Gmp::Operand(a), Gmp::Operand(b)); });
}

SoftCurrency SoftCurrency::Multiply(const SoftCurrency& a, float b) {
  return Gmp::Compute([&](mpz_ptr product) {
    Gmp::Set(product, b * 1'000'000);
    mpz_mul(product, product, Gmp::Operand(a));
    mpz_tdiv_q_ui(product, product, 1'000'000);
  });
}

SoftCurrency SoftCurrency::Multiply(const SoftCurrency& a, float b, int power, bool ceil) {
  if (power <= 0) return a;
  Gmp::Integer unit;
  mpz_ui_pow_ui(unit, 1000, static_cast<unsigned>(power));
  return Gmp::Compute([&](mpz_ptr product) {
    Gmp::Set(product, b * 1000);
    mpz_pow_ui(product, product, static_cast<unsigned>(power));
    mpz_mul(product, product, Gmp::Operand(a));
    (ceil ? mpz_cdiv_q : mpz_tdiv_q)(product, product, unit);
  });
}

SoftCurrency SoftCurrency::Divide(const SoftCurrency& a, const SoftCurrency& b) {
  if (b.IsZero()) throw std::domain_error("An amount can't be divided by zero");
  return Gmp::Compute([&](mpz_ptr quotient) { mpz_tdiv_q(quotient, Gmp::Operand(a), Gmp::Operand(b)); });
}

SoftCurrency SoftCurrency::Divide(const SoftCurrency& a, float b) {
  if (b <= 1) return Multiply(a, 1 / b);
  if (a <= MAXFloatSc && a >= MINFloatSc) return SoftCurrency(static_cast<float>(a) / b);
  // Only the leading digits go through the float.
  constexpr int step = 10'000;
  SoftCurrency leading = a;
  int steps = 0;
  for (; leading > step || leading < -step; ++steps) leading = leading / step;
  return Multiply(SoftCurrency(static_cast<float>(leading) * step / b), step, steps - 1);
}

float SoftCurrency::DivideFloat(const SoftCurrency& a, const SoftCurrency& b, int accuracy) {
  auto fits = [](const SoftCurrency& amount) { return amount > MINFloatSc && amount < MAXFloatSc; };
  if (fits(a) && fits(b)) return static_cast<float>(a) / static_cast<float>(b);
  return static_cast<float>(a * accuracy / b) / static_cast<float>(accuracy);
}

SoftCurrency SoftCurrency::Min(const SoftCurrency& first, std::span<const SoftCurrency> others) {
  const SoftCurrency* smallest = &first;
  for (const SoftCurrency& other : others) smallest = &Min(*smallest, other);
  return *smallest;
}

std::string SoftCurrency::ToString() const {
  std::string digits = Print(*this);
  size_t groups = (digits.size() - (_size < 0 ? 1 : 0) - 1) / 3;
  if (groups == 0 || (groups == 1 && *this < 100'000)) return digits;
  std::string head = digits.insert(digits.size() - 3 * groups, ".").substr(0, 5);
  head.erase(head.find_last_not_of('0') + 1);
  if (head.ends_with('.')) head.pop_back();
  if (groups <= 4) return head + SimpleSuffixes[groups - 1];
  size_t letters = groups - 5;
  return head + static_cast<char>('a' + letters / 26) + static_cast<char>('a' + letters % 26);
}

bool SoftCurrency::TryParse(std::string_view text, SoftCurrency& result) {
  result = Zero;
  return Parse(text, result);
}

bool Parse(std::string_view text, SoftCurrency& amount) {
  std::string digits;
  if (!ReadWhole(text, digits) && !ReadDisplayed(text, digits)) return false;
  amount = SoftCurrency::Gmp::Compute([&](mpz_ptr value) { mpz_set_str(value, digits.c_str(), 10); });
  return true;
}

std::string Print(const SoftCurrency& amount) {
  SoftCurrency::Gmp::Operand value(amount);
  std::string digits(mpz_sizeinbase(value, 10) + 2, '\0');  // with a sign and the end
  mpz_get_str(digits.data(), 10, value);
  digits.resize(std::strlen(digits.c_str()));
  return digits;
}

}  // namespace Verdalis

size_t std::hash<Verdalis::SoftCurrency>::operator()(const Verdalis::SoftCurrency& amount) const {
  size_t hash = static_cast<size_t>(amount._size);
  for (uint64_t limb : amount.Limbs()) hash = hash * 0x9E3779B97F4A7C15 ^ limb;
  return hash;
}
