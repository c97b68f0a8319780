#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

struct Vector2 {
  float X = 0, Y = 0;

  bool operator==(const Vector2&) const = default;
  Vector2 operator+(Vector2 other) const { return {X + other.X, Y + other.Y}; }
  Vector2 operator-(Vector2 other) const { return {X - other.X, Y - other.Y}; }
  Vector2 operator*(Vector2 other) const { return {X * other.X, Y * other.Y}; }
  Vector2 operator*(float factor) const { return {X * factor, Y * factor}; }
  Vector2 operator/(float divisor) const { return {X / divisor, Y / divisor}; }
  Vector2 operator-() const { return {-X, -Y}; }
  Vector2& operator+=(Vector2 other) { return *this = *this + other; }
  Vector2& operator-=(Vector2 other) { return *this = *this - other; }
  float Length() const;
  Vector2 Normalized() const;  // zero stays zero
};

struct Vector3 {
  float X = 0, Y = 0, Z = 0;

  Vector3() = default;
  constexpr Vector3(float x, float y, float z = 0) : X(x), Y(y), Z(z) {}
  constexpr Vector3(Vector2 flat) : X(flat.X), Y(flat.Y) {}
  Vector2 Flat() const { return {X, Y}; }

  bool operator==(const Vector3&) const = default;
  Vector3 operator+(Vector3 other) const { return {X + other.X, Y + other.Y, Z + other.Z}; }
  Vector3 operator-(Vector3 other) const { return {X - other.X, Y - other.Y, Z - other.Z}; }
  Vector3 operator*(float factor) const { return {X * factor, Y * factor, Z * factor}; }
  Vector3& operator+=(Vector3 other) { return *this = *this + other; }
};

struct Color {
  float R = 1, G = 1, B = 1, A = 1;

  bool operator==(const Color&) const = default;
  Color operator+(Color other) const { return {R + other.R, G + other.G, B + other.B, A + other.A}; }
  Color operator*(Color other) const { return {R * other.R, G * other.G, B * other.B, A * other.A}; }
  Color WithAlpha(float alpha) const { return {R, G, B, alpha}; }
};

// Left, bottom, width, height; y goes up.
struct Rect {
  float X = 0, Y = 0, Width = 0, Height = 0;

  // With its pivot, a share of the size, at the zero point.
  static Rect Around(Vector2 pivot, Vector2 size) { return {-size.X * pivot.X, -size.Y * pivot.Y, size.X, size.Y}; }

  bool operator==(const Rect&) const = default;
  Vector2 Min() const { return {X, Y}; }
  Vector2 Max() const { return {X + Width, Y + Height}; }
  Vector2 Size() const { return {Width, Height}; }
  Vector2 Center() const { return {X + Width / 2, Y + Height / 2}; }
  bool Contains(Vector2 point) const {
    return point.X >= X && point.Y >= Y && point.X <= X + Width && point.Y <= Y + Height;
  }
};

// x' = A·x + C·y + X, y' = B·x + D·y + Y.
struct Matrix {
  float A = 1, B = 0, C = 0, D = 1, X = 0, Y = 0;

  bool operator==(const Matrix&) const = default;
  // Scaled, then turned by degrees about all three axes, then moved; half a turn about x or y mirrors.
  static Matrix Place(Vector2 position, Vector3 degrees, Vector2 scale);
  Vector2 Apply(Vector2 point) const { return {A * point.X + C * point.Y + X, B * point.X + D * point.Y + Y}; }
  Vector2 ApplyToDirection(Vector2 direction) const {
    return {A * direction.X + C * direction.Y, B * direction.X + D * direction.Y};
  }
  Matrix operator*(const Matrix& inner) const;  // inner first
  Matrix Inverse() const;                       // of one that flattens everything: all zero
};

float Lerp(float from, float to, float share);
Vector2 Lerp(Vector2 from, Vector2 to, float share);
Vector3 Lerp(Vector3 from, Vector3 to, float share);
Color Lerp(Color from, Color to, float share);

// "12, -3.5" and, for a colour, "#rrggbb" or "#rrggbbaa".
bool Parse(std::string_view text, Vector2& value);
bool Parse(std::string_view text, Vector3& value);
bool Parse(std::string_view text, Rect& value);
bool Parse(std::string_view text, Color& value);
std::string Print(Vector2 value);
std::string Print(Vector3 value);
std::string Print(Rect value);
std::string Print(Color value);

}  // namespace engine
