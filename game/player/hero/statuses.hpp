// What being stunned or fatigued does to the hero.
#pragma once
#include "game/combat/over_time/dot_loop_sound.hpp"
#include "game/combat/over_time/status_dots.hpp"
#include "game/player/player.hpp"

class Player::Statuses : public Entity {
 public:
  explicit Statuses(Player& player);

  ::Stunable Stun;
  ::Fatigueable Fatigue;

  void Stop();
  void Silence();  // ends the sounds for good

 private:
  void OnStunned();
  void SetFatigued(bool isFatigued);
  DotLoopSound::Play Ringing(float volume);

  Player& _player;
  DotLoopSound _stunLoop, _fatigueLoop;
};
