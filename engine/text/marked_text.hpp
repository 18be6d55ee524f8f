// Separates a text from its tags: the plain characters, and the look that the tags give to each of them.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/color.hpp"

struct CharacterLook {
  std::optional<Color32> Tint;  // replaces the text's colour, not its opacity
  uint8_t Alpha = 255;          // factor for the text's opacity
  float Size = 1;               // factor for the text's size
  bool Bold = false, Italic = false, Underlined = false, Struck = false;
  std::optional<Color32> StrikeTint, Mark;
  int Link = -1, Sprite = -1;  // indices into Names, or -1
  friend bool operator==(const CharacterLook&, const CharacterLook&) = default;
};

struct MarkedText {
  std::u32string Characters;     // without tags; each sprite is one character, U+FFFC
  std::vector<uint32_t> Bytes;   // the offset of each character in the source, followed by the source's length
  std::vector<uint16_t> LookOf;  // for each character, an index into Looks
  std::vector<CharacterLook> Looks;
  std::vector<std::string> Names;  // of links and sprites

  void Read(std::string_view source, bool tags);  // if `tags` is false, tags are shown as text
  const CharacterLook& Look(size_t character) const { return Looks[LookOf[character]]; }
  std::string Plain() const;  // the characters without the sprites
};
constexpr char32_t SpriteCharacter = 0xFFFC;
