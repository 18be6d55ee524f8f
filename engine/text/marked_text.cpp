/*
 * Parses text with tags into characters and the looks they refer to. MarkedText::Read keeps a list
 * of open tags; whenever it changes, the current look is rebuilt from all of them, and each
 * character added stores the index of that look. The helper Read above it checks a single opening
 * tag, and what it refuses stays in the text as ordinary characters. Characters and LookOf run in
 * parallel, and Bytes has one entry more.
 */
#include "engine/text/marked_text.hpp"

#include <charconv>

#include "engine/core/utf8.hpp"
#include "engine/ui/theme/theme.hpp"

namespace {
enum class Tag : uint8_t { Color, Alpha, Size, Bold, Italic, Underline, Strike, Mark, Link, Sprite };

// An opening tag with its parsed value. What decides which of the other fields count; Name is an
// index into the list of names.
struct OpenTag {
  Tag What;
  std::optional<Color32> Tint;
  bool HasAlpha = false;
  float Size = 1;
  int Name = -1;

  // Called in the order of opening, so an inner tag overrides an outer one of the same kind.
  void Change(CharacterLook& look) const {
    switch (What) {
      case Tag::Color:
        look.Tint = Tint;
        // A color without its own alpha keeps the one set by a tag around it.
        if (HasAlpha) look.Alpha = Tint->A;
        break;
      case Tag::Alpha: look.Alpha = Tint->A; break;
      case Tag::Size: look.Size = Size; break;
      case Tag::Bold: look.Bold = true; break;
      case Tag::Italic: look.Italic = true; break;
      case Tag::Underline: look.Underlined = true; break;
      case Tag::Strike:
        look.Struck = true;
        look.StrikeTint = Tint;
        break;
      case Tag::Mark: look.Mark = Tint; break;
      case Tag::Link: look.Link = Name; break;
      case Tag::Sprite: look.Sprite = Name; break;
    }
  }
};

std::optional<Tag> TagNamed(std::string_view name) {
  static constexpr std::pair<std::string_view, Tag> all[] = {
      {"color", Tag::Color}, {"alpha", Tag::Alpha}, {"size", Tag::Size}, {"b", Tag::Bold},    {"i", Tag::Italic},
      {"u", Tag::Underline}, {"s", Tag::Strike},    {"mark", Tag::Mark}, {"link", Tag::Link}, {"sprite", Tag::Sprite}};
  for (auto& [known, tag] : all)
    if (known == name) return tag;
  return std::nullopt;
}

std::optional<Color32> ColorOf(std::string_view text) {
  static constexpr std::pair<std::string_view, Color32> named[] = {
      {"white", {255, 255, 255}}, {"black", {0, 0, 0}},       {"red", {255, 0, 0}},
      {"green", {0, 255, 0}},     {"blue", {0, 0, 255}},      {"yellow", {255, 235, 4}},
      {"orange", {255, 128, 0}},  {"purple", {160, 32, 240}}, {"grey", {128, 128, 128}}};
  // The theme comes first, so it can redefine names such as "red".
  if (auto color = Theme::Current().FindColor(text)) return Color32(*color);
  for (auto& [name, color] : named)
    if (name == text) return color;
  return std::nullopt;
}

// Reads an opening tag, such as "size=60%", "link=\"id\"", "sprite name=\"axe\"" or "s color=#ff0000". Its value is
// whatever follows the first "=". Returns nullopt if the tag is unknown or has a wrong value.
std::optional<OpenTag> Read(std::string_view text, std::vector<std::string>& names) {
  const std::string_view name = text.substr(0, text.find_first_of("= "));
  const auto tag = TagNamed(name);
  if (!tag) return std::nullopt;
  const size_t equals = text.find('=');
  std::string_view value = equals == text.npos ? std::string_view() : text.substr(equals + 1);
  if (value.size() >= 2 && value.front() == '"' && value.back() == '"') value = value.substr(1, value.size() - 2);
  OpenTag open{*tag};
  switch (*tag) {
    case Tag::Color:
    case Tag::Mark:
      open.Tint = ColorOf(value);
      // Nine characters are # and eight hex digits, the last two being the alpha.
      open.HasAlpha = value.starts_with('#') ? value.size() == 9 : value.find('/') != value.npos;
      return open.Tint ? std::optional(open) : std::nullopt;
    case Tag::Strike:
      open.Tint = ColorOf(value);
      return value.empty() || open.Tint ? std::optional(open) : std::nullopt;
    case Tag::Alpha: {
      uint8_t alpha = 0;
      // Both digits must be used up: "#80" gives 128, while "#8x" is refused.
      if (value.size() != 3 || std::from_chars(&value[1], &value[3], alpha, 16).ptr != &value[0] + 3)
        return std::nullopt;
      open.Tint = Color32(0, 0, 0, alpha);
      return open;
    }
    case Tag::Size: {
      float percent = 0;
      const auto end = std::from_chars(value.data(), value.data() + value.size(), percent).ptr;
      // The order matters: *end is read only once it is known to be the last character. "60%"
      // gives 0.6.
      if (end + 1 != value.data() + value.size() || *end != '%' || !(percent > 0 && percent <= 1000))
        return std::nullopt;
      open.Size = percent / 100;
      return open;
    }
    case Tag::Link:
    case Tag::Sprite:
      if (value.empty()) return std::nullopt;
      names.emplace_back(value);
      open.Name = int(names.size()) - 1;
      return open;
    // Tags such as b take no value, so "b=1" is refused.
    default: return value.empty() ? std::optional(open) : std::nullopt;
  }
}
}  // namespace

