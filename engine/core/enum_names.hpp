// Names of enumerators, taken from the compiler: for files, messages and the console. An enumeration needs no code for
// this. It must be scoped, with values from -1 to 127. Enumerations with an operator| are flags, which may have any
// single bit.
#pragma once
#include <cstdint>
#include <optional>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

class EnumNames {
 public:
  struct Enumerator {
    int64_t Value;
    std::string_view Name;
  };
  EnumNames(std::string_view compilersText, int bits, bool isSigned);

  const std::vector<Enumerator>& All() const { return _all; }  // sorted by value, as unsigned numbers
  std::string_view NameOf(int64_t value) const;                // empty for a value that is no enumerator
  std::optional<int64_t> ValueOf(std::string_view name) const;

  template <class E> static const EnumNames& Of();

 private:
  std::vector<Enumerator> _all;
};

template <class E>
concept FlagsEnum = std::is_enum_v<E> && requires(E a) {
  { a | a } -> std::same_as<E>;
};

namespace Detail {
// The compiler's name for this function lists the enumerators: "V = <(Facing)-1, Facing::PosZ, …>".
template <class E, E... V> const char* EnumeratorsAsText() { return __PRETTY_FUNCTION__; }
template <class E, int... I, int... Bit>
const char* EnumeratorsAsText(std::integer_sequence<int, I...>, std::integer_sequence<int, Bit...>) {
  return EnumeratorsAsText<E, E(-1), E(I)..., E(1ll << (7 + Bit))...>();
}
}  // namespace Detail

template <class E> const EnumNames& EnumNames::Of() {
  constexpr int highBits = FlagsEnum<E> ? int(sizeof(E)) * 8 - 7 : 0;
  static const EnumNames names(
      Detail::EnumeratorsAsText<E>(std::make_integer_sequence<int, 128>(), std::make_integer_sequence<int, highBits>()),
      int(sizeof(E)) * 8, E(-1) < E(0));
  return names;
}

// Returns the enumerator's name, or an empty text for a value that is no enumerator.
template <class E>
  requires std::is_scoped_enum_v<E>
std::string_view EnumName(E value) {
  return EnumNames::Of<E>().NameOf(int64_t(value));
}

template <class E>
  requires std::is_scoped_enum_v<E>
std::optional<E> EnumNamed(std::string_view name) {
  auto value = EnumNames::Of<E>().ValueOf(name);
  return value ? std::optional(E(*value)) : std::nullopt;
}
