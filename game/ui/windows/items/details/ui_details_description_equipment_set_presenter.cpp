/*
 * Builds one cell for each requirement of a set and one line for each bonus, then keeps their
 * brightness in step with what the hero wears. `Present` clones everything once and fills
 * `_requiredItems` and `_setContent`. From then on `Refresh` only rereads the equipment and
 * updates check marks, alphas and the count in the name. The slot events that `ObserveHero`
 * listens to lead back to `Refresh`, so a change of gear clones nothing. The cells, the count and
 * the completeness of the set are all judged through `IsEquippedInActiveSlot`, which keeps them in
 * agreement.
 */
#include "game/ui/windows/items/details/ui_details_description_equipment_set_presenter.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/clone.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/combat/weapons/weapon_data.hpp"
#include "game/items/equipment/equipment_set_data.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/mechanics/unique_mechanic.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"
#include "game/ui/windows/items/details/ui_details_description_item_presenter.hpp"

REGISTER_TYPE(UIDetailsDescriptionEquipmentSetPresenter);

namespace {
// Null until there is a player whose equipment is initialized. Callers then count nothing as worn
// and observe no slots.
PlayerEquipment* HeroEquipment() {
  return Facade::Player && Facade::Player->Equipment().IsInitialized() ? &Facade::Player->Equipment() : nullptr;
}
UiGroup& DimmableGroup(SceneObject& target) { return target.FindOrAdd<UiGroup>(); }
}  // namespace

void UIDetailsDescriptionEquipmentSetPresenter::Present(IInventoryItem& inventoryItem, Ptr<EquipmentSetData> set,
                                                        std::vector<Ref<SceneObject>>& dynamicStatsContent) {
  _set = set;
  // A fixed piece is a requirement with a single alternative, so it shares the cells and the check
  // in `Refresh` with the choices.
  for (auto& piece : set->RequiredEquipment()) AddRequirement({piece});
  for (auto& choice : set->RequiredChoices())
    AddRequirement(ViewedFirst(choice.AnyOf, inventoryItem.Data<EquipmentData>()));

  // The name and the bonus lines dim together. The cells stay out of this list because each dims
  // by its own requirement.
  if (_setName) _setContent.push_back(&DimmableGroup(_setName->Object()));
  for (auto& mechanic : set->Mechanics())
    for (auto& entry : mechanic->GetLocalizedStats(&inventoryItem)) {
      if (!entry.LocalizedString.IsSet()) continue;
      SceneObject& line = AddLine(entry.LocalizedString);
      dynamicStatsContent.push_back(&line);
      _setContent.push_back(&DimmableGroup(line));
    }
  // Only the arm slots are checked for being active, so the note matters just for sets with a
  // weapon. It isn't added to `_setContent` and therefore never dims.
  if (std::ranges::any_of(set->Pieces(), [](auto& piece) { return bool(piece.template As<WeaponData>()); }))
    dynamicStatsContent.push_back(
        &AddLine(MasterText("size-80", MasterText("item-desc-tooltip", MasterText("set only active slots counted")))));

  // The slot events report later changes only, so the first state has to be drawn here, once all
  // the lines exist.
  Refresh();
  ObserveHero();
}

// Armour and jewelry count in whichever slot they are, but a weapon only in the active right or
// left arm slot. Pieces are compared by the address of their data, not by content.
bool UIDetailsDescriptionEquipmentSetPresenter::IsEquippedInActiveSlot(EquipmentData& equipment) {
  PlayerEquipment* worn = HeroEquipment();
  if (!worn) return false;
  auto holds = [&](const IEquipmentSlot* slot) { return slot && slot->Data().Get() == &equipment; };
  return std::ranges::any_of(worn->ArmourSlots(), holds) || std::ranges::any_of(worn->JewelrySlots(), holds) ||
         holds(worn->ActiveRightArmSlot()) || holds(worn->ActiveLeftArmSlot());
}

// If the viewed piece is B, the pieces {A, B, C} become {B, A, C}: the partition is stable, so the
// others keep their order. `PresentDeck` then puts B in front. If the viewed piece isn't among
// them, nothing moves.
auto UIDetailsDescriptionEquipmentSetPresenter::ViewedFirst(Pieces pieces, Ref<EquipmentData> viewed) -> Pieces {
  std::ranges::stable_partition(pieces, [&](auto& piece) { return piece.Get() == viewed.Get(); });
  return pieces;
}

void UIDetailsDescriptionEquipmentSetPresenter::AddRequirement(Pieces anyOf) {
  // `Refresh` dereferences each stored piece, so nulls must go before the list is kept. A
  // requirement with no piece left gets no cell.
  std::erase_if(anyOf, [](auto& piece) { return !piece; });
  if (anyOf.empty()) return;
  auto& cell = Clone(*_itemPresenterTemplate, Place::Under(*_requiredItemsHolder));
  if (anyOf.size() == 1)
    cell.Present(anyOf.front(), 1);
  else
    cell.PresentDeck(std::vector<Ptr<ItemData>>(anyOf.begin(), anyOf.end()));
  _requiredItems.push_back({&cell, std::move(anyOf)});
}

SceneObject& UIDetailsDescriptionEquipmentSetPresenter::AddLine(LocString text) {
  auto& line = Clone(*_statTemplate, Place::Under(*Tf().Parent()));
  line.Subscribe(std::move(text));
  return line.Object();
}

void UIDetailsDescriptionEquipmentSetPresenter::ObserveHero() {
  PlayerEquipment* worn = HeroEquipment();
  if (!worn) return;
  for (auto* slot : worn->HeroSlots()) {
    // Both events are needed, since a slot can become active or inactive while the piece in it
    // stays the same.
    slot->DataChanged.Add(this, [this](Ref<EquipmentData>, Ref<EquipmentData>) { Refresh(); });
    slot->ActiveSelfChanged.Add(this, &UIDetailsDescriptionEquipmentSetPresenter::Refresh);
  }
}

void UIDetailsDescriptionEquipmentSetPresenter::Refresh() {
  for (auto& [cell, anyOf] : _requiredItems) {
    if (!cell) continue;
    // One worn alternative is enough: for {A, B} with only B worn, the cell is checked and has
    // alpha 1. With neither worn it is unchecked at 0.4.
    const bool met = std::ranges::any_of(anyOf, [](auto& piece) { return IsEquippedInActiveSlot(*piece); });
    cell->SetChecked(met);
    DimmableGroup(cell->Object()).SetAlpha(met ? 1 : InactiveAlpha);
  }

  const int met = _set->MetRequirementCount(&IsEquippedInActiveSlot);
  if (_setName)
    _setName->Subscribe(
        MasterText("color-unique-mod", MasterText("set-worn", _set->Name(), met, _set->RequirementCount())));
  const bool complete = _set->IsComplete(&IsEquippedInActiveSlot);
  // The name and bonuses share one alpha with no steps between: a partly worn set leaves them at
  // 0.4, however many requirements are met.
  for (auto group : _setContent)
    if (group) group->SetAlpha(complete ? 1 : InactiveAlpha);
}

void UIDetailsDescriptionEquipmentSetPresenter::Describe(Fields& f) {
  f("setName", _setName);
  f("requiredItemsHolder", _requiredItemsHolder, Fill::Required);
  f("itemPresenterTemplate", _itemPresenterTemplate, Fill::Required);
  f("statTemplate", _statTemplate, Fill::Required);
}
