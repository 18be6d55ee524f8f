/*
 * Shows a line struck through in one colour: Present subscribes to the text, and Show strips its
 * colour tags and writes it to the label each time it arrives.
 */
#include "game/ui/windows/items/details/ui_details_description_crossed_line_presenter.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/scene_object.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"

REGISTER_TYPE(UIDetailsDescriptionCrossedLinePresenter);

// Drops colour tags and copies the rest character by character: "<color=red>Fire</color> +5"
// becomes "Fire +5". Other tags stay, and so does a colour tag without its closing bracket.
static std::string WithoutColorTags(std::string_view text) {
  std::string plain;
  while (!text.empty()) {
    const bool atTag = text.starts_with("<color") || text.starts_with("</color");
    const size_t end = atTag ? text.find('>') : text.npos;
    if (end == text.npos) plain += text.front();
    text.remove_prefix(end == text.npos ? 1 : end + 1);
  }
  return plain;
}

void UIDetailsDescriptionCrossedLinePresenter::Present(const LocString& line) {
  // The old line is released first, so that it can't overwrite the new one later.
  Release();
  _label->Unsubscribe();
  _line = line.Subscribe(this, &UIDetailsDescriptionCrossedLinePresenter::Show);
}

void UIDetailsDescriptionCrossedLinePresenter::Show(std::string_view text) {
  const Color32 c = _strikeColor;
  _label->SetText(fmt::format("<s color=#{:02X}{:02X}{:02X}>{}</s>", c.R, c.G, c.B, WithoutColorTags(text)));
}

void UIDetailsDescriptionCrossedLinePresenter::Describe(Fields& f) {
  f("label", _label, Fill::Child);
  f("strikeColor", _strikeColor);
}
