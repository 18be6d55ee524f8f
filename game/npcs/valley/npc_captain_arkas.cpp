// Captain Arkas, who leans over his map until the hero comes, and asks him to look for a missing squad of scouts.
#include "engine/data/types.hpp"
#include "game/animation/character_animator.hpp"
#include "game/npcs/quest_rewards.hpp"
#include "game/npcs/story_npc.hpp"

class Npc_Captain_Arkas : public StoryNpc {
 public:
  Npc_Captain_Arkas()
      : StoryNpc({.Name = "Arkas",
                  .Role = "City Guard",
                  .TurnsToHero = false,
                  .Gestures = {.States = "Dialogue_31_Idle_{0}", .First = 2, .Last = 3},
                  .GesticulatesForOthers = true}) {}

  void OnFrame() override {
    if (!_speech.IsGesticulating()) PlayIdle(_detected ? ::Name("Dialogue_31_Idle_1") : ::Name("Lean_Table_Idle"));
  }
  void Describe(Fields& f) override {
    StoryNpc::Describe(f);
    f("rewards", _rewards);
  }

 private:
  static bool IsSquadFound() {
    const Quest& report = Quests().TheMissingSquad.ReportToArkas;
    return report.IsActive() || report.IsCompletedSuccessfully();
  }

  TalkList& NextList() override { return IsSquadFound() ? _squadFound : _squadMissing; }

  void LineEnded(TalkList&, LineEnd) override {
    constexpr int HasShownPath = 4, HasToldOfScouts = 5, HasHeardReport = 2;
    if (!IsSquadFound()) {
      if (_squadMissing.Heard() >= HasShownPath) Begin(Quests().TheMountainCity.TheBypassingPath);
      if (_squadMissing.Heard() >= HasToldOfScouts) Begin(Quests().TheMissingSquad.FootstepsOfTheScouts);
    } else if (_squadFound.Heard() >= HasHeardReport) {
      Complete(Quests().TheMissingSquad.ReportToArkas);
      if (Complete(Quests().TheMissingSquad)) GrantQuestRewards(_rewards, "Npc_Captain_Arkas").Detach();
    }
  }

  void HeroComes(PlayerInteractor&) override {
    if (_speech.HeroComes()) return;
    _detected = true;
    Move("Lean_Table_End");
  }
  void HeroLeaves(PlayerInteractor& interactor) override {
    _detected = false;
    Move("Lean_Table_Start");
    StoryNpc::HeroLeaves(interactor);
  }
  void Move(::Name state) {
    Animator()->SetLocked(false);
    Animator()->PlayLocked(state);
  }

  std::vector<Reward> _rewards;
  bool _detected = false;
  TalkList _squadMissing{_speech, "Arkas-{0}", 5};
  TalkList _squadFound{_speech, "Arkas-end-{0}", 4, "{0}-end"};
};
REGISTER_TYPE(Npc_Captain_Arkas);
