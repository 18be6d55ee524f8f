// A crane's boom that turns for ever, with a load at its end that knocks down whoever is in the way. At a post the hero
// can brake it for a while.
#pragma once
#include "game/dungeons/blocks/scene/baked_piece.hpp"
#include "game/dungeons/echoes/echoes_crush.hpp"

class AudioEffect;
class CustomAudioSource3D;
class EchoesRopePost;

class EchoesTurningBoom : public Component, public IBakedPiece {
 public:
  bool IsBraked() const { return _target <= 0; }
  float Speed() const { return _speed; }    // 0 to 1
  float Period() const { return _period; }  // seconds of a turn at full speed

  void AddTo(BlockMetadata& block, const BakedPlace& place) const override;
  void OnCreated() override;
  void OnFrame() override;
  void OnDisabled() override { StopSound(); }
  void Describe(Fields& f) override;

 private:
  void Turn(float seconds);
  void HumAsItTurns();
  void StopSound();
  Task<> Brake();

  Ref<Transform> _arm, _load;  // the arm turns about its own y
  Ref<EchoesRopePost> _brake;
  Vec3 _hitSize{2.2f, 2, 2.2f};
  float _period = 14, _brakeSeconds = 6;
  float _easeSeconds = 0.8f;  // to stop, and to get going again
  float _rearmSeconds = 2;    // from full speed until it can be braked again
  float _rehitSeconds = 1.5f;
  Ptr<AudioEffect> _turnSfx, _brakeSfx;
  EchoesCrush::Weight _weight{.EnemyDamage = 2000, .PlayerShare = 0.3f};

  float _speed = 1, _target = 1, _turned = 0;
  Quat _rest;
  EchoesCrush::LastHits _struck;
  Ref<CustomAudioSource3D> _turning;
  float _turnVolume = 1;
};
