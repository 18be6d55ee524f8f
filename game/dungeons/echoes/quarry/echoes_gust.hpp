// Wind that blows along a ledge, again and again, and over its edge. The hero stands firm behind his raised guard.
#pragma once
#include <vector>

#include "engine/math/bounds.hpp"
#include "game/dungeons/blocks/scene/baked_piece.hpp"
#include "game/dungeons/echoes/echoes_crush.hpp"

class AI;
class AudioEffect;
class ParticleSystem;
class Player;

// The object stands at the start of the wind's lane, and its x axis points to the edge.
class EchoesGust : public Component, public IBakedPiece {
 public:
  bool ExcludesRevive(Vec3 point) const;  // true in and close to the lane: nobody is revived there

  void AddTo(BlockMetadata& block, const BakedPlace& place) const override;
  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;

 private:
  struct Shelter : Rect {  // in local x and z
    void Describe(Fields& f);
  };
  Task<> BlowOnAndOn(CancelToken enabled);
  Task<> Blow(CancelToken enabled);
  void RestAfterRevivalOf(Ref<Player> hero);

  bool IsInLane(Vec3 point) const;
  template <class F> void ForEachEnemy(F act) const;  // in the lane
  void ThrowOverTheEdge();
  Task<> Throw(AI& thrown, float toEdge);
  void PushHero(float seconds) const;
  void PushEnemies(float seconds) const;

  int _lane = 0;  // lanes with odd numbers blow while even ones are calm
  float _length = 11, _width = 5;
  std::vector<Shelter> _calm;  // where nobody is pushed
  Ref<ParticleSystem> _puff, _lines;
  Ptr<AudioEffect> _whistleSfx, _blowSfx;
  Ref<DungeonTrapMarker> _marker;

  CancelSource _loop;
  Subscription _zone, _revival;
  Ref<Player> _hero;  // the wind pauses after this hero is revived
  double _calmUntil = 0;
  std::vector<Ref<AI>> _falling;
};
