// The stone that a journey from the middle of nowhere leaves behind, as the way back. There is one at most.
#pragma once
#include "engine/scene/scene_object.hpp"
#include "game/world/travel/teleport_source.hpp"

class MiniTeleportInteractable : public TeleportSource {
 public:
  MiniTeleportInteractable() : TeleportSource(false) {}

  static Task<> PlaceNew(Vec3 worldPosition);
  static Task<> TryPlaceNewTeleport();  // at the hero's feet, unless it is the wrong place
  static void Remove();
  static Task<> Respawn();  // the one that the save knows of, if any

  LocString Name() const override { return ActionLabel(); }
  bool CanTeleportFrom() const override { return true; }

  Task<Ptr<Sprite>> IconProvider() override;
  LocString Title() const override { return LocString("Master", "MiniTeleport-Title"); }
  LocString Description() const override { return LocString("Master", "MiniTeleport-Desc"); }
  Callback<void()> Action() override { return {this, &MiniTeleportInteractable::TravelHere}; }

  void OnCreated() override;
  void OnFirstFrame() override;
  void OnCollisionEnter(const Collision& collision) override;

 private:
  Task<> Use(Ref<Player>) override;
  Task<> TravelHere();
};
