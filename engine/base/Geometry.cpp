#include "engine/base/Geometry.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdio>
#include <numbers>
#include <span>

#include "engine/base/Numbers.h"
#include "engine/base/Text.h"

namespace engine {
namespace {

bool ParseParts(std::string_view text, std::span<float> values) {
  std::vector<std::string_view> parts = Split(text, ',');
  if (parts.size() != values.size()) return false;
  for (size_t i = 0; i < parts.size(); ++i)
    if (!Parse(parts[i], values[i])) return false;
  return true;
}

int ToByte(float share) { return static_cast<int>(std::lround(std::clamp(share, 0.0f, 1.0f) * 255)); }

}  // namespace

float Vector2::Length() const { return std::hypot(X, Y); }

Vector2 Vector2::Normalized() const {
  float length = Length();
  return length > 0 ? *this / length : Vector2{};
}

Matrix Matrix::Place(Vector2 position, Vector3 degrees, Vector2 scale) {
  constexpr float radians = std::numbers::pi_v<float> / 180;
  // A turn about x flattens the height, one about y the width; seen from the front nothing else remains of them.
  float width = scale.X * std::cos(degrees.Y * radians), height = scale.Y * std::cos(degrees.X * radians);
  float cosine = std::cos(degrees.Z * radians), sine = std::sin(degrees.Z * radians);
  return {cosine * width, sine * width, -sine * height, cosine * height, position.X, position.Y};
}

Matrix Matrix::operator*(const Matrix& inner) const {
  return {A * inner.A + C * inner.B, B * inner.A + D * inner.B,     A * inner.C + C * inner.D,
          B * inner.C + D * inner.D, A * inner.X + C * inner.Y + X, B * inner.X + D * inner.Y + Y};
}

Matrix Matrix::Inverse() const {
  float determinant = A * D - B * C;
  if (determinant == 0) return {0, 0, 0, 0, 0, 0};
  Matrix result{D / determinant, -B / determinant, -C / determinant, A / determinant, 0, 0};
  Vector2 origin = result.ApplyToDirection({X, Y});
  result.X = -origin.X;
  result.Y = -origin.Y;
  return result;
}

float Lerp(float from, float to, float share) { return from + (to - from) * share; }
Vector2 Lerp(Vector2 from, Vector2 to, float share) { return from + (to - from) * share; }
Vector3 Lerp(Vector3 from, Vector3 to, float share) { return from + (to - from) * share; }
Color Lerp(Color from, Color to, float share) {
  return {Lerp(from.R, to.R, share), Lerp(from.G, to.G, share), Lerp(from.B, to.B, share), Lerp(from.A, to.A, share)};
}

bool Parse(std::string_view text, Vector2& value) {
  float parts[2];
  if (!ParseParts(text, parts)) return false;
  value = {parts[0], parts[1]};
  return true;
}

bool Parse(std::string_view text, Vector3& value) {
  float parts[3] = {};
  size_t count = Split(text, ',').size();
  if ((count != 2 && count != 3) || !ParseParts(text, std::span(parts, count))) return false;
  value = {parts[0], parts[1], parts[2]};
  return true;
}

bool Parse(std::string_view text, Rect& value) {
  float parts[4];
  if (!ParseParts(text, parts)) return false;
  value = {parts[0], parts[1], parts[2], parts[3]};
  return true;
}

bool Parse(std::string_view text, Color& value) {
  text = Trim(text);
  if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9)) return false;
  uint32_t bits = 0;
  auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), bits, 16);
  if (error != std::errc() || end != text.data() + text.size()) return false;
  if (text.size() == 7) bits = bits << 8 | 0xFF;
  auto share = [&](int shift) { return static_cast<float>(bits >> shift & 0xFF) / 255; };
  value = {share(24), share(16), share(8), share(0)};
  return true;
}

std::string Print(Vector2 value) { return PrintExact(value.X) + ", " + PrintExact(value.Y); }
std::string Print(Vector3 value) { return Print(value.Flat()) + ", " + PrintExact(value.Z); }
std::string Print(Rect value) { return Print(value.Min()) + ", " + Print(value.Size()); }
std::string Print(Color value) {
  char text[16];
  std::snprintf(text, sizeof(text), "#%02x%02x%02x%02x", ToByte(value.R), ToByte(value.G), ToByte(value.B),
                ToByte(value.A));
  return text;
}

}  // namespace engine
