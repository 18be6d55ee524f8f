// Names of enumerators, as the compiler knows them: for messages, and for files that name them.
// Only for `enum class` types with values from 0 to 127.
#pragma once
#include <array>
#include <cstddef>
#include <optional>
#include <string_view>
#include <type_traits>
#include <utility>

namespace EnumNames {
template <auto Value>
constexpr auto NameOf() {
  std::string_view text =
      __PRETTY_FUNCTION__;  // ends in "[Value = Facing::PosX]", or in "(Facing)9]" for no enumerator
  text = text.substr(text.rfind('=') + 2);
  text.remove_suffix(1);
  return text.front() == '(' ? std::string_view() : text.substr(text.rfind(':') + 1);
}

template <class E>
constexpr auto Table = []<size_t... I>(std::index_sequence<I...>) {
  return std::array{NameOf<E(I)>()...};
}(std::make_index_sequence<128>());
}  // namespace EnumNames

// Empty for a value that is no enumerator.
template <class E>
  requires std::is_scoped_enum_v<E>
constexpr std::string_view EnumName(E value) {
  auto index = size_t(value);
  return index < EnumNames::Table<E>.size() ? EnumNames::Table<E>[index] : std::string_view();
}

template <class E>
  requires std::is_scoped_enum_v<E>
constexpr std::optional<E> EnumNamed(std::string_view name) {
  if (!name.empty())
    for (size_t i = 0; i < EnumNames::Table<E>.size(); ++i)
      if (EnumNames::Table<E>[i] == name) return E(i);
  return std::nullopt;
}