void MarkedText::Read(std::string_view source, bool tags) {
  Characters.clear();
  Bytes.clear();
  LookOf.clear();
  Looks.clear();
  Names.clear();
  // Look 0 is the plain one, which text outside of all tags uses.
  Looks.emplace_back();
  std::vector<OpenTag> open;
  uint16_t current = 0;
  auto change = [&] {
    CharacterLook look;
    for (auto& tag : open) tag.Change(look);
    // Equal looks share one entry. If none is found, the index equals the size, which is where the
    // new look is then put.
    current = uint16_t(std::ranges::find(Looks, look) - Looks.begin());
    if (current == Looks.size()) Looks.push_back(look);
  };
  auto add = [&](char32_t character, size_t byte) {
    Characters += character;
    Bytes.push_back(uint32_t(byte));
    LookOf.push_back(current);
  };

  for (size_t at = 0; at < source.size();) {
    const size_t begin = at;
    // Without a closing > this is npos, and the < is treated as text.
    const size_t end = tags && source[at] == '<' ? source.find('>', at) : source.npos;
    if (end != source.npos) {
      const std::string_view inside = source.substr(at + 1, end - at - 1);
      if (inside.starts_with('/')) {
        const auto closed = TagNamed(inside.substr(1));
        if (closed) {
          // Closes the innermost tag of this kind, even if others were opened after it: in
          // "<b><i>x</b>y" the y is still italic.
          auto last = std::ranges::find(open.rbegin(), open.rend(), *closed, &OpenTag::What);
          if (last != open.rend()) {
            // A reverse iterator's base is one element further on, hence the std::next.
            open.erase(std::next(last).base());
            change();
          }
          // A known closing tag disappears from the text even if nothing was open.
          at = end + 1;
          continue;
        }
      } else if (auto tag = ::Read(inside, Names)) {
        open.push_back(*tag);
        change();
        // A sprite has no closing tag: it is open for just one character, which thus gets the look
        // with the sprite's name.
        if (tag->What == Tag::Sprite) {
          add(SpriteCharacter, begin);
          open.pop_back();
          change();
        }
        at = end + 1;
        continue;
      }
    }
    // Also reached by refused tags: just the < is taken here, and the search goes on right behind
    // it.
    const char32_t character = Utf8::Next(source, at);
    // Tabs become spaces and other control characters except line breaks are dropped, so "\r\n"
    // leaves just "\n".
    if (character == '\t')
      add(' ', begin);
    else if (character >= ' ' || character == '\n')
      add(character, begin);
  }
  // The end of the source, so that Bytes[i + 1] exists for the last character too: "<b>a</b>c"
  // gives 3, 8 and 9.
  Bytes.push_back(uint32_t(source.size()));
}

// Built from the parsed characters, so tags are gone, refused ones remain, and sprites are left
// out.
std::string MarkedText::Plain() const {
  std::string plain;
  for (char32_t character : Characters)
    if (character != SpriteCharacter) Utf8::Append(plain, character);
  return plain;
}
