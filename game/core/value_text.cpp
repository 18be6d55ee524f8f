/*
 * Turns single values and small records into save texts and back. A ToValueText overload here
 * builds its text in the caller's room or returns a literal, so the view may be good only until
 * the room is used again or ends. A FromValueText overload for a single value trims blanks and
 * assigns only after parsing has worked; otherwise Refuse throws, except for a TimeSpan. Numbers
 * pass through ToNumber, dates and spans through a Scanner that eats the text from the front.
 * FieldsFromText fills a record field by field, so the fields before a refused one have already
 * changed.
 */
#include "game/core/value_text.hpp"

#include <simdjson.h>

#include <charconv>
#include <cmath>

namespace {

// Quotes at most 40 characters, so that a long record doesn't fill the message.
[[noreturn]] void Refuse(std::string_view text, const char* what) {
  throw std::invalid_argument(fmt::format("\"{}\" is no {}", text.substr(0, 40), what));
}

std::string_view Trimmed(std::string_view text) {
  constexpr std::string_view Blanks = " \t\r\n\v\f";
  const size_t first = text.find_first_not_of(Blanks);
  return first == text.npos ? "" : text.substr(first, text.find_last_not_of(Blanks) + 1 - first);
}

std::string_view Put(std::string_view text, TextRoom& room) {
  room.clear();
  room.append(text);
  return {room.data(), room.size()};
}

// The longest int64_t takes 20 characters, so 24 always suffice. The room keeps its size of 24
// afterwards; only the returned view knows where the number ends.
template <class T> std::string_view NumberToText(T value, TextRoom& room) {
  room.resize(24);
  return {room.data(), std::to_chars(room.data(), room.data() + 24, value).ptr};
}

// Drops trailing zeros and changes to an exponent for large and small values: with 7 digits,
// 12345678 becomes 1.234568E+07. The words for NaN and infinity can be written, but ToNumber
// refuses them on the way back.
template <class T> std::string_view RealToText(T value, int digits, TextRoom& room) {
  if (std::isnan(value)) return "NaN";
  if (std::isinf(value)) return value > 0 ? "Infinity" : "-Infinity";
  room.clear();
  fmt::format_to(fmt::appender(room), "{:.{}G}", value, digits);
  return {room.data(), room.size()};
}

// A fast path for the most common numbers in saves, with the same result. Returns an empty text for all others.
std::string_view UsualToText(float value, TextRoom& room) {
  constexpr double Powers[] = {1, 1e1, 1e2, 1e3, 1e4, 1e5, 1e6, 1e7, 1e8, 1e9, 1e10, 1e11};
  const double size = std::abs(double(value));
  // Minus zero fails the range test below and so gets its sign from RealToText.
  if (size == 0 && !std::signbit(value)) return "0";
  // The negated form also catches NaN, for which every comparison is false. It must come before
  // the cast to int, which is undefined for values that don't fit.
  if (!(size >= 1e-4 && size < 1e6)) return {};
  if (const int whole = int(value); whole == value) return NumberToText(whole, room);
  // The first loop raises the decimals for values below 1, the second lowers them from 10 upwards:
  // 123.456 ends with 4, which makes 1234560 of it. The test for 6 in the second loop keeps its
  // index from becoming negative.
  int decimals = 6;  // becomes the number of decimals that gives 7 significant digits
  while (size * Powers[decimals] < 1e6) ++decimals;
  while (decimals <= 6 && size >= Powers[7 - decimals]) --decimals;
  const double all = size * Powers[decimals];
  uint32_t number = uint32_t(all);
  const double rest = all - number;
  if (std::abs(rest - 0.5) < 1e-6) return {};  // the product isn't exact enough to say which way to round
  number += rest > 0.5;
  // Drops trailing zeros as RealToText does: 1234560 with 4 decimals becomes 123456 with 3.
  for (; decimals > 0 && number % 10 == 0; --decimals) number /= 10;

  room.resize(24);
  char *const end = room.data() + 24, *to = end;
  // Writes from the back, because division yields the last digit first. The loop goes on after the
  // number is used up until there is a digit before the point: 5 with 2 decimals becomes 0.05.
  for (int digit = 0; number > 0 || digit <= decimals; ++digit, number /= 10) {
    // A value like 10.000001 rounds to 10.00000 and has lost all its decimals by now, so it gets
    // no point.
    if (digit == decimals && digit > 0) *--to = '.';
    *--to = char('0' + number % 10);
  }
  if (value < 0) *--to = '-';
  return {to, end};
}

// std::from_chars takes neither blanks nor a plus, so both are removed first. "+-5" keeps its plus
// and fails, instead of passing as -5. Leftover characters and numbers out of range give nullopt.
template <class T> std::optional<T> ToNumber(std::string_view text) {
  text = Trimmed(text);
  if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
  T value{};
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
  if constexpr (std::is_floating_point_v<T>)
    if (!std::isfinite(value)) return std::nullopt;  // NaN and infinity would spread to all results
  return value;
}
template <class T> void NumberFromText(std::string_view text, T& value, const char* what) {
  auto number = ToNumber<T>(text);
  if (!number) Refuse(text, what);
  value = *number;
}

// Parses a text from its beginning.
struct Scanner {
  std::string_view Rest;
  // Leaves the text alone if the character doesn't match, so it also serves as a test for optional
  // parts.
  bool Take(char c) {
    if (!Rest.starts_with(c)) return false;
    Rest.remove_prefix(1);
    return true;
  }
  // Digits stay consumed even if there are too few of them, so a caller can't try another form
  // afterwards. No caller asks for more than 8, which keeps the int from overflowing.
  std::optional<int> Digits(size_t least, size_t most) {
    size_t count = 0;
    int number = 0;
    while (count < Rest.size() && count < most && Rest[count] >= '0' && Rest[count] <= '9')
      number = number * 10 + (Rest[count++] - '0');
    Rest.remove_prefix(count);
    if (count < least) return std::nullopt;
    return number;
  }
  // Fills up to seven places, as a tick is a ten-millionth of a second: "5" is one digit, is
  // multiplied by ten six times and gives 5000000. An eighth digit stays in Rest and spoils the
  // whole text.
  std::optional<int> Fraction() {  // of a second, in ticks
    const size_t length = Rest.size();
    auto number = Digits(1, 7);
    for (size_t i = length - Rest.size(); number && i < 7; ++i) *number *= 10;
    return number;
  }
};

// Takes the last digit only, so callers just divide: 2024 / 10 is 202 and gives '2'.
constexpr char Digit(int number) { return char('0' + number % 10); }

std::optional<DateTime> ToDate(std::string_view text) {
  Scanner scan{text};
  // The parts of the time start at zero, so a date alone means midnight. A part that is begun but
  // can't be read becomes nullopt, which the common test after the parsing finds.
  std::optional<int> year, month, day, hour = 0, minute = 0, second = 0, ticks = 0;
  if (text.find('-') == 4) {  // 2024-03-05T18:30:00
    year = scan.Digits(4, 4);
    scan.Take('-');
    month = scan.Digits(1, 2);
    if (!scan.Take('-')) return std::nullopt;
    day = scan.Digits(1, 2);
  } else {  // 03/05/2024 18:30:00
    month = scan.Digits(1, 2);
    if (!scan.Take('/')) return std::nullopt;
    day = scan.Digits(1, 2);
    if (!scan.Take('/')) return std::nullopt;
    year = scan.Digits(4, 4);
  }
  if (scan.Take(' ') || scan.Take('T')) {
    hour = scan.Digits(1, 2);
    if (!scan.Take(':')) return std::nullopt;
    minute = scan.Digits(2, 2);
    if (scan.Take(':')) second = scan.Digits(2, 2);
    if (scan.Take('.')) ticks = scan.Fraction();
  }
  const bool utc = scan.Take('Z');
  if (!scan.Rest.empty() || !year || !month || !day || !hour || !minute || !second || !ticks) return std::nullopt;
  // The scanner only counts digits, so a month 13 gets this far. If DateTime rejects the numbers
  // with std::out_of_range, the text counts as unreadable like any other.
  try {
    DateTime date(*year, *month, *day, *hour, *minute, *second, 0, utc ? DateTimeKind::Utc : DateTimeKind::Unspecified);
    return date + TimeSpan(*ticks);
  } catch (const std::out_of_range&) { return std::nullopt; }
}

std::optional<TimeSpan> ToSpan(std::string_view text) {
  Scanner scan{text};
  const bool negative = scan.Take('-');
  std::optional<int> days = 0, hours = 0, minutes = 0, seconds = 0, ticks = 0;
  auto first = scan.Digits(1, 8);
  // A first number that stands alone or before a point means days, otherwise hours: "5" is five
  // days, "1.02:03" is a day, two hours and three minutes, and "02:03" has no days.
  if (scan.Rest.empty() || scan.Take('.')) {
    days = first;
    if (!scan.Rest.empty()) hours = scan.Digits(1, 2);
  } else {
    hours = first;
  }
  if (scan.Take(':')) minutes = scan.Digits(1, 2);
  if (scan.Take(':')) seconds = scan.Digits(1, 2);
  // Only a third colon shows that the first number meant days, so all parts move up by one:
  // "1:02:03:04" was read as 1 hour, 2 minutes and 3 seconds, and becomes 1 day, 02:03:04.
  if (scan.Take(':')) {
    days = hours;
    hours = minutes;
    minutes = seconds;
    seconds = scan.Digits(1, 2);
  }
  if (scan.Take('.')) ticks = scan.Fraction();
  if (!scan.Rest.empty() || !days || !hours || !minutes || !seconds || !ticks) return std::nullopt;
  if (*days > 10'675'199 || *hours > 23 || *minutes > 59 || *seconds > 59) return std::nullopt;
  // The greatest span is 10675199 days and 02:48:05.4775807, so the day limit alone doesn't
  // prevent an overflow. With 128 bits, the narrowing test below can detect it. The sign comes
  // before that test because the least int64_t has no positive counterpart.
  __int128 all = __int128(*days) * TimeSpan::TicksPerDay + *hours * TimeSpan::TicksPerHour +
                 *minutes * TimeSpan::TicksPerMinute + *seconds * TimeSpan::TicksPerSecond + *ticks;
  if (negative) all = -all;
  if (all != int64_t(all)) return std::nullopt;
  return TimeSpan(int64_t(all));
}

}  // namespace

