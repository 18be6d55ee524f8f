// Names a trap for a run: what kind it is, and whether it belongs to the stage's last trial.
#pragma once
#include "engine/scene/scene_object.hpp"
#include "game/dungeons/blocks/scene/baked_piece.hpp"

class PressurePlate;

// Also reports the plates below it that are pressed.
class DungeonTrapMarker : public Component, public IBakedPiece {
 public:
  // The trap that an object belongs to, or null. Characters and what they carry belong to no trap, even if they are
  // below one: the giant of a plinth is a child of a statue that can fall on others as a trap.
  static Ref<DungeonTrapMarker> Behind(const SceneObject& source, bool inactive = false);

  TrapKind Kind() const { return _kind; }
  bool IsEndChallenge() const;
  ::Guid Guid() const;  // follows from its position in the world and its kind

  void OnCreated() override;
  void AddTo(BlockMetadata& block, const BakedPlace& place) const override;
  void Describe(Fields& f) override;

 private:
  void OnPlateActivated(const PressurePlate& plate) const;

  TrapKind _kind = TrapKind::Other;
  bool _endChallenge = false;
};
