/*
 * Turns numbers into decimal digits and writes them by a pattern and the rules of a culture.
 * Digits holds 0.ddd times a power of ten, so a percentage only moves _point, and rounding looks
 * at decimal digits, not at a binary fraction. Trim gives zero a single form, without digits or
 * sign, which the writer tests for. AppendNumber copies the number into a NumberWriter, whose
 * Write handles the named formats and leaves other patterns to WriteBy; both round before they
 * write a sign or a digit.
 */
#include "engine/localisation/number_format.hpp"

#include <charconv>

Digits::Digits(bool negative, uint64_t whole) : _negative(negative) {
  auto end = std::to_chars(_digits, std::end(_digits), whole).ptr;
  // 12300 has _point 5 and, once trimmed, the digits 123.
  _point = int16_t(end - _digits);
  _count = int8_t(_point);
  Trim();
}
Digits::Digits(float value) { Take(double(value), 7); }
Digits::Digits(double value) { Take(value, 15); }

void Digits::Take(double value, int count) {
  _negative = std::signbit(value);
  if (!std::isfinite(value)) {
    _kind = std::isnan(value) ? NoNumber : Infinite;
    return;
  }
  char text[32];
  // The precision counts the digits behind the first one, hence count - 1. 0.285 comes out as 2.85
  // with zeros and "e-01": the digits are 285, the power is -1, and _point becomes 0.
  auto end = std::to_chars(text, std::end(text), std::abs(value), std::chars_format::scientific, count - 1).ptr;
  const char* exponent = std::find(text, end, 'e');
  for (const char* c = text; c != exponent; ++c)
    if (*c != '.') _digits[_count++] = *c;
  int power = 0;
  // from_chars accepts a minus but no plus, so a plus is skipped.
  std::from_chars(exponent[1] == '+' ? exponent + 2 : exponent + 1, end, power);
  _point = int16_t(power + 1);
  Trim();
}

Digits Digits::Parse(std::string_view decimal) {
  Digits all;
  if (decimal.starts_with('-')) {
    all._negative = true;
    decimal.remove_prefix(1);
  }
  bool behindPoint = false;
  for (char c : decimal) {
    if (c == '.' && !behindPoint) {
      behindPoint = true;
      continue;
    }
    if (c < '0' || c > '9') return Digits();
    // Leading zeros aren't stored, but behind the point each one lowers _point: "0.05" becomes the
    // digit 5 with _point -1. Digits before the point raise _point even when there is no room left
    // to store them.
    const bool leads = all._count == 0 && c == '0';
    if (!leads && size_t(all._count) < std::size(all._digits)) all._digits[all._count++] = c;
    if (leads ? behindPoint : !behindPoint) all._point = int16_t(all._point + (behindPoint ? -1 : 1));
  }
  all.Trim();
  return all;
}

// Without trailing zeros, a finite number is zero exactly when _count is 0. Zero also loses its
// sign here, so -0.0 is written like 0.
void Digits::Trim() {
  while (_count > 0 && _digits[_count - 1] == '0') --_count;
  if (_count == 0) {
    _point = 0;
    _negative = false;
  }
}

void Digits::RoundTo(int decimals) {
  // How many digits stay. For 9.96 with one decimal it is 2: the 6 rounds up, both nines go, and
  // the digit 1 with _point 2 is left, which is 10. If it is negative, the first digit is too far
  // behind the point to round up, and zero is left.
  const int keep = _point + decimals;
  if (keep >= _count) return;
  const bool up = keep >= 0 && _digits[keep] >= '5';
  _count = int8_t(std::max(keep, 0));
  if (up) {
    while (_count > 0 && _digits[_count - 1] == '9') --_count;
    if (_count > 0) {
      ++_digits[_count - 1];
    } else {
      _digits[_count++] = '1';
      ++_point;
    }
  }
  Trim();
}

double Digits::ToDouble() const {
  if (_kind != Finite) return _kind == NoNumber ? NAN : _negative ? -INFINITY : INFINITY;
  char text[64];
  auto end = fmt::format_to(text, "{}0.{}e{}", _negative ? "-" : "", std::string_view(_digits, size_t(_count)), _point);
  double value = 0;
  std::from_chars(text, end, value);
  return value;
}

struct NumberWriter {
  std::string& To;
  Digits Number;
  const Culture& Rules;

  // The format that one section of a pattern describes.
  struct Section {
    std::string_view Text;
    int Whole = 0, Fewest = 0, Most = 0;  // the fewest digits before the point; the fewest and the most behind it
    int Power = 0;                        // of ten, by which the number is multiplied
    bool Groups = false;
  };

  void WriteWhole(int atLeast, bool groups) {
    const int length = std::max(Number._point, int16_t(0));
    // i is the place counted leftwards from the point, so i - 1 whole digits still follow. If the
    // first group has three digits, 12345 gets its separator at i = 4, where left is 0.
    for (int i = std::max(length, atLeast); i > 0; --i) {
      const int at = Number._point - i;
      To += at >= 0 && at < Number._count ? Number._digits[at] : '0';
      const int left = i - 1 - Rules.FirstGroup;
      if (groups && i > 1 && left >= 0 && left % Rules.OtherGroups == 0) To += Rules.GroupSeparator;
    }
  }
  void WriteDecimals(int atLeast, int atMost) {
    const int length = std::min(std::max(Number._count - Number._point, atLeast), atMost);
    if (length > 0) To += Rules.DecimalPoint;
    for (int i = 0; i < length; ++i) {
      // Negative while zeros stand between the point and the first digit, as in 0.05.
      const int at = Number._point + i;
      To += at >= 0 && at < Number._count ? Number._digits[at] : '0';
    }
  }
  void Write(int wholes, int fewest, int most, bool groups) {
    Number.RoundTo(most);
    if (Number._negative) To += Rules.Minus;
    WriteWhole(wholes, groups);
    WriteDecimals(fewest, most);
  }

