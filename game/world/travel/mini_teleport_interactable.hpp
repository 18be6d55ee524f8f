// The stone that the hero leaves behind, as the way back, if DebugTeleportPoint::TryTeleport finds no teleport in
// reach. There is at most one.
#pragma once
#include "engine/scene/scene_object.hpp"
#include "game/world/travel/teleport_source.hpp"

class MiniTeleportInteractable : public TeleportSource {
 public:
  MiniTeleportInteractable() : TeleportSource(false) {}

  static Task<> PlaceNew(Vec3 worldPosition);
  // Leaves a stone where the hero is, or where he last stood on firm ground if he is on a moving platform. Leaves none
  // if he is in the arena, in the air or too near the old stone.
  static Task<> TryPlaceNewTeleport();
  static void Remove();
  static Task<> Respawn();  // creates the stone that is in the save, if any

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
