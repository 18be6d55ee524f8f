// Names a trap for a run: what kind it is, and whether it belongs to the stage's last trial.
#pragma once
#include "engine/scene/scene_object.hpp"
#include "game/dungeons/blocks/scene/baked_piece.hpp"

class PressurePlate;

// Also reports the plates below it that are pressed.
class DungeonTrapMarker : public Component, public IBakedPiece {
 public:
  // The trap that something belongs to. A character acts for himself, wherever he was sent from, and so does what he
  // has about him: the giant of a plinth stands below a statue that can fall on others as a trap.
  static Ref<DungeonTrapMarker> Behind(const SceneObject& source, bool inactive = false);

  TrapKind Kind() const { return _kind; }
  bool IsEndChallenge() const;
  ::Guid Guid() const;  // of its place and kind: the same in every run

  void OnCreated() override;
  void AddTo(BlockMetadata& block, const BakedPlace& place) const override;
  void Describe(Fields& f) override;

 private:
  void OnPlateActivated(const PressurePlate& plate) const;

  TrapKind _kind = TrapKind::Other;
  bool _endChallenge = false;
};