std::string_view ToValueText(bool value, TextRoom&) { return value ? "True" : "False"; }
std::string_view ToValueText(int value, TextRoom& room) { return NumberToText(value, room); }
std::string_view ToValueText(int64_t value, TextRoom& room) { return NumberToText(value, room); }
std::string_view ToValueText(float value, TextRoom& room) {
  const std::string_view usual = UsualToText(value, room);
  return usual.empty() ? RealToText(value, 7, room) : usual;
}
std::string_view ToValueText(double value, TextRoom& room) { return RealToText(value, 15, room); }
// The copy in the room makes the view independent of how long the result of ToString lives.
std::string_view ToValueText(Decimal value, TextRoom& room) { return Put(value.ToString(), room); }

// Writes the month first, the form that ToDate expects when no dash follows the year. The array
// has no terminating zero, so its size gives the length.
std::string_view ToValueText(DateTime date, TextRoom& room) {
  const int year = date.Year(), month = date.Month(), day = date.Day();
  const int hour = date.Hour(), minute = date.Minute(), second = date.Second();
  const char text[] = {Digit(month / 10),
                       Digit(month),
                       '/',
                       Digit(day / 10),
                       Digit(day),
                       '/',
                       Digit(year / 1000),
                       Digit(year / 100),
                       Digit(year / 10),
                       Digit(year),
                       ' ',
                       Digit(hour / 10),
                       Digit(hour),
                       ':',
                       Digit(minute / 10),
                       Digit(minute),
                       ':',
                       Digit(second / 10),
                       Digit(second)};
  return Put({text, sizeof text}, room);
}

