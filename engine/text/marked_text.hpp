// A text without its tags, and what they say about each character.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/color.hpp"

struct CharacterLook {
  std::optional<Color32> Tint;  // instead of the text's own; it keeps its opacity
  uint8_t Alpha = 255;          // times that
  float Size = 1;               // times the text's
  bool Bold = false, Italic = false, Underlined = false, Struck = false;
  std::optional<Color32> StrikeTint, Mark;
  int Link = -1, Sprite = -1;  // among the names
  friend bool operator==(const CharacterLook&, const CharacterLook&) = default;
};

struct MarkedText {
  std::u32string Characters;     // a sprite is U+FFFC
  std::vector<uint32_t> Bytes;   // where each character begins in the source, and last the source's end
  std::vector<uint16_t> LookOf;  // each character
  std::vector<CharacterLook> Looks;
  std::vector<std::string> Names;  // of links and sprites

  void Read(std::string_view source, bool tags);  // without tags every character stands for itself
  const CharacterLook& Look(size_t character) const { return Looks[LookOf[character]]; }
  std::string Plain() const;  // without sprites
};
constexpr char32_t SpriteCharacter = 0xFFFC;
