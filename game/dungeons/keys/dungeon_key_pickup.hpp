// A key, a shard or a relic that lies in a dungeon. The hero can pick it up once.
#pragma once
#include "engine/scene/scene_object.hpp"
#include "game/dungeons/logic/plan/key_spot.hpp"
#include "game/dungeons/logic/run/pickup_gate.hpp"
#include "game/player/interaction/interactable.hpp"

enum class DungeonPickupKind : uint8_t { Key, Fragment, Relic };

class DungeonKeyPickup : public SingleInteractable {
 public:
  DungeonPickupKind Kind() const { return _kind; }
  void Bind(KeySpot spot);  // from now on it can be taken

  bool CanInteract() const override { return _gate.CanInteract(); }
  LocString Name() const override { return _name; }
  Task<Ptr<Sprite>> IconProvider() override;
  void Interact(IInteraction&, PlayerInteractor&) override;

  void OnCreated() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  DungeonPickupKind _kind = DungeonPickupKind::Key;
  LocString _name;
  Ref<Transform> _visual;
  Ref<SceneObject> _glint;  // shown once it can be taken

  PickupGate _gate;
  KeySpot _spot;
  Vec3 _visualRest;
};
