/*
 * Writes lines of text about pity, one for each tier it is given, below a general description.
 * Initialize must come before the first AddRarityInfo, because it empties the holder. The general
 * line does not set _hasInfo, so Any() tells whether a tier has been added.
 */
#include "game/ui/windows/shop/odds/window_probabilities_pity_info_page.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/clone.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/core/transform_extensions.hpp"
#include "game/items/definitions/item_style.hpp"

REGISTER_TYPE(Window_ProbabilitiesPityInfoPage);

void Window_ProbabilitiesPityInfoPage::Describe(Fields& f) {
  f("holder", _holder, Fill::Required);
  f("labelTemplate", _labelTemplate, Fill::Required);
}

void Window_ProbabilitiesPityInfoPage::Initialize() {
  TransformExtensions::DestroyAllChild(*_holder);
  AddLine(LocString("Master", "pity for chests general desc"));
}

void Window_ProbabilitiesPityInfoPage::AddLine(const LocString& text) {
  Clone(*_labelTemplate, Place::Under(*_holder)).Subscribe(text);
}

static LocString Coloured(Color color, const LocArg& text) {
  auto byte = [](float channel) { return RoundToInt(channel * 255); };
  // The channels run from 0 to 1 and become two hexadecimal digits each; alpha is left out. For
  // NumberColor, 0.71 * 255 = 181.05 rounds to 181, or B5, and the whole gives B5FFFA.
  const std::string digits = fmt::format("{:02X}{:02X}{:02X}", byte(color.R), byte(color.G), byte(color.B));
  return LocString("Master", "in-colour", digits, text);
}

void Window_ProbabilitiesPityInfoPage::AddRarityInfo(const RarityChance& rarity, const DropLimits& dropLimits) {
  _hasInfo = true;
  constexpr Color NumberColor{0.71f, 1, 0.98f, 1};
  AddLine(LocString("Master", "pity for chests info",
                    Coloured(rarity.Rarity->GradientColor(), rarity.Rarity->StyleName()),
                    Coloured(NumberColor, dropLimits.Minimum), Coloured(NumberColor, dropLimits.Maximum)));
}
