/*
 * Shows what one blow of a hammer would do to an item. Show first decides which parts are visible,
 * then fills in the present durability, and goes on to the gain, the break chance and the cap if
 * there is a hammer. The bar for the new durability pulses from creation on, independently of what
 * is shown.
 */
#include "game/ui/windows/items/repair/repair_preview.hpp"

#include "engine/data/types.hpp"
#include "engine/tween/tweens.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/items/usable/repair_hammer_data.hpp"
#include "game/items/views/i_inventory_item.hpp"

REGISTER_TYPE(RepairPreview);

void RepairPreview::OnCreated() {
  constexpr double PulseSeconds = 0.5;
  // The tint is read once, before the pulse changes it, so the alpha swings between its original
  // value and 0.
  const Color tint = _newDurability->Tint();
  // The unscaled clock keeps the pulse going when game time is slowed or paused.
  Tweens::Value(this, tint.A, 0.f, PulseSeconds,
                [this, tint](float alpha) { _newDurability->SetTint(tint.WithAlpha(alpha)); })
      .Yoyo()
      .On(Clock::Unscaled);
}

void RepairPreview::Show(Ref<IInventoryItem> item, Ref<IRepairHammerData> hammer) {
  _durabilityHolder->SetActive(bool(item));
  _breakChanceHolder->SetActive(item && hammer);
  if (!item) return;

  // An item without durability is shown as whole.
  const float durability = item->Durability() ? Clamp01(item->Durability()->Value()) : 1;
  const float gain = hammer ? hammer->GetRepairValueFor(*item) : 0;
  _currentDurabilityLabel->SetText(NumberText(durability * 100, "##0") + "/100");
  _currentDurability->SetFill(durability);
  // The bar stops at full: 0.8 with a gain of 0.35 fills it to 1, while the label below gives the
  // gain unclamped.
  _newDurability->SetFill(Clamp01(durability + gain));
  _addDurabilityLabel->Object().SetActive(bool(hammer));
  if (_repairLimitIndicator) _repairLimitIndicator->Object().SetActive(bool(hammer));
  if (_repairLimitLabel) _repairLimitLabel->Object().SetActive(bool(hammer));
  if (!hammer) return;

  _addDurabilityLabel->SetText("+" + NumberText(gain * 100, "##0"));
  _breakChanceLabel->Subscribe(MasterText(hammer->GetBreakChanceForRepair(*item).Name));
  ShowCap(hammer->MaxRepairDurability());
}

// `cap` is a share of the bar's width: 0.75 puts the mark three quarters of the way along. Both
// anchors get the same X and keep their own Y.
void RepairPreview::ShowCap(float cap) {
  // The mark is placed by its anchors, which is correct even if the bar isn't laid out yet, and at any width.
  if (auto mark = _repairLimitIndicator) mark->SetAnchors({cap, mark->AnchorMin().Y}, {cap, mark->AnchorMax().Y});
  if (_repairLimitLabel)
    _repairLimitLabel->Subscribe(MasterText("n-stat", MasterText("Repair Up To"), NumberText(cap, "0%")));
}

void RepairPreview::Describe(Fields& f) {
  f("durabilityHolder", _durabilityHolder, Fill::Required);
  f("currentDurability", _currentDurability, Fill::Required);
  f("newDurability", _newDurability, Fill::Required);
  f("currentDurabilityLabel", _currentDurabilityLabel, Fill::Required);
  f("addDurabilityLabel", _addDurabilityLabel, Fill::Required);
  f("breakChanceLabel", _breakChanceLabel, Fill::Required);
  f("breakChanceHolder", _breakChanceHolder, Fill::Required);
  // The mark and its label may be absent from a template, hence the null checks in Show and
  // ShowCap.
  f("repairLimitIndicator", _repairLimitIndicator);
  f("repairLimitLabel", _repairLimitLabel);
}
