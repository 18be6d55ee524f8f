// A chamber behind a false wall. In some rooms the wall breaks under blows, in others a hidden lever sinks it into the
// floor. Until then nothing of the chamber is seen.
#pragma once
#include <vector>

#include "engine/assets/template.hpp"
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"
#include "game/dungeons/logic/rooms/secret_room.hpp"
#include "game/dungeons/rooms/secret/hidden_chamber.hpp"

class GenericPlayerTrigger;
class Health;
class Mesh;
class MeshRenderer;
class SoundSource;

class DungeonSecretRoom : public Component, public IDungeonBlockInitializable {
 public:
  SecretOpening Opening() const { return _opening; }
  bool IsOpened() const { return _isOpened; }
  bool CanPull() const { return !_isOpened && _opening == SecretOpening::HiddenLever; }

  void Pull();
  void ForceOpen();

  void Initialize(const PlacedDungeonBlock& placed) override;
  void Describe(Fields& f) override;

 private:
  using Objects = std::vector<Ref<SceneObject>>;
  struct ClosedMesh {  // swaps the mesh of a thing that is both inside and outside, such as the floor
    Ref<MeshRenderer> Filter;
    Ptr<::Mesh> Mesh, Open;
    void Show(bool isClosed);
    void Describe(Fields& f);
  };

  static void Show(const Objects& objects, bool isShown);
  void Open(bool slides);
  Task<> Sink();
  void Reveal();
  Task<> WakeRisen();

  Task<> KeepHidden();
  void HideChamber();
  bool LiesInChamber(const Component& part, const Bounds& box) const;
  Vec3 WallCentre() const { return _wall ? _wall->Position() : Tf().Position(); }

  Guid _guid;
  Ref<Transform> _wall;
  Ref<Health> _breaker;  // takes the blows at the wall
  Objects _breakableHints, _leverHints, _brokenRemains;
  Ref<GenericPlayerTrigger> _risen;  // spawners in the chamber wait for this trigger
  Ptr<Template> _openFx;
  Ref<SoundSource> _slideSfx;
  float _sinkDepth = 3.4f, _sinkSeconds = 2;
  bool _hideChamber = false;  // also hides whatever lies in the block's colliders, outside its SilentColliders()
  Objects _chamber;           // hidden even without _hideChamber
  std::vector<ClosedMesh> _closedMeshes;

  HiddenChamber _hidden;
  PlacedDungeonBlock _placed;
  SecretOpening _opening = SecretOpening::BreakableWall;
  bool _isOpened = false;
};
