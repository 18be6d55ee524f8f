/*
 * Turns the name of a colour, or a colour code, into a Color by means of a fixed table. Of asks
 * Find first and parses the text only if the table lacks it, so a name in the table wins over a
 * code. Find reports an unknown name as nullopt, while Of gives a colour for any text.
 */
#include "engine/render/palette.hpp"

#include <algorithm>
#include <utility>

namespace {
// Red is in the upper byte, blue in the lowest: 0xf0e7d6 gives 240, 231 and 214. The casts cut off
// the bits above each byte.
constexpr Color Hex(uint32_t code) { return Color::FromBytes(uint8_t(code >> 16), uint8_t(code >> 8), uint8_t(code)); }

// Most scenery is pale and warm, or green-grey: what moves or matters stands out against it.
constexpr std::pair<std::string_view, Color> Colors[]{
    {"white", Hex(0xffffff)},        {"black", Hex(0x241f28)},      {"missing", Hex(0xe86fd0)},

    {"marble", Hex(0xf0e7d6)},       {"limestone", Hex(0xdccbaa)},  {"sandstone", Hex(0xd0ac7c)},
    {"plaster", Hex(0xf4eee2)},      {"terracotta", Hex(0xc56b45)}, {"clay", Hex(0xa9573c)},
    {"wood", Hex(0x9a7350)},         {"sand", Hex(0xead6a8)},       {"earth", Hex(0xbf9a6c)},
    {"rock", Hex(0xb3a695)},         {"cliff", Hex(0x94897f)},      {"grass", Hex(0x7f9c55)},
    {"meadow", Hex(0xabac66)},       {"olive", Hex(0x8b9a5e)},      {"cypress", Hex(0x4d6a4a)},
    {"bark", Hex(0x7d6450)},         {"shallows", Hex(0x58c4c0)},   {"sea", Hex(0x1c7f9e)},

    {"skin", Hex(0xcd9f80)},         {"hair", Hex(0x4a332c)},       {"bronze", Hex(0xc8995a)},
    {"iron", Hex(0x8a8f98)},

    {"hero", Hex(0xd23a2e)},         {"hero-light", Hex(0xf6efe0)}, {"enemy", Hex(0x5b3a6e)},
    {"enemy-light", Hex(0x9d5c8f)},  {"ally", Hex(0x2f78b0)},       {"ally-light", Hex(0xdfe9ee)},
    {"interactable", Hex(0xffc53a)}, {"hazard", Hex(0xff6a2b)},
};
}  // namespace

std::optional<Color> Palette::Find(std::string_view name) {
  // Searches from the start and compares whole names, including their case. If a name were listed
  // twice, the first entry would count.
  auto found = std::ranges::find(Colors, name, &std::pair<std::string_view, Color>::first);
  return found == std::end(Colors) ? std::nullopt : std::optional(found->second);
}

Color Palette::Of(std::string_view nameOrCode) {
  if (auto named = Find(nameOrCode)) return *named;
  // The entry "missing" must stay in the table: its optional is dereferenced without a test, and
  // even when parsing succeeds, as value_or gets its argument in advance.
  return Color::Parse(nameOrCode).value_or(*Find("missing"));
}
