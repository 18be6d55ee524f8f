/*
 * Splits the compiler's list of template arguments into names, pairs each with the value its
 * position stands for, and sorts the pairs. Both lookups scan that list. The names are views into
 * the compiler's text.
 */
#include "engine/core/enum_names.hpp"

#include <algorithm>

EnumNames::EnumNames(std::string_view text, int bits, bool isSigned) {
  text.remove_prefix(text.find("V = ") + 4);
  text = text.substr(1, text.rfind(text.front() == '<' ? '>' : '}') - 1);
  for (int64_t i = 0; !text.empty(); ++i) {
    size_t end = 0;  // the next comma, but not one of `Pool<int, 3>::Kind::Free`
    for (int depth = 0; end < text.size() && (depth > 0 || text[end] != ','); ++end)
      depth += (text[end] == '<') - (text[end] == '>');
    std::string_view name = text.substr(0, end);
    text.remove_prefix(std::min(end + 2, text.size()));
    name.remove_prefix(name.rfind(':') + 1);
    if (name.find(')') != name.npos) continue;  // "(Facing)9": no enumerator has this value

    // Positions 0 to 128 hold -1 to 127; single bits follow, so position 129 is 1 << 7, or 128.
    int64_t value = i <= 128 ? i - 1 : int64_t(1) << (i - 129 + 7);
    int unused = 64 - bits;
    // Cuts the value to the enumeration's width: in 8 bits, -1 becomes 255 if unsigned, and 128
    // becomes -128 if signed.
    value = isSigned ? value << unused >> unused : int64_t(uint64_t(value) << unused >> unused);
    _all.push_back({value, name});
  }
  std::ranges::sort(_all, {}, [](auto& one) { return uint64_t(one.Value); });
}

std::string_view EnumNames::NameOf(int64_t value) const {
  for (auto& one : _all)
    if (one.Value == value) return one.Name;
  return {};
}

std::optional<int64_t> EnumNames::ValueOf(std::string_view name) const {
  for (auto& one : _all)
    if (one.Name == name) return one.Value;
  return std::nullopt;
}
