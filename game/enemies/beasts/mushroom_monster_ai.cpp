/*
 * Fits the shared SproutController with the mushroom's moves, states and looks. OwnMoves goes to
 * the base class through the constructor, and SetUpStates puts the peaceful states in front of the
 * fighting states that the base class adds.
 */
#include "game/enemies/beasts/mushroom_monster_ai.hpp"

#include "engine/data/types.hpp"
#include "game/enemies/controller/tools/random_looks.hpp"

REGISTER_TYPE(MushroomMonsterAi);

namespace {
constexpr Name MushIdle = "MushIdle", MushIdleBreak = "MushIdleBreak", MushWalk = "MushWalk";
// The plain idle fills three of the four places, so an even draw from the list gives the break
// once in four times.
constexpr Name MushIdles[]{MushIdle, MushIdle, MushIdle, MushIdleBreak};
constexpr Name MushStrafes[]{MushIdle, MushIdle, MushIdle, MushIdleBreak, MushWalk, MushWalk, "MushWalkBack"};
constexpr Name MushAttacks[]{"MushAttack01", "MushAttack02"};
}  // namespace

// The lists named here are constants of this file, so they outlive any view of them that the moves
// keep.
const SproutController::Moves MushroomMonsterAi::OwnMoves{.Walk = MushWalk,
                                                          .Hit = "MushHit",
                                                          .Guard = MushIdle,
                                                          .Strafes = MushStrafes,
                                                          .Attacks = MushAttacks,
                                                          .FarAttack = "MushAttack03",
                                                          .Size = {0.7f, 1}};

MushroomMonsterAi::MushroomMonsterAi() : SproutController(OwnMoves) {}

void MushroomMonsterAi::SetUpStates(StateMachine& stateMachine) {
  stateMachine.AddState<State_IdleStay>(MushIdles);
  stateMachine.AddState<State_IdleWalk>(MushWalk);
  stateMachine.AddState<State_Alert>();
  AddFightingStates(stateMachine);
}

void MushroomMonsterAi::Describe(Fields& f) {
  SproutController::Describe(f);
  f("attack2", _attack2);
  f("skin", _skin);
  f("materials", _materials);
}

void MushroomMonsterAi::OnFirstFrame() {
  SproutController::OnFirstFrame();
  RandomLooks::Skin({_skin}, _materials);
}

// Depends on the order of MushAttacks: its first entry gets `_attack`, while MushAttack02 and the
// far MushAttack03 share `_attack2`. Putting another attack first would swap the cries.
Ref<AudioEffect> MushroomMonsterAi::CryOf(Name attack) const { return attack == MushAttacks[0] ? _attack : _attack2; }
