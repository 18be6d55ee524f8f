#include "engine/core/decimal.hpp"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <limits>
#include <stdexcept>

#pragma clang diagnostic ignored "-Wbit-int-extension"

// An intermediate result: wide enough for every product, and for two numbers that are brought to the same scale.
struct Decimal::Wide {
  using Digits = signed _BitInt(256);
  Digits Value;
  int Scale;

  static Digits Power(int exponent) {
    Digits power = 1;
    while (exponent-- > 0) power *= 10;
    return power;
  }
  static Wide Of(Decimal d, int scale) {
    Digits value = (Digits(d._high) << 64 | Digits(d._low)) * Power(scale - d._scale);
    return {d._negative ? -value : value, scale};
  }
  static Wide FromReal(double value, int digits) {
    if (!(std::abs(value) < 1e29)) throw std::overflow_error("too large for a decimal number");
    if (std::abs(value) < 1e-29) return {0, 0};
    std::string text = fmt::format("{:.{}e}", value, digits - 1);  // "-1.250000e+07"
    size_t exponent = text.find('e');
    Wide wide = Of(*Parse(text.substr(0, exponent)), digits - 1);
    wide.Scale -= std::atoi(&text[exponent + 1]);
    if (wide.Scale < 0) {
      wide.Value *= Power(-wide.Scale);
      wide.Scale = 0;
    }
    while (wide.Scale > 0 && wide.Value % 10 == 0) {
      wide.Value /= 10;
      --wide.Scale;
    }
    return wide;
  }
  Decimal Rounded() const {
    bool negative = Value < 0;
    Digits value = negative ? -Value : Value;
    const Digits limit = Digits(1) << 96;
    int surplus = std::max(0, Scale - 28);
    while (value / Power(surplus) >= limit) ++surplus;
    for (;; ++surplus) {
      Digits unit = Power(surplus), rounded = value / unit, rest = value % unit * 2;
      if (rest > unit || (rest == unit && rounded % 2 == 1)) ++rounded;
      if (rounded >= limit) continue;
      if (surplus > Scale) throw std::overflow_error("a decimal number with too many digits");
      Decimal result(negative && rounded > 0, uint64_t(rounded));
      result._high = uint32_t(rounded >> 64);
      result._scale = uint8_t(Scale - surplus);
      return result;
    }
  }
};

Decimal::Decimal(float value) : Decimal(Wide::FromReal(value, 7).Rounded()) {}
Decimal::Decimal(double value) : Decimal(Wide::FromReal(value, 15).Rounded()) {}

std::optional<Decimal> Decimal::Parse(std::string_view text) {
  bool negative = text.starts_with('-');
  if (negative || text.starts_with('+')) text.remove_prefix(1);
  size_t point = text.find('.'), digits = text.size() - (point != text.npos);
  if (digits == 0 || digits > 60) return std::nullopt;

  Wide wide{0, point == text.npos ? 0 : int(text.size() - point - 1)};
  for (size_t i = 0; i < text.size(); ++i) {
    if (i == point) continue;
    if (text[i] < '0' || text[i] > '9') return std::nullopt;
    wide.Value = wide.Value * 10 + (text[i] - '0');
  }
  if (negative) wide.Value = -wide.Value;
  try {
    return wide.Rounded();
  } catch (const std::overflow_error&) { return std::nullopt; }
}

std::string Decimal::ToString() const {
  std::string text;
  auto rest = Wide::Of(*this, _scale).Value;
  if (_negative) rest = -rest;
  for (int digit = 0; rest > 0 || digit <= _scale; ++digit, rest /= 10) {
    if (digit > 0 && digit == _scale) text += '.';
    text += char('0' + int(rest % 10));
  }
  if (_negative) text += '-';
  return {text.rbegin(), text.rend()};
}

int64_t Decimal::ToWhole() const {
  using Limits = std::numeric_limits<int64_t>;
  auto whole = Wide::Of(*this, _scale).Value / Wide::Power(_scale);
  return whole < Limits::min() ? Limits::min() : whole > Limits::max() ? Limits::max() : int64_t(whole);
}

double Decimal::ToDouble() const { return std::stod(ToString()); }

Decimal operator+(Decimal a, Decimal b) {
  int scale = std::max(a._scale, b._scale);
  return Decimal::Wide{Decimal::Wide::Of(a, scale).Value + Decimal::Wide::Of(b, scale).Value, scale}.Rounded();
}
Decimal operator*(Decimal a, Decimal b) {
  auto left = Decimal::Wide::Of(a, a._scale), right = Decimal::Wide::Of(b, b._scale);
  return Decimal::Wide{left.Value * right.Value, left.Scale + right.Scale}.Rounded();
}
std::strong_ordering operator<=>(Decimal a, Decimal b) {
  int scale = std::max(a._scale, b._scale);
  auto left = Decimal::Wide::Of(a, scale).Value, right = Decimal::Wide::Of(b, scale).Value;
  return left < right   ? std::strong_ordering::less
         : left > right ? std::strong_ordering::greater
                        : std::strong_ordering::equal;
}
