#pragma once

#include <array>
#include <compare>
#include <concepts>
#include <cstdint>
#include <functional>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Verdalis {

// An amount of money: a whole number of any size, computed exactly. Factors are floats and multiplied as floats, since
// every price depends on how they round. Amounts up to 10^57 allocate nothing.
class SoftCurrency {
 public:
  static const SoftCurrency Zero;
  static const SoftCurrency MinusOne;    // often stands for "no amount"
  static const SoftCurrency MAXFloatSc;  // the largest amount that a float can hold, and the smallest
  static const SoftCurrency MINFloatSc;

  constexpr SoftCurrency() = default;
  template <std::integral I>
  constexpr SoftCurrency(I value)
      : _size(value == 0  ? 0
              : value < 0 ? -1
                          : 1),
        _few{value < 0 ? -static_cast<uint64_t>(value) : static_cast<uint64_t>(value)} {}
  explicit SoftCurrency(float value);  // without its fraction; throws when it is not finite

  constexpr bool IsZero() const { return _size == 0; }
  explicit operator float() const;  // the nearest one; infinite when it is out of range

  bool operator==(const SoftCurrency& other) const { return (*this <=> other) == 0; }
  std::strong_ordering operator<=>(const SoftCurrency& other) const;

  friend SoftCurrency operator+(const SoftCurrency& a, const SoftCurrency& b);
  friend SoftCurrency operator-(const SoftCurrency& a, const SoftCurrency& b);
  friend SoftCurrency operator*(const SoftCurrency& a, const SoftCurrency& b) { return Multiply(a, b); }
  friend SoftCurrency operator*(const SoftCurrency& a, float b) { return Multiply(a, b); }
  template <std::integral I>
  friend SoftCurrency operator*(const SoftCurrency& a, I b) {
    return Multiply(a, SoftCurrency(b));
  }
  friend SoftCurrency operator/(const SoftCurrency& a, const SoftCurrency& b) { return Divide(a, b); }
  SoftCurrency& operator+=(const SoftCurrency& other) { return *this = *this + other; }
  SoftCurrency& operator-=(const SoftCurrency& other) { return *this = *this - other; }

  // Quotients lose their fraction. Dividing by zero, or by what is no number, throws.
  static SoftCurrency Multiply(const SoftCurrency& a, const SoftCurrency& b);
  static SoftCurrency Multiply(const SoftCurrency& a, float b);  // six decimal places of the factor count
  // a × b^power with three decimal places of b; `ceil` rounds up.
  static SoftCurrency Multiply(const SoftCurrency& a, float b, int power, bool ceil = false);
  static SoftCurrency Divide(const SoftCurrency& a, const SoftCurrency& b);
  static SoftCurrency Divide(const SoftCurrency& a, float b);  // about seven digits are right
  // The ratio; of amounts beyond the floats it is exact to 1/accuracy.
  static float DivideFloat(const SoftCurrency& a, const SoftCurrency& b, int accuracy = 1000);

  static const SoftCurrency& Max(const SoftCurrency& a, const SoftCurrency& b) { return a < b ? b : a; }
  static const SoftCurrency& Min(const SoftCurrency& a, const SoftCurrency& b) { return b < a ? b : a; }
  static SoftCurrency Min(const SoftCurrency& first, std::span<const SoftCurrency> others);
  static const SoftCurrency& Clamp(const SoftCurrency& value, const SoftCurrency& min, const SoftCurrency& max) {
    return value > max ? max : value < min ? min : value;
  }

  // As the player sees it: 99999, 123.4K, 1.5B, 1.234aa. Never rounded up.
  std::string ToString() const;
  // All digits, or the form that the player sees. Zero when it fails.
  static bool TryParse(std::string_view text, SoftCurrency& result);

 private:
  friend struct std::hash<SoftCurrency>;
  friend bool Parse(std::string_view text, SoftCurrency& amount);
  friend std::string Print(const SoftCurrency& amount);
  struct Gmp;
  static constexpr size_t Few = 3;

  constexpr SoftCurrency(int size, std::array<uint64_t, Few> limbs) : _size(size), _few(limbs) {}
  std::span<const uint64_t> Limbs() const {
    size_t count = static_cast<size_t>(_size < 0 ? -_size : _size);
    return {count <= Few ? _few.data() : _many.data(), count};
  }

  int _size = 0;                     // how many limbs it has, lowest first; below zero for a negative amount
  std::array<uint64_t, Few> _few{};  // all of them, or
  std::vector<uint64_t> _many;       // when they are more
};

// An absent amount equals nothing, not even another absent one.
inline bool operator==(const std::optional<SoftCurrency>& a, const std::optional<SoftCurrency>& b) {
  return a && b && *a == *b;
}

// Printed with all digits, as it is saved; the player sees ToString.
bool Parse(std::string_view text, SoftCurrency& amount);
std::string Print(const SoftCurrency& amount);

}  // namespace Verdalis

template <>
struct std::hash<Verdalis::SoftCurrency> {
  size_t operator()(const Verdalis::SoftCurrency& amount) const;
};
