/*
 * Loads a font's file and derives its line metrics from it, either when the asset has been loaded
 * or directly through Open, and picks the standard font.
 */
#include "engine/text/font.hpp"

#include "engine/assets/assets.hpp"
#include "engine/data/types.hpp"
#include "engine/text/font_file.hpp"
#include "engine/text/text_style.hpp"
#include "engine/ui/theme/theme.hpp"

REGISTER_TYPE(Font);

Font::Font() = default;
Font::~Font() = default;

void Font::Describe(Fields& f) {
  f("file", File, Fill::Required);
  f("scale", Scale);
  f("lineHeight", LineHeight);
  f("bold", Bold);
  f("fallbacks", Fallbacks);
}

void Font::OnLoaded() {
  if (!File.empty()) Read(Assets::Bring(File).Result());
}

void Font::Read(const std::string& path) {
  _data = std::make_unique<FontFile>(path);
  const auto& face = *_data->Face;
  const float height = LineHeight > 0 ? LineHeight : float(face.height) / _data->UnitsPerEm * Scale;
  // Leaves equal space above the capitals and below the baseline: a height of 1.2 with capitals of
  // 0.7 gives an ascent of 0.95 and a descent of 0.25.
  _ascent = (height + _data->CapitalHeight() * Scale) / 2;
  _descent = height - _ascent;
}

Ptr<Font> Font::Open(const std::string& path) {
  auto font = Assets::Create<Font>(path);
  font->Read(path);
  return font;
}

Ptr<Font> Font::Standard() {
  if (auto* style = Theme::Current().FindText("text"); style && style->Font && style->Font->IsUsable())
    return style->Font;
  // Opened at the first call that gets here, and never deleted, so it stays valid during shutdown.
  static auto& ours = *new Ptr<Font>(Open("content/fonts/Lato-Regular.ttf"));  // for programs that load no theme
  return ours;
}
