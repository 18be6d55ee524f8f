// A 16-byte identifier. Files and saves hold it as lower-case text with hyphens.
#pragma once
#include <array>
#include <compare>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

class Guid {
 public:
  constexpr Guid() = default;                                                // all zeros: "none"
  constexpr explicit Guid(std::array<uint8_t, 16> bytes) : _bytes(bytes) {}  // in the order of the text

  // Reads every standard form: with or without hyphens, in braces or parentheses, as groups of 0x numbers in braces;
  // in either letter case, with white space around it.
  static std::optional<Guid> Parse(std::string_view text);
  static Guid New();                           // random, version 4
  static Guid FromText(std::string_view any);  // a hash: the same Guid for the same text

  std::string ToString() const;
  std::string ToDigits() const;             // the same without hyphens, for a few keys and ids
  std::array<char, 36> Characters() const;  // the text of ToString, without allocating
  constexpr bool IsEmpty() const { return *this == Guid(); }
  constexpr explicit operator bool() const { return !IsEmpty(); }
  constexpr const std::array<uint8_t, 16>& Bytes() const { return _bytes; }

  friend constexpr bool operator==(const Guid&, const Guid&) = default;
  friend constexpr auto operator<=>(const Guid&, const Guid&) = default;

 private:
  std::array<uint8_t, 16> _bytes{};
};

template <> struct std::hash<Guid> {
  size_t operator()(const Guid& guid) const noexcept;
};
