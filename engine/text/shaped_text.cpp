#include "engine/text/shaped_text.hpp"

#include <fribidi.h>
#include <hb.h>
#include <unicode/brkiter.h>
#include <unicode/uchar.h>

#include "engine/text/font_file.hpp"

namespace {
bool MayRunRightToLeft(char32_t c) {
  return (c >= 0x590 && c < 0x900) || (c >= 0x200E && c <= 0x202E) || (c >= 0xFB1D && c < 0xFE00) ||
         (c >= 0xFE70 && c < 0xFF00) || (c >= 0x10800 && c < 0x11000) || (c >= 0x1E800 && c < 0x1F000);
}

const Font* Holder(const Font& font, char32_t character) {  // the first font that has the character, or null
  if (font.Data().GlyphOf(character)) return &font;
  for (auto& fallback : font.Fallbacks)
    if (fallback && fallback->IsUsable() && fallback->Data().GlyphOf(character)) return fallback.Get();
  return nullptr;
}

icu::BreakIterator* LineBreaks(const std::string& language) {
  static auto& known = *new std::map<std::string, std::unique_ptr<icu::BreakIterator>>;
  auto [found, isNew] = known.try_emplace(language);
  if (isNew) {
    UErrorCode error = U_ZERO_ERROR;
    found->second.reset(icu::BreakIterator::createLineInstance(icu::Locale(language.c_str()), error));
  }
  return found->second.get();
}

// Makes the signs of a number count as digits. By the Unicode rules, signs next to a number that follows Arabic letters
// move to its other side: "+3" would be shown as "3+", "20%" as "%20" and "7 / 10" as "10 / 7".
void KeepSignsWithTheirNumbers(const std::u32string& all, size_t begin, size_t end,
                               std::vector<FriBidiCharType>& types) {
  auto isDigit = [&](size_t i) { return i < end && types[i] == FRIBIDI_TYPE_EN; };
  auto isSign = [&](size_t i) {
    return types[i] == FRIBIDI_TYPE_ES || types[i] == FRIBIDI_TYPE_ET || all[i] == U'×' || all[i] == U'~';
  };
  for (size_t i = begin; i < end; ++i) {
    if (!isDigit(i)) continue;
    size_t first = i, last = i + 1;
    while (first > begin && isSign(first - 1)) --first;
    if (first > begin && u_isalnum(UChar32(all[first - 1]))) first = i;  // a hyphen, which belongs to the word
    for (bool isMore = true; isMore;) {
      while (isDigit(last)) ++last;
      const bool joins = last < end && (types[last] == FRIBIDI_TYPE_ES || types[last] == FRIBIDI_TYPE_CS);
      const size_t next = all.compare(last, 3, U" / ") == 0 ? last + 3 : last + joins;
      isMore = next > last && isDigit(next);
      if (isMore) last = next;
    }
    while (last < end && types[last] == FRIBIDI_TYPE_ET) ++last;
    std::fill(types.begin() + ptrdiff_t(first), types.begin() + ptrdiff_t(last), types[i]);
    i = last - 1;
  }
}

hb_buffer_t* Buffer() {
  static hb_buffer_t* buffer = hb_buffer_create();
  hb_buffer_clear_contents(buffer);
  return buffer;
}
}  // namespace

void ShapedText::Shape(std::string_view text, const Way& way) {
  Source.Read(text, way.Tags);
  Clusters.clear();
  Glyphs.clear();
  _breaksKnown = false;
  _language = way.Language;
  _ascent = way.Main.Ascent();
  _descent = way.Main.Descent();
  FindDirections(way.RightToLeft);

  const std::u32string& all = Source.Characters;
  Run run{};
  size_t begin = 0;
  auto finish = [&](size_t end) {
    if (end > begin) ShapeRun(begin, end, *run.From, run.Script, way);
    begin = end;
  };
  for (size_t i = 0; i < all.size(); ++i) {
    if (all[i] == '\n' || all[i] == SpriteCharacter) {
      finish(i);
      AddWithoutGlyphs(i);
      begin = i + 1;
      continue;
    }
    const bool isFirst = i == begin;
    const Run next = RunOf(i, isFirst ? nullptr : &run, way.Main);
    // If the characters before this one have no script of their own (spaces, for example), they take its script.
    const bool takesScript = !isFirst && run.Script == HB_SCRIPT_COMMON && run.From == next.From &&
                             run.Size == next.Size && run.Level == next.Level;
    if (!isFirst && !takesScript && !(next == run)) finish(i);
    run = next;
  }
  finish(all.size());
}

