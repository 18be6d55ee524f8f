// The base of teleport rings and of the stone that the hero leaves behind: they open the map, are pins on it, and play
// the effects of a departure.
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
  // Whether the first sound is played at this place. Otherwise it has no position, like the second one.
  bool _departsInPlace;
};
