#include "game/ui/windows/progression/stats/ui_stat_carry_weight.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/layout/ui_layout_element.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/mechanics/player_unique_mechanics.hpp"
#include "game/mechanics/rings/passive_rings.hpp"
#include "game/player/player.hpp"
#include "game/player/stats/player_stats.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/scheduler.hpp"
#include "game/ui/windows/progression/stats/stat_inputs.hpp"

REGISTER_TYPE(UIStatCarryWeight);

static constexpr float BeyondHeavy = 10;  // how far the bars go on past the heavy limit

static void SetShare(UiLayoutElement& segment, float mass) { segment.SetFlexible({mass, segment.Flexible().Y}); }

void UIStatCarryWeight::Describe(Fields& f) {
  f("indicator", _indicator, Fill::Required);
  f("massLabel", _massLabel, Fill::Required);
  f("lightWeight", _lightWeight, Fill::Required);
  f("middleWeight", _middleWeight, Fill::Required);
  f("heavyWeight", _heavyWeight, Fill::Required);
  f("lightMass", _lightMass, Fill::Required);
  f("middleMass", _middleMass, Fill::Required);
  f("heavyMass", _heavyMass, Fill::Required);
  f("lightWeightLabel", _lightWeightLabel, Fill::Required);
  f("middleWeightLabel", _middleWeightLabel, Fill::Required);
  f("heavyWeightLabel", _heavyWeightLabel, Fill::Required);
  f("lightWeightLabelPreview", _lightWeightLabelPreview, Fill::Required);
  f("middleWeightLabelPreview", _middleWeightLabelPreview, Fill::Required);
  f("heavyWeightLabelPreview", _heavyWeightLabelPreview, Fill::Required);
}

void UIStatCarryWeight::OnCreated() {
  StatInputs::Points().Strength.TempPointsToAdd.ValueChanged.Add(this, [this](auto&) { UpdateUI(); });
}

void UIStatCarryWeight::UpdateUI() { Scheduler::Schedule(this, &UIStatCarryWeight::Redraw); }

void UIStatCarryWeight::Redraw() {
  if (!Facade::Player) return;
  const PlayerStats& hero = Facade::Player->Stats();
  const bool pending = StatInputs::Points().Strength.TempPointsToAdd >= 1;
  const float middle = pending ? hero.CaryWeightMiddlePreview() : hero.CaryWeightMiddle();
  const float heavy = pending ? hero.CaryWeightHeavyPreview() : hero.CaryWeightHeavy();

  Write(*_massLabel, hero.TotalMass(), {});
  Write(*_lightWeightLabel, middle, "0");
  Write(*_middleWeightLabel, heavy, "0");
  Write(*_heavyWeightLabel, heavy + BeyondHeavy, "0");

  SetShare(*_lightWeight, middle);
  SetShare(*_middleWeight, heavy - middle);
  SetShare(*_heavyWeight, BeyondHeavy);
  SetShare(*_lightMass, PlayerStats::CaryWeightMiddleRange.MinValue);
  SetShare(*_middleMass, PlayerStats::CaryWeightHeavyRange.MinValue - PlayerStats::CaryWeightMiddleRange.MinValue);
  SetShare(*_heavyMass, heavy + BeyondHeavy - PlayerStats::CaryWeightMiddleRange.MaxValue);

  PlaceMarker(hero.TotalMass(), middle, heavy);
  ShowPreviews(pending);
}

void UIStatCarryWeight::PlaceMarker(float mass, float middle, float heavy) {
  const float end = heavy + BeyondHeavy;
  const float along = end == 0 ? 0 : Clamp01(mass / end);
  _indicator->Area().SetAnchors({along, 0}, {along, 1});
  _indicator->Area().SetAnchoredPosition({});

  const bool isHeavy = mass >= heavy || Facade::Player->UniqueMechanics().Has<UM_Monolith>();
  const auto tier = isHeavy ? _heavyWeight : mass >= middle ? _middleWeight : _lightWeight;
  _indicator->SetTint(tier->FindBelow<UiImage>(true)->Tint());
}

void UIStatCarryWeight::ShowPreviews(bool pending) {
  for (auto label : {_lightWeightLabelPreview, _middleWeightLabelPreview, _heavyWeightLabelPreview})
    label->Label().SetEnabled(pending);
  if (!pending) return;
  constexpr std::string_view Gain = "+0.#;0";
  const PlayerStats& hero = Facade::Player->Stats();
  const float heavyGain = hero.CaryWeightHeavyPreview() - hero.CaryWeightHeavy();
  Write(*_lightWeightLabelPreview, hero.CaryWeightMiddlePreview() - hero.CaryWeightMiddle(), Gain);
  Write(*_middleWeightLabelPreview, heavyGain, Gain);
  Write(*_heavyWeightLabelPreview, heavyGain, Gain);  // at the end of the bar, which moves with the heavy limit
}

void UIStatCarryWeight::Write(UILocalizedLabel& label, float number, std::string_view format) {
  _text.clear();
  AppendNumber(_text, number, format);
  label.SetText(_text);
}