// Returns the properties of the run that a character belongs to. Spaces and accents join the letters before them.
ShapedText::Run ShapedText::RunOf(size_t character, const Run* before, const Font& main) const {
  const CharacterLook& look = Source.Look(character);
  const char32_t c = Source.Characters[character];
  Run run{nullptr, look.Size, _levels[character], hb_unicode_script(hb_unicode_funcs_get_default(), c)};
  const bool joins = before && (run.Script == HB_SCRIPT_COMMON || run.Script == HB_SCRIPT_INHERITED);
  if (joins) run.Script = before->Script;
  const bool keepsFont = joins && before->Size == run.Size && u_isalnum(UChar32(c)) == 0 &&
                         (before->From->Data().GlyphOf(c) || run.Script == HB_SCRIPT_INHERITED);
  const Font& wanted = look.Bold && main.Bold && main.Bold->IsUsable() ? *main.Bold : main;
  run.From = keepsFont ? before->From : Holder(wanted, c);
  if (!run.From) run.From = before ? before->From : &wanted;
  return run;
}

void ShapedText::AddWithoutGlyphs(size_t character) {
  TextCluster cluster{.FirstCharacter = uint32_t(character),
                      .FirstGlyph = uint32_t(Glyphs.size()),
                      .Look = Source.LookOf[character],
                      .Level = uint8_t(_levels[character])};
  cluster.EndsParagraph = cluster.IsSpace = Source.Characters[character] == '\n';
  if (!cluster.EndsParagraph) cluster.Advance = Source.Look(character).Size;  // sprites are square
  Clusters.push_back(cluster);
}

void ShapedText::FindDirections(bool rightToLeft) {
  const std::u32string& all = Source.Characters;
  _baseLevel = rightToLeft ? 1 : 0;
  _levels.assign(all.size(), _baseLevel);
  if (!rightToLeft && std::ranges::none_of(all, MayRunRightToLeft)) return;
  std::vector<FriBidiCharType> types(all.size());
  std::vector<FriBidiBracketType> brackets(all.size());
  static_assert(sizeof(FriBidiChar) == sizeof(char32_t));
  const auto* characters = reinterpret_cast<const FriBidiChar*>(all.data());
  for (size_t begin = 0; begin < all.size();) {
    const size_t end = std::min(all.find(U'\n', begin), all.size());
    const auto length = int(end - begin);
    fribidi_get_bidi_types(characters + begin, length, &types[begin]);
    KeepSignsWithTheirNumbers(all, begin, end, types);
    fribidi_get_bracket_types(characters + begin, length, &types[begin], &brackets[begin]);
    FriBidiParType base = rightToLeft ? FRIBIDI_PAR_RTL : FRIBIDI_PAR_LTR;
    std::ignore = fribidi_get_par_embedding_levels_ex(&types[begin], &brackets[begin], length, &base, &_levels[begin]);
    begin = end + 1;
  }
}

