// The people of the story. What they share is here, so that each is a short row and his rule for quests (README.md).
#pragma once
#include "game/npcs/speaking_npc.hpp"
#include "game/quests/mark_quests.hpp"
#include "game/services/facade.hpp"

class StoryNpc : public SpeakingNpc {
 public:
  struct Profile {
    ::Name Name, Role;         // of "Master"
    bool TurnsToHero = true;   // when he is spoken to
    bool TalkIsFirst = false;  // before what his other components offer
    ::Name Idle = {};          // asked for in every frame; none: his animator's own
    int IdleLayer = 0;
    TalkGestures Gestures = {};
    bool GesticulatesForOthers = false;  // when other components let him speak
  };

  LocString CharacterName() const override { return {"Master", _profile.Name}; }
  LocString Role() const override { return {"Master", _profile.Role}; }
  void Talk(CancelToken token) override;

  void OnCreated() override;
  void OnFrame() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 protected:
  explicit StoryNpc(const Profile& profile) : SpeakingNpc(profile.Gestures), _profile(profile) {}

  virtual TalkList& NextList() = 0;  // of which the next line is
  // Quests go on here. The person may be gone by now, but never what the hero has earned by listening.
  virtual void LineEnded(TalkList& /*said*/, LineEnd /*how*/) {}
  Task<> Converse() override;  // for those who do more around a line
  bool RepeatsHimself() override { return NextList().IsOver(); }

  // To whoever hasn't heard him yet. Who is under attack comes once more when that is over.
  void SpeakFirst(PlayerInteractor& comer);
  void PlayIdle(::Name state, int layer = 0);

  static ::Quests& Quests() { return HeroQuests(); }
  static bool Begin(Quest& quest) { return MarkActive(quest); }
  static bool Complete(Quest& quest) { return MarkCompleted(quest); }

 private:
  Task<> WaitForCalm(Ref<PlayerInteractor> comer);

  const Profile _profile;
};
