/*
 * Fills the label from a RarityHeader, with the title as localised text, the chance as a formatted
 * number and the colour as a tint.
 */
#include "game/ui/windows/shop/odds/window_probabilities_rarity_label.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/ui_graphic.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"

REGISTER_TYPE(Window_ProbabilitiesRarityLabel);

void Window_ProbabilitiesRarityLabel::Describe(Fields& f) {
  f("headerBackground", _headerBackground, Fill::Required);
  f("rarityName", _rarityName, Fill::Required);
  f("rarityProbability", _rarityProbability, Fill::Required);
}

void Window_ProbabilitiesRarityLabel::Initialize(const RarityHeader& header) {
  _rarityName->Subscribe(header.Title);
  // The chance is a fraction: 0.0125 is shown as 1.25 %, with at most three decimals.
  _rarityProbability->SetText(NumberText(header.Chance, "0.###%"));
  _headerBackground->SetTint(header.BackgroundColor);
}
