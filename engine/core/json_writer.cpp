#include "engine/core/json_writer.hpp"

#include <algorithm>
#include <bit>
#include <cmath>
#include <cstdint>

static_assert(std::endian::native == std::endian::little);

namespace {
constexpr uint64_t Each = 0x0101010101010101;

// Finds the bytes that need an escape: the lowest set bit is the highest bit of the first of them. Returns 0 if none
// does.
uint64_t Special(uint64_t eight) {
  auto below = [](uint64_t bytes, uint64_t limit) { return (bytes - Each * limit) & ~bytes; };
  return (below(eight, ' ') | below(eight ^ Each * '"', 1) | below(eight ^ Each * '\\', 1)) & Each * 0x80;
}

uint64_t Load8(const char* from) {
  uint64_t eight;
  std::memcpy(&eight, from, 8);
  return eight;
}

// Loads less than eight bytes, padded with blanks.
uint64_t LoadRest(const char* from, size_t count) {
  if (count == 0) return Each * ' ';
  uint64_t some = 0;
  if (count >= 4) {
    uint32_t first, last;
    std::memcpy(&first, from, 4);
    std::memcpy(&last, from + count - 4, 4);
    some = first | uint64_t(last) << (count - 4) * 8;
  } else {
    auto byte = [&](size_t i) { return uint64_t(uint8_t(from[i])) << i * 8; };
    some = byte(0) | byte(count / 2) | byte(count - 1);
  }
  return some | Each * ' ' << count * 8;
}

char* Escape(char c, char* to) {
  constexpr std::string_view Known = "\"\"\\\\\bb\ff\nn\rr\tt";
  *to++ = '\\';
  for (size_t i = 0; i < Known.size(); i += 2)
    if (Known[i] == c) {
      *to = Known[i + 1];
      return to + 1;
    }
  for (char digit : {'u', '0', '0', char('0' + (c >> 4)), "0123456789abcdef"[c & 15]}) *to++ = digit;
  return to;
}
}  // namespace

void JsonWriter::Grow(size_t bytes) {
  const size_t used = Size(), size = std::max<size_t>({used + bytes, _buffer.size() * 2, 1 << 10});
  std::string larger;
  larger.resize_and_overwrite(size, [&](char* to, size_t) {
    if (used) std::memcpy(to, _buffer.data(), used);
    return size;  // nobody reads the rest before it is written
  });
  _buffer = std::move(larger);
  _end = _buffer.data() + used;
  _limit = _buffer.data() + size;
}

void JsonWriter::Quote(std::string_view text) {
  Reserve(text.size() + 3);
  Separate();
  char* to = _end;  // a copy, since the compiler must assume that these writes could change this object
  *to++ = '"';
  const char *from = text.data(), *last = from + text.size();
  while (from < last) {  // copies eight bytes at a time; those after an escape are overwritten
    const size_t count = std::min<size_t>(8, size_t(last - from));
    const uint64_t eight = count == 8 ? Load8(from) : LoadRest(from, count), special = Special(eight);
    std::memcpy(to, &eight, 8);
    if (!special) {
      from += count;
      to += count;
      continue;
    }
    const size_t clean = size_t(std::countr_zero(special)) / 8;
    _end = Escape(from[clean], to + clean);
    from += clean + 1;
    Reserve(size_t(last - from) + 3);
    to = _end;
  }
  *to++ = '"';
  _end = to;
}

JsonWriter& JsonWriter::Raw(std::string_view json) {
  Reserve(json.size());
  Separate();
  std::memcpy(_end, json.data(), json.size());
  _end += json.size();
  _comma = true;
  return *this;
}

JsonWriter& JsonWriter::Value(double number) {
  if (!std::isfinite(number)) return Raw("null");
  char digits[32];
  return Raw({digits, std::to_chars(digits, std::end(digits), number).ptr});
}
JsonWriter& JsonWriter::Value(float number) {
  if (!std::isfinite(number)) return Raw("null");
  char digits[32];
  return Raw({digits, std::to_chars(digits, std::end(digits), number).ptr});
}
