// The hero for tests of fights, which can give him masteries, mechanics and stamina.
#pragma once
#include "game/combat/health/stamina.hpp"
#include "game/masteries/mastery_skill_data.hpp"
#include "game/mechanics/player_unique_mechanics.hpp"
#include "game/player/stats/player_stats.hpp"
#include "tests/game/support/hero_test.hpp"

class FightTest : public HeroTest {
 public:
  static void Learn(std::string_view node, int level = 1) {
    Load<MasterySkillData>(node)->StoreMasterySkill().Level = level;
    Step();
  }
  template <class Mechanic> static Mechanic& Carry() {  // gives the hero the mechanic, as an equipment set would
    const auto mechanic = Assets::Create<Mechanic>("mechanic");
    Hero().UniqueMechanics().Register(*mechanic);
    Step();
    return *mechanic;
  }
  static void GiveStaminaOf105() {
    HeroSave().Progress.Player.Stats.Endurance.Points = 20;
    Hero().Stats().ApplyStats();
    Hero().Stamina().Restore();
  }
  static int StaminaSpent() { return Hero().Stamina().MaxValue() - Hero().Stamina().Value(); }
  static bool StepUntilFree() {
    return StepUntil([] { return Playing().starts_with("Movement"); }, 5);
  }
};
