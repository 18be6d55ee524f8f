#include "game/ui/windows/hud/mechanics/ui_mechanic_cooldowns.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/clone.hpp"
#include "engine/ui/ui_image.hpp"
#include "game/mechanics/player_unique_mechanics.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"
#include "game/ui/windows/hud/mechanics/ui_mechanic_icon.hpp"

REGISTER_TYPE(UIMechanicCooldown);
REGISTER_TYPE(UIMechanicCooldowns);

void UIMechanicCooldown::Describe(Fields& f) {
  f("icon", _icon, Fill::Required);
  f("progress", _progress, Fill::Required);
  f("setFrame", _setFrame, Fill::Required);
}

void UIMechanicCooldown::Bind(const PlayerUniqueMechanics& mechanics, MechanicCooldowns::Mechanic mechanic) {
  const MechanicIcon icon = mechanics.IconOf(mechanic);
  _setFrame->SetActive(icon.Item && mechanics.IsSetMechanic(mechanic));
  _icon->Show(icon).Detach();
}

void UIMechanicCooldown::SetProgress(float progress) { _progress->SetFill(progress); }

void UIMechanicCooldowns::Describe(Fields& f) { f("row", _row, Fill::Required); }

void UIMechanicCooldowns::OnCreated() {
  _row->Object().SetActive(false);
  SetEnabled(false);
  if (!Facade::Player) return;
  _mechanics = &Facade::Player->UniqueMechanics();
  _mechanics->Cooldowns.Changed.Add(this, &UIMechanicCooldowns::OnCooldownChanged);
  _mechanics->Cooldowns.ForEach([this](MechanicCooldowns::Mechanic mechanic) { OnCooldownChanged(mechanic); });
}

void UIMechanicCooldowns::OnCooldownChanged(MechanicCooldowns::Mechanic mechanic) {
  const Ref<UIMechanicCooldown>* shown = _rows.Find(mechanic);
  const bool isShown = shown && *shown;
  if (_mechanics->Cooldowns.IsActive(mechanic)) {
    if (!isShown) _rows[mechanic] = &CreateRow(mechanic);
  } else {
    if (isShown) (*shown)->Object().Destroy();
    _rows.Remove(mechanic);
  }
  SetEnabled(!_rows.IsEmpty());
  OnFrame();
}

UIMechanicCooldown& UIMechanicCooldowns::CreateRow(MechanicCooldowns::Mechanic mechanic) const {
  auto& row = Clone(*_row, Place::Under(*_row->Tf().Parent()));
  if (const auto asset = mechanic.As<const Asset>()) row.Object().Name = asset->AssetName();
  row.Object().SetActive(true);
  row.Bind(*_mechanics, mechanic);
  return row;
}

void UIMechanicCooldowns::OnFrame() {
  for (const auto& [mechanic, row] : _rows)
    if (row) row->SetProgress(_mechanics->Cooldowns.Progress(mechanic));
}
