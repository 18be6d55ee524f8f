// What teleport places and the stone share: they open the map, are pins on it, and see the hero off.
#pragma once
#include "game/ui/kit/map_indicator.hpp"
#include "game/world/mechanism.hpp"
#include "game/world/travel/teleport.hpp"

class AudioEffect;
class ParticleSystem;

class TeleportSource : public Mechanism, public IMapIndicator, public ITeleport {
 public:
  Task<> TeleportTo(Vec3 position) final;
  Task<> TeleportTo(std::string_view teleportName) final;

  MapIndicatorFlags Flags() const final { return MapIndicatorFlags::Teleport; }
  Vec3 WorldPosition() const final;
  bool IsOverlay() const final { return true; }
  LocString ActionLabel() const final { return LocString("Master", "Teleport"); }

  void OnFirstFrame() override;
  void OnDestroyed() override { MapPins::Remove(this); }
  void Describe(Fields& f) override;

 protected:
  explicit TeleportSource(bool departsInPlace) : Mechanism({.FromEnd = 1}), _departsInPlace(departsInPlace) {}
  static void ShowTeleportsOnMap();
  void PlayActivationSound() const;

 private:
  Ptr<AudioEffect> _activationSfx, _teleportationSfx1, _teleportationSfx2;
  Ref<ParticleSystem> _teleportationVfx;
  bool _departsInPlace;  // the first sound comes from here; else from nowhere, as the second does
};