  // Calls `visit(character, isLiteral)` for each character of the section, except quotation marks and backslashes that
  // mark literals. Returns where the next section begins, or pattern.size() + 1 if there is none.
  static size_t Walk(std::string_view pattern, auto visit) {
    for (size_t i = 0; i < pattern.size(); ++i) {
      const char c = pattern[i];
      if (c == ';') return i + 1;
      if (c == '\\' && i + 1 < pattern.size())
        visit(pattern[++i], true);
      else if (c == '\'' || c == '"') {
        while (++i < pattern.size() && pattern[i] != c) visit(pattern[i], true);
      } else
        visit(c, false);
    }
    return pattern.size() + 1;
  }

  static Section SectionAt(std::string_view pattern, int index) {  // the first one if it is missing or empty
    std::string_view rest = pattern;
    for (int i = 0; i < index && !rest.empty(); ++i) {
      const size_t next = Walk(rest, [](char, bool) {});
      rest = next <= rest.size() ? rest.substr(next) : std::string_view();
    }
    if (rest.empty() || rest[0] == ';') rest = pattern;
    Section section;
    section.Text = rest.substr(0, Walk(rest, [](char, bool) {}) - 1);
    bool behindPoint = false, comma = false;
    Walk(section.Text, [&](char c, bool literal) {
      if (literal) return;
      // A # before the first 0 asks for no digit: "#,##0" has Whole 1, but "0,000" has 4. A comma
      // groups only if one of these places follows it before the point.
      if (c == '0' || c == '#') {
        section.Groups |= std::exchange(comma, false) && !behindPoint;
        if (behindPoint) {
          ++section.Most;
          // The last 0 decides: "0.0#" has Fewest 1 and Most 2.
          if (c == '0') section.Fewest = section.Most;
        } else if (c == '0' || section.Whole > 0)
          ++section.Whole;
      }
      if (c == ',') comma = true;
      if (c == '.') behindPoint = true;
      if (c == '%') section.Power = 2;
    });
    return section;
  }

  void WriteBy(std::string_view pattern) {
    const bool wasNegative = Number._negative;
    Section section = SectionAt(pattern, Number.IsZero() ? 2 : wasNegative ? 1 : 0);
    if (!Number.IsZero()) {
      // This comes before the rounding, so that 0.285 with "0%" rounds as 28.5 and gives 29.
      Number._point = int16_t(Number._point + section.Power);
      Number.RoundTo(section.Most);
      // With "+0;-0;0", -0.4 is therefore shown as 0 and not as -0.
      if (Number.IsZero()) section = SectionAt(pattern, 2);  // it was rounded to zero
    }
    // If the first section is used for a negative number, a minus sign comes first, and replaces a leading plus.
    const bool addsMinus = Number._negative && section.Text.data() == pattern.data();
    if (addsMinus) To += Rules.Minus;
    bool wrote = false, first = true;
    Walk(section.Text, [&](char c, bool literal) {
      const bool drops = std::exchange(first, false) && addsMinus && c == '+';
      if (!literal && (c == '0' || c == '#' || c == '.')) {
        // The first place or point writes the whole number; the later ones only described its
        // shape.
        if (std::exchange(wrote, true)) return;
        WriteWhole(section.Whole, section.Groups);
        WriteDecimals(section.Fewest, section.Most);
      } else if (!drops && (literal || c != ','))
        To += c;
    });
  }

  void Write(std::string_view pattern) {
    if (Number._kind == Digits::NoNumber) {
      To += "NaN";
      return;
    }
    if (Number._kind == Digits::Infinite) {
      To += Number._negative ? "-∞" : "∞";
      return;
    }
    int decimals = -1;
    // One letter, alone or with one or two digits behind it, can name a format. A letter that the
    // switch doesn't know still goes to WriteBy.
    const bool isNamed = !pattern.empty() && std::isalpha(uint8_t(pattern[0])) &&
                         (pattern.size() == 1 || (std::isdigit(uint8_t(pattern.back())) && pattern.size() <= 3));
    if (isNamed && pattern.size() > 1) std::from_chars(pattern.data() + 1, pattern.data() + pattern.size(), decimals);
    const int shown = decimals < 0 ? 2 : decimals;
    // Setting this bit makes an ASCII letter lower case, so "N0" works like "n0".
    switch (isNamed ? pattern[0] | 0x20 : pattern.empty() ? 'g' : 0) {
      case 'g': Write(1, 0, 40, false); return;
      case 'd': Write(std::max(decimals, 1), 0, 0, false); return;
      case 'f': Write(1, shown, shown, false); return;
      case 'n': Write(1, shown, shown, true); return;
      case 'p':
        // Zero has to keep _point 0, or "p0" would write it as "00%".
        if (!Number.IsZero()) Number._point = int16_t(Number._point + 2);
        Write(1, shown, shown, true);
        To += '%';
        return;
      default: WriteBy(pattern);
    }
  }
};

void AppendNumber(std::string& to, const Digits& number, std::string_view pattern, const Culture& culture) {
  NumberWriter{to, number, culture}.Write(pattern);
}
