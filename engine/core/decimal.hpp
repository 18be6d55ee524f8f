// Exact numbers for money.
#pragma once
#include <compare>
#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// Holds 28 digits, often even 29, and a sign, with 0 to 28 digits after the decimal point. Sums and products keep
// trailing zeros ("1.50" + "1" is "2.50"). They are rounded, half to even, only if they have too many digits. A result
// that is too large throws std::overflow_error.
class Decimal {
 public:
  constexpr Decimal() = default;
  template <std::integral T> constexpr Decimal(T whole) : Decimal(whole < 0, whole < 0 ? -uint64_t(whole) : whole) {}
  explicit Decimal(float value);   // rounded to 7 significant digits
  explicit Decimal(double value);  // rounded to 15 significant digits

  static std::optional<Decimal> Parse(std::string_view text);  // "-12.50"
  std::string ToString() const;
  int64_t ToWhole() const;  // truncated, and clamped to the range of int64_t
  double ToDouble() const;

  friend Decimal operator+(Decimal a, Decimal b);
  friend Decimal operator-(Decimal a, Decimal b) { return a + -b; }
  friend Decimal operator*(Decimal a, Decimal b);
  friend Decimal operator-(Decimal a) {
    a._negative = !a._negative && (a._low || a._high);
    return a;
  }
  friend std::strong_ordering operator<=>(Decimal a, Decimal b);
  friend bool operator==(Decimal a, Decimal b) { return a <=> b == 0; }

 private:
  struct Wide;
  constexpr Decimal(bool negative, uint64_t low) : _low(low), _negative(negative) {}
  uint64_t _low = 0;  // the lower 64 of the 96 bits that hold the digits
  uint32_t _high = 0;
  uint8_t _scale = 0;
  bool _negative = false;
};
