/*
 * After a perfect dodge, gives the hero a short time in which a heavy attack can stab the enemy he
 * dodged. The dodge event stores the attacker and grants a free attack, whose lifetime is also the
 * lifetime of this chance. StabLevel then decides whether the stab is possible, both for the heavy
 * move and for the glow that announces it, so the two agree.
 */
#include "game/masteries/moves/finishers/player_answer_from_the_shadow.hpp"

#include "game/combat/weapons/weapon.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/masteries/mastery_targeting.hpp"
#include "game/masteries/moves/defence/player_perfect_dodge.hpp"
#include "game/masteries/moves/finishers/player_backstab.hpp"
#include "game/masteries/rogue/rogue_mastery_data.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/attack/player_execution.hpp"
#include "game/player/attack/player_heavy_actions.hpp"
#include "game/player/defence/player_exhaustion.hpp"
#include "game/player/input/player_target_finder.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(PlayerAnswerFromTheShadow);

void PlayerAnswerFromTheShadow::OnFirstFrame() {
  _perfectDodge->Dodged.Add(this, &PlayerAnswerFromTheShadow::OnDodged);
  PlayerHeavyActions& actions = _player->Attacker().HeavyActions();
  actions.Moves(HeavyMove::AnswerFromTheShadow).Set(this, &PlayerAnswerFromTheShadow::TryBackstab);
}

// A further dodge replaces the attacker, so only the latest one can be stabbed.
void PlayerAnswerFromTheShadow::OnDodged(AI& attacker) {
  const auto rogue = Facade::GetMasteryData<RogueMasteryData>();
  if (!rogue || !IsLearned(rogue->AnswerFromTheShadow)) return;
  _attacker = &attacker;
  _player->Attacker().AllowFreeAttack(rogue->AnswerFromTheShadow->Window());
}

// No timer is kept here. The chance ends when the attacker is gone or the player no longer has a
// free attack.
bool PlayerAnswerFromTheShadow::IsOpen() const { return _attacker && _player->Attacker().HasFreeAttack(); }

// A lock on some other enemy rules out the stab; having no target at all doesn't.
bool PlayerAnswerFromTheShadow::IsLockedOrFree() const {
  return !_player->TargetFinder().CurrentTarget() || MasteryTargeting::LockedEnemy(*_player) == _attacker;
}

// Returns 0 if any condition fails. IsOpen must be tested first, as it ensures that _attacker
// isn't null before he is dereferenced below.
int PlayerAnswerFromTheShadow::StabLevel() const {
  const auto rogue = IsOpen() ? Facade::GetMasteryData<RogueMasteryData>() : nullptr;
  if (!rogue || !IsLearned(rogue->AnswerFromTheShadow) || !rogue->Backstab) return 0;
  if (!_backstab->CanStab(_attacker) || !IsLockedOrFree()) return 0;
  const int level = RogueMastery_AnswerFromTheShadow::BackstabLevel(rogue->Backstab->CurrentLevel());
  return _backstab->IsBehind(*_attacker, rogue->AnswerFromTheShadow->ConeAngle, rogue->Backstab->ReachAt(level)) ? level
                                                                                                                 : 0;
}

// A level above 0 means that StabLevel found the attacker, the mastery data and its Backstab, so
// they can be dereferenced without further checks.
bool PlayerAnswerFromTheShadow::TryBackstab(PlayerAttackStart& start) {
  const int level = StabLevel();
  return level > 0 &&
         _backstab->Backstab(start, *_attacker, *Facade::GetMasteryData<RogueMasteryData>()->Backstab, level);
}

void PlayerAnswerFromTheShadow::OnLateFrame() {
  auto isReady = [&] {
    if (!IsOpen() || _execution->IsExecuting() || _player->Exhaustion().IsExhausted()) return false;
    const Ref<Weapon> weapon = _player->Attacker().NextWeapon();
    return PlayerBackstab::CanStabWith(weapon, _player->Attacker().IsUnarmed(weapon)) && StabLevel() > 0;
  };
  // Set anew every frame, so the glow goes out as soon as one condition fails.
  _execution->Glow(*this, isReady() ? _attacker : nullptr);
}

void PlayerAnswerFromTheShadow::OnDisabled() {
  // A disabled component no longer updates the glow, so it is cleared here. The reference may
  // still be null at this point.
  if (_execution) _execution->Glow(*this, nullptr);
}

void PlayerAnswerFromTheShadow::Describe(Fields& f) {
  f("player", _player, Fill::Self);
  f("perfectDodge", _perfectDodge, Fill::Self);
  f("backstab", _backstab, Fill::Self);
  f("execution", _execution, Fill::Self);
}
