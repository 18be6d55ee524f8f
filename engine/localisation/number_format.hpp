// Numbers as texts, by patterns that texts and code share:
//
//   "0.#"     one digit before the point at least, one behind it at most      12.5
//   "0%"      times a hundred                                                 45%
//   "n0"      grouped, no decimals; "f1" one decimal, without groups          12,345
//   "+0;-0;0" for positive numbers, negative numbers and zero                 +3
//
// Halves round away from zero, by the digits that a reader would see: 0.285 is "29%".
#pragma once
#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>

#include "engine/localisation/culture.hpp"

// A number as its digits.
class Digits {
 public:
  template <std::integral T> Digits(T whole) : Digits(whole < 0, whole < 0 ? -uint64_t(whole) : uint64_t(whole)) {}
  Digits(float value);                            // rounded to 7 digits
  Digits(double value);                           // rounded to 15 digits
  static Digits Parse(std::string_view decimal);  // "-12.50", up to 40 digits; zero if it is no number

  bool IsZero() const { return _count == 0; }
  bool IsNegative() const { return _negative; }
  double ToDouble() const;

 private:
  friend struct NumberWriter;
  Digits() = default;
  Digits(bool negative, uint64_t whole);
  void Take(double value, int count);
  void Trim();
  void RoundTo(int decimals);

  char _digits[40];  // of 0.ddd… times ten to the power of _point
  int8_t _count = 0;
  int16_t _point = 0;
  bool _negative = false;
  enum : uint8_t { Finite, Infinite, NoNumber } _kind = Finite;
};

// An empty pattern writes all digits.
void AppendNumber(std::string& to, const Digits& number, std::string_view pattern = {},
                  const Culture& culture = Culture::Current());
inline std::string NumberText(const Digits& number, std::string_view pattern = {},
                              const Culture& culture = Culture::Current()) {
  std::string text;
  AppendNumber(text, number, pattern, culture);
  return text;
}
