// The powers of the hero that are not ready again yet: one medallion each, whose ring closes.
#pragma once
#include "engine/core/table.hpp"
#include "engine/scene/component.hpp"
#include "game/mechanics/indicators/mechanic_cooldowns.hpp"

class PlayerUniqueMechanics;
class UIMechanicIcon;
class UiImage;

class UIMechanicCooldown : public Component {
 public:
  void Bind(const PlayerUniqueMechanics& mechanics, MechanicCooldowns::Mechanic mechanic);
  void SetProgress(float progress);
  void Describe(Fields& f) override;

 private:
  Ref<UIMechanicIcon> _icon;
  Ref<UiImage> _progress;
  Ref<SceneObject> _setFrame;  // around the icon of a set's power
};

// Shows the cooldowns in the order in which they began. It is disabled while there are none.
class UIMechanicCooldowns : public Component {
 public:
  void OnCreated() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void OnCooldownChanged(MechanicCooldowns::Mechanic mechanic);
  UIMechanicCooldown& CreateRow(MechanicCooldowns::Mechanic mechanic) const;

  Ref<UIMechanicCooldown> _row;  // cloned for each cooldown
  Ref<PlayerUniqueMechanics> _mechanics;
  Table<MechanicCooldowns::Mechanic, Ref<UIMechanicCooldown>> _rows;
};
