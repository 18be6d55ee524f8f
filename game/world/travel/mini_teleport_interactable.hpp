// The stone that a journey from the middle of nowhere leaves behind, as the way back. There is one at most.
#pragma once
#include "engine/scene/scene_object.hpp"
#include "game/player/interaction/interactable.hpp"
#include "game/ui/kit/map_indicator.hpp"
#include "game/world/travel/teleport.hpp"

class AudioEffect;
class ParticleSystem;

class MiniTeleportInteractable : public SingleInteractable, public IMapIndicator, public ITeleport {
 public:
  static Task<> PlaceNew(Vec3 worldPosition);
  static void Remove();
  static Task<> Respawn();  // the one that the save knows of, if any

  bool CanInteract() const override { return _canInteract; }
  LocString Name() const override { return ActionLabel(); }
  void Interact(IInteraction&, PlayerInteractor&) override { ShowMap().Detach(); }

  bool CanTeleportFrom() const override { return true; }
  Task<> TeleportTo(Vec3 position) override;

  MapIndicatorFlags Flags() const override { return MapIndicatorFlags::Teleport; }
  Task<Ptr<Sprite>> IconProvider() override;
  Vec3 WorldPosition() const override { return Tf().Position(); }
  bool IsOverlay() const override { return true; }
  LocString Title() const override { return LocString("Master", "MiniTeleport-Title"); }
  LocString Description() const override { return LocString("Master", "MiniTeleport-Desc"); }
  LocString ActionLabel() const override { return LocString("Master", "Teleport"); }
  Callback<void()> Action() override { return {this, &MiniTeleportInteractable::TravelHere}; }

  void OnCreated() override;
  void OnFirstFrame() override;
  void OnDestroyed() override { MapPins::Remove(this); }
  void Describe(Fields& f) override;

 private:
  Task<> ShowMap();
  Task<> TravelHere();

  Ptr<AudioEffect> _activationSfx, _teleportationSfx1, _teleportationSfx2;
  Ref<ParticleSystem> _teleportationVfx;
  bool _canInteract = true;
};
