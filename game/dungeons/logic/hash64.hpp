// Seeds made from text. All arithmetic wraps at 64 bits, and the same parts give the same seed on every machine.
#pragma once
#include <charconv>
#include <concepts>
#include <cstdint>
#include <string_view>

#include "engine/core/guid.hpp"

namespace Hash64 {
constexpr uint64_t FnvBasis = 0xCBF29CE484222325, FnvPrime = 0x100000001B3;

constexpr uint64_t Fnv1a(std::string_view utf8Text, uint64_t hash = FnvBasis) {
  for (char byte : utf8Text) hash = (hash ^ uint8_t(byte)) * FnvPrime;
  return hash;
}

// These add the bytes of a value to a hash. Numbers and the first three fields of a GUID are little-endian.
constexpr uint64_t WithByte(uint64_t hash, uint8_t byte) { return (hash ^ byte) * FnvPrime; }
constexpr uint64_t WithNumber(uint64_t hash, int64_t number) {
  for (int shift = 0; shift < 64; shift += 8) hash = WithByte(hash, uint8_t(uint64_t(number) >> shift));
  return hash;
}
constexpr uint64_t WithGuid(uint64_t hash, const Guid& guid) {
  for (size_t place : {3, 2, 1, 0, 5, 4, 7, 6, 8, 9, 10, 11, 12, 13, 14, 15})
    hash = WithByte(hash, guid.Bytes()[place]);
  return hash;
}

constexpr double Unit(uint64_t hash) { return double(hash >> 11) * 0x1p-53; }  // from 0 to below 1

constexpr uint64_t Mix(uint64_t z) {
  z = (z ^ z >> 30) * 0xBF58476D1CE4E5B9;
  z = (z ^ z >> 27) * 0x94D049BB133111EB;
  return z ^ z >> 31;
}

// Hashes one part after the other as if they were one text, joined with U+001F. Numbers are hashed as decimal text,
// GUIDs as lower-case text with hyphens.
class Parts {
 public:
  constexpr Parts& Add(std::string_view text) {
    if (!_first) _hash = Fnv1a("\x1F", _hash);
    _first = false;
    _hash = Fnv1a(text, _hash);
    return *this;
  }

  template <std::integral Number>
  requires(sizeof(Number) >= sizeof(int))  // rejects char and bool, which are hardly meant as numbers
      Parts& Add(Number number) {
    char text[20];
    return Add({text, std::to_chars(text, text + sizeof text, number).ptr});
  }

  Parts& Add(const Guid& guid) {
    auto text = guid.Characters();
    return Add({text.data(), text.size()});
  }

  constexpr uint64_t Hash() const { return Mix(_hash); }

 private:
  uint64_t _hash = FnvBasis;
  bool _first = true;
};

template <class... Part>
requires(sizeof...(Part) > 0) constexpr uint64_t Of(const Part&... parts) {
  Parts all;
  (all.Add(parts), ...);
  return all.Hash();
}
}  // namespace Hash64