std::string_view ToValueText(TimeSpan span, TextRoom& room) {
  // Negates as unsigned, since the least int64_t can't be negated as a signed number.
  uint64_t ticks = span.Ticks() < 0 ? 0 - uint64_t(span.Ticks()) : uint64_t(span.Ticks());
  const uint64_t fraction = ticks % TimeSpan::TicksPerSecond, seconds = ticks / TimeSpan::TicksPerSecond;
  Put(span.Ticks() < 0 ? "-" : "", room);
  auto out = fmt::appender(room);
  // Days appear only from one day on: 93784 seconds become "1.02:03:04". The fraction below keeps
  // its leading zeros, because Scanner::Fraction derives the value from the number of digits.
  if (seconds >= 86'400) fmt::format_to(out, "{}.", seconds / 86'400);
  fmt::format_to(out, "{:02}:{:02}:{:02}", seconds / 3600 % 24, seconds / 60 % 60, seconds % 60);
  if (fraction) fmt::format_to(out, ".{:07}", fraction);
  return {room.data(), room.size()};
}

std::string_view ToValueText(const Guid& value, TextRoom& room) {
  const auto digits = value.Characters();
  Put("\"", room);
  room.append(digits);
  room.push_back('"');
  return {room.data(), room.size()};
}

void FromValueText(std::string_view text, bool& value) {
  // Six characters are one more than "false" has, so "falsehood" still differs from it after the
  // cut.
  std::string word(Trimmed(text).substr(0, 6));
  for (char& c : word) c |= 0x20;  // turns letters into lower case
  if (word != "true" && word != "false") Refuse(text, "yes or no");
  value = word == "true";
}
std::optional<int> ParseInt(std::string_view text) { return ToNumber<int>(text); }
// "1.0" is refused for whole numbers, because parsing stops at the point and leaves a rest.
void FromValueText(std::string_view text, int& value) { NumberFromText(text, value, "whole number in range"); }
void FromValueText(std::string_view text, int64_t& value) { NumberFromText(text, value, "whole number in range"); }
void FromValueText(std::string_view text, float& value) { NumberFromText(text, value, "number in range"); }
void FromValueText(std::string_view text, double& value) { NumberFromText(text, value, "number in range"); }
void FromValueText(std::string_view text, Decimal& value) {
  auto amount = Decimal::Parse(Trimmed(text));
  if (!amount) Refuse(text, "amount in range");
  value = *amount;
}
void FromValueText(std::string_view text, DateTime& value) {
  auto date = ToDate(Trimmed(text));
  if (!date) Refuse(text, "date");
  value = *date;
}
void FromValueText(std::string_view text, TimeSpan& value) { value = ToSpan(Trimmed(text)).value_or(TimeSpan()); }
void FromValueText(std::string_view text, Guid& value) {
  std::string_view quoted = Trimmed(text);
  // A lone quotation mark must not count as both the opening and the closing one.
  const bool isQuoted = quoted.size() > 2 && quoted.front() == '"' && quoted.back() == '"';
  auto guid = isQuoted ? Guid::Parse(quoted.substr(1, quoted.size() - 2)) : std::nullopt;
  if (!guid) Refuse(text, "identity in quotation marks");
  value = *guid;
}

