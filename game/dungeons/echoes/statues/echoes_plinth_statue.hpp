// A giant statue on a plinth. Some are held upright by a rope: if the hero cuts it, the statue falls on whoever stands
// in front of it. If he comes near or strikes the statue, it may wake as an enemy.
#pragma once
#include "engine/math/curve.hpp"
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"
#include "game/dungeons/blocks/scene/baked_piece.hpp"
#include "game/dungeons/echoes/echoes_crush.hpp"

class AudioEffect;
class DungeonBlock;
class DungeonEnemySetting;
class EchoesStake;
class Health;
class Material;
class Renderer;

enum class PlinthState : uint8_t { Dormant, Toppled, Awake, Slain };  // kept until the run ends

class EchoesPlinthStatue : public Component, public IDungeonBlockInitializable, public IBakedPiece {
 public:
  PlinthState State() const { return _state; }
  bool IsDown() const { return _state == PlinthState::Toppled || _state == PlinthState::Slain; }
  Ref<Health> Enemy() const { return _risen; }  // null until it has spawned

  // Set by a trial in its own Initialize, if the trial decides what cuts and blows do.
  bool Managed = false;
  bool Inert() const { return _inert; }  // can be neither cut nor woken
  void SetInert(bool inert);
  Event<EchoesPlinthStatue&> StakeCut, HeroHit;

  bool CanCut() const;
  void Topple(bool dropsLoot);
  void ShowFelled();  // at once, and hurting nobody
  void Wake();
  void ShowMark(bool lit) const;
  Event<EchoesPlinthStatue&> Toppled, Slain;
  Event<EchoesPlinthStatue&, Health&> Woken;

  void Initialize(const PlacedDungeonBlock& placed) override;
  void AddTo(BlockMetadata& block, const BakedPlace& place) const override;
  void OnCreated() override;
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  bool IsArmed() const;
  void SetState(PlinthState state);
  void Show(PlinthState look) const;
  void ShowRope(bool taut) const;
  void ArmStake() const;

  Task<> Cut();
  bool Hold(float seconds);
  Task<> Fall(bool dropsLoot);
  Task<> Tip();
  void Land() const;
  Task<> DropLoot() const;
  Vec3 LootPosition() const;

  void OnStruck();
  Task<> WatchApproach();
  Task<> Rise();
  void ReleaseStone() const;
  void OnRisen(SceneObject& enemy);
  void OnSlain();

  Guid _guid;
  Ref<Transform> _pivot;  // the stone and its colliders
  Ref<SceneObject> _rubble, _ropeTaut, _ropeSlack;
  Ref<EchoesStake> _stake;
  Ref<Transform> _strip;        // the box on which it falls: its position, rotation and scale
  float _drop = 0, _slide = 0;  // metres down and forwards, after it has tipped
  Ptr<DungeonEnemySetting> _enemy;
  bool _wakeOnApproach = true;
  EchoesCrush::Weight _weight{.EnemyDamage = 2000, .PlayerShare = 0.4f};
  float _tipSeconds = 1.3f, _dropSeconds = 0.3f;
  float _breakEarlySeconds = 0.25f;  // the falling statue strikes this long before it lies still
  Curve _tipCurve{{{0, 0, 0, 0},
                   {0.25f, 0.041f, 0.34f, 0.34f},
                   {0.45f, 0.143f, 0.7f, 0.7f},
                   {0.6f, 0.275f, 1.07f, 1.07f},
                   {0.72f, 0.427f, 1.46f, 1.46f},
                   {0.82f, 0.592f, 1.86f, 1.86f},
                   {0.9f, 0.755f, 2.21f, 2.21f},
                   {0.95f, 0.871f, 2.45f, 2.45f},
                   {1, 1, 2.7f, 2.7f}}};  // slow at first
  Ptr<AudioEffect> _crackSfx, _fallSfx;
  Ref<SceneObject> _impact;
  std::vector<Ref<Renderer>> _marks;
  Ptr<Material> _markLit, _markDim;
  Ref<Health> _hitbox;

  Ref<DungeonBlock> _block;
  std::string _rollKey;
  Guid _key;
  PlinthState _state = PlinthState::Dormant;
  Ref<Health> _risen;
  float _held = 0;
  bool _inert = false;
};
