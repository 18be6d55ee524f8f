// A crane that holds a heavy load over a marked square. The hero lets it fall on whoever stands there. It stays down
// until the run ends, but he can wind it up again if its owner allows it.
#pragma once
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"
#include "game/dungeons/blocks/scene/baked_piece.hpp"
#include "game/dungeons/echoes/echoes_crush.hpp"
#include "game/dungeons/echoes/echoes_winder.hpp"

class Collider;
class EchoesRopePost;
class NavObstacle;

class EchoesCraneDrop : public Component, public IDungeonBlockInitializable, public IBakedPiece {
 public:
  Event<EchoesCraneDrop&> Landed;  // raised after the load has crushed whoever was below

  bool IsDropped() const { return _dropped; }  // from the call of Drop until the load is wound up again
  bool IsSpent() const { return _spent; }      // shattered for good
  float Wound() const { return _wound; }       // how far a fallen load is wound up, 0 to 1; 0 once it hangs
  bool IsInSquare(Vec3 point) const;
  Ref<DungeonTrapMarker> Marker() const { return _weight.Marker; }

  void Drop();
  void AllowWinding();
  void Shatter();
  void ShowSpent();  // like `Shatter`, but without the effect, and even if the load still hangs

  void Initialize(const PlacedDungeonBlock& placed) override;
  void AddTo(BlockMetadata& block, const BakedPlace& place) const override;
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Task<> Fall();
  void Crush() const;

  Task<> Wind(EchoesRopePost& post);
  bool WindOn(float seconds);
  void OnWoundUp();

  void ShowWound(float wound);
  void ShowLanded();
  void ShowHanging();
  void ShowRope(bool taut) const;
  void SetCover(bool on) const;
  void StopUsing() const;

  Guid _guid;
  Ref<EchoesRopePost> _post;
  Ref<Transform> _load, _landed;  // the load, and where it lands: the middle of the square
  float _size = 5;                // of the square, in metres
  Ref<SceneObject> _ropeTaut, _ropeSlack, _mark;
  std::vector<Ref<Collider>> _cover;  // enabled, like the obstacle, while the load lies on the ground
  Ref<NavObstacle> _obstacle;
  Ptr<Template> _impact, _breakEffect;
  Ptr<AudioEffect> _creakSfx, _impactSfx;
  EchoesCrush::Weight _weight{.EnemyDamage = 2000, .PlayerShare = 0.4f};
  float _fallSeconds = 0.35f, _windSeconds = 4;
  WindingStyle _winding;

  Guid _key;
  Pose _hanging;
  Vec3 _hook, _ropeEnd;  // _ropeEnd is relative to the load
  bool _dropped = false, _spent = false;
  float _wound = 0;
};