std::string_view FieldsToText(std::span<const ValueField> fields, TextRoom& room) {
  auto add = [&](std::string_view text) { room.append(text); };
  room.clear();
  for (auto& [name, place] : fields) {
    // The first field also writes the opening brace, so the list needs at least one field. Names
    // aren't escaped and must not contain quotation marks or backslashes.
    add(room.size() == 0 ? "{\"" : ",\"");
    add(name);
    add("\":");
    // Stays empty for a bool or null, so the last add of the loop then appends nothing.
    char digits[24], *end = digits;
    if (auto* yes = std::get_if<bool*>(&place)) add(**yes ? "true" : "false");
    if (auto* whole = std::get_if<int*>(&place)) end = std::to_chars(digits, std::end(digits), **whole).ptr;
    if (auto* real = std::get_if<float*>(&place)) {
      // Without a precision, std::to_chars writes the shortest text that reads back as the same
      // float, where a single float value gets only 7 digits.
      if (std::isfinite(**real))
        end = std::to_chars(digits, std::end(digits), **real).ptr;
      else
        add("null");  // JSON has no NaN or infinity
    }
    add({digits, end});
  }
  add("}");
  return {room.data(), room.size()};
}

void FieldsFromText(std::string_view text, std::span<const ValueField> fields) {
  // The parser keeps its buffers for the next call on this thread. The elements point into it, so
  // none may be used after another parse.
  thread_local simdjson::dom::parser parser;
  simdjson::dom::object object;
  // An error code other than zero covers both broken JSON and an outermost value that isn't an
  // object.
  if (parser.parse(text.data(), text.size()).get(object)) Refuse(text, "record");
  for (auto& [name, place] : fields) {
    simdjson::dom::element found;
    // A null counts as missing, so a float that was written as null keeps the value it has.
    if (object.at_key(name).get(found) || found.is_null()) continue;
    bool taken = false;
    if (auto* yes = std::get_if<bool*>(&place)) taken = !found.get(**yes);
    if (auto* real = std::get_if<float*>(&place)) {
      double number = 0;
      taken = !found.get(number) && std::abs(number) <= std::numeric_limits<float>::max();
      if (taken) **real = float(number);
    }
    if (auto* whole = std::get_if<int*>(&place)) {
      int64_t number = 0;
      // A number that changes in the cast doesn't fit: 3000000000 is refused. So is 2.5, which get
      // doesn't deliver as an integer.
      taken = !found.get(number) && number == int(number);
      if (taken) **whole = int(number);
    }
    if (!taken) Refuse(text, "such record");
  }
}