void ShapedText::ShapeRun(size_t first, size_t end, const Font& font, int script, const Way& way) {
  const float size = Source.Look(first).Size, unit = font.Scale * size / font.Data().UnitsPerEm;
  const bool backwards = _levels[first] % 2;
  hb_buffer_t* buffer = Buffer();
  hb_buffer_add_utf32(buffer, reinterpret_cast<const uint32_t*>(Source.Characters.data()),
                      int(Source.Characters.size()), uint32_t(first), int(end - first));
  hb_buffer_set_direction(buffer, backwards ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
  hb_buffer_set_script(buffer, hb_script_t(script));
  hb_buffer_set_language(buffer, hb_language_from_string(way.Language.data(), int(way.Language.size())));
  hb_shape(font.Data().Shaper, buffer, nullptr, 0);

  unsigned count = 0;
  const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
  const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
  const size_t firstCluster = Clusters.size();
  for (unsigned i = 0; i < count;) {  // glyphs come from left to right; clusters are reordered below
    TextCluster cluster{.FirstCharacter = infos[i].cluster,
                        .FirstGlyph = uint32_t(Glyphs.size()),
                        .Look = Source.LookOf[infos[i].cluster],
                        .Level = uint8_t(_levels[first])};
    for (; i < count && infos[i].cluster == cluster.FirstCharacter; ++i) {
      Glyphs.push_back({&font,
                        infos[i].codepoint,
                        {cluster.Advance + float(places[i].x_offset) * unit, float(places[i].y_offset) * unit}});
      cluster.Advance += float(places[i].x_advance) * unit;
    }
    cluster.Glyphs = uint32_t(Glyphs.size()) - cluster.FirstGlyph;
    cluster.Advance += way.Spacing * size;
    cluster.IsSpace = u_isUWhiteSpace(UChar32(Source.Characters[cluster.FirstCharacter]));
    Clusters.push_back(cluster);
  }
  if (backwards) std::reverse(Clusters.begin() + ptrdiff_t(firstCluster), Clusters.end());
  for (size_t i = firstCluster; i < Clusters.size(); ++i)
    Clusters[i].Characters =
        (i + 1 < Clusters.size() ? Clusters[i + 1].FirstCharacter : uint32_t(end)) - Clusters[i].FirstCharacter;
}

void ShapedText::FindBreaks() {
  if (std::exchange(_breaksKnown, true)) return;
  const std::u32string& all = Source.Characters;
  icu::BreakIterator* breaks = LineBreaks(_language);
  if (!breaks) return;
  const auto text = icu::UnicodeString::fromUTF32(reinterpret_cast<const UChar32*>(all.data()), int(all.size()));
  breaks->setText(text);
  size_t cluster = 0, character = 0;
  int unit = 0;
  for (int at = breaks->next(); at != icu::BreakIterator::DONE; at = breaks->next()) {
    for (; unit < at; ++character) unit += all[character] > 0xFFFF ? 2 : 1;
    while (cluster < Clusters.size() && Clusters[cluster].FirstCharacter + Clusters[cluster].Characters < character)
      ++cluster;
    if (cluster < Clusters.size() && Clusters[cluster].FirstCharacter + Clusters[cluster].Characters == character)
      Clusters[cluster].MayBreak = true;
  }
  static const icu::UnicodeString nothing;
  breaks->setText(nothing);  // releases its pointer to `text`, which is destroyed here
}

void ShapedText::BreakLines(float width, std::vector<TextLine>& lines) {
  lines.clear();
  width += 1e-4f;  // allows for rounding: a text has to fit into the width that was measured for it
  TextLine line;
  float advance = 0;
  uint32_t canBreakAt = 0;
  auto finish = [&](uint32_t end, bool endsParagraph) {
    line.End = end;
    line.EndsParagraph = endsParagraph;
    float size = 0, sum = 0;
    for (uint32_t i = line.First; i < end; ++i) {
      sum += Clusters[i].Advance;
      if (!Clusters[i].IsSpace) line.Width = sum;
      size = std::max(size, Source.Looks[Clusters[i].Look].Size);
    }
    if (line.First == end) size = 1;
    line.Ascent = _ascent * size;
    line.Descent = _descent * size;
    lines.push_back(line);
    line = {.First = end};
    advance = 0;
    canBreakAt = end;
  };
  for (uint32_t i = 0; i < Clusters.size(); ++i) {
    const TextCluster& cluster = Clusters[i];
    if (cluster.EndsParagraph) {
      finish(i + 1, true);
      continue;
    }
    advance += cluster.Advance;
    if (advance > width && !cluster.IsSpace) {
      if (!_breaksKnown) {  // computed only when needed, since most texts fit
        FindBreaks();
        for (uint32_t k = line.First; k < i; ++k)
          if (Clusters[k].MayBreak) canBreakAt = k + 1;
      }
      const uint32_t at = canBreakAt > line.First ? canBreakAt : i;
      if (at > line.First) {
        finish(at, false);
        i = at - 1;
        continue;
      }
    }
    if (cluster.MayBreak) canBreakAt = i + 1;
  }
  if (line.First < Clusters.size() || lines.empty() || lines.back().EndsParagraph)
    finish(uint32_t(Clusters.size()), true);
}

void ShapedText::OrderLine(const TextLine& line, std::vector<uint32_t>& order) const {
  order.resize(line.End - line.First);
  std::iota(order.begin(), order.end(), line.First);
  uint32_t textEnd = line.End;  // spaces at the end have the direction of the paragraph
  while (textEnd > line.First && Clusters[textEnd - 1].IsSpace) --textEnd;
  auto levelOf = [&](uint32_t cluster) { return cluster < textEnd ? int(Clusters[cluster].Level) : int(_baseLevel); };
  int highest = _baseLevel, lowestOdd = 127;
  for (uint32_t cluster : order) {
    const int level = levelOf(cluster);
    highest = std::max(highest, level);
    if (level % 2) lowestOdd = std::min(lowestOdd, level);
  }
  for (int level = highest; level >= lowestOdd; --level)
    for (size_t i = 0; i < order.size();) {
      size_t end = i;
      while (end < order.size() && levelOf(order[end]) >= level) ++end;
      std::reverse(order.begin() + ptrdiff_t(i), order.begin() + ptrdiff_t(end));
      i = std::max(end, i + 1);
    }
}
