#include "game/ui/kit/overlays/text_fader.hpp"

#include "engine/data/types.hpp"
#include "engine/text/ui_text.hpp"

REGISTER_TYPE(TextFader);

static constexpr int TicksToOpaque = 5, AlphaStep = 255 / TicksToOpaque;

void TextFader::OnCreated() {
  UiText::Changed.Add(this, [this](UiText& label) {  // a new layout shows all letters, so they are hidden again
    if (_tick && &label.Object() == &Object()) Show(label);
  });
}

Task<> TextFader::RevealText(float length, CancelToken token) {
  _multipleCallSource.Cancel();
  const CancelSource own = _multipleCallSource = CancelSource::Linked(this);
  const CancelToken either = CancelSource::Linked(own, token);
  const Ref<UiText> label = Find<UiText>();

  int count = 0;
  for (const TextGlyph& glyph : label->Glyphs()) count = std::max(count, int(glyph.Character) + 1);
  const int lastTick = count == 0 ? 0 : count + TicksToOpaque - 2;
  const double start = Time::Now();
  for (int tick = 0; tick < lastTick && !either.Cancelled(); ++tick) {
    _tick = tick;
    Show(*label);
    const double next = start + double(length) * (tick + 1) / count;  // so that errors of single frames don't add up
    co_await Wait::Seconds(std::max(next - Time::Now(), 0.), either).Quiet();
  }
  if (!own.Cancelled()) FadeOut();
}

void TextFader::FadeOut() {
  if (std::exchange(_tick, std::nullopt)) Find<UiText>()->Regenerate();
}

void TextFader::Show(UiText& label) {
  for (TextGlyph& glyph : label.Glyphs()) {
    const int ticks = std::clamp(*_tick - int(glyph.Character) + 1, 0, TicksToOpaque);
    for (Color32& tint : glyph.Tints) tint.A = uint8_t(ticks * AlphaStep);
  }
  label.ShowGlyphs();
}
