// The base of most people of the story. Each adds little more than his Profile and his rules for quests (README.md).
#pragma once
#include "game/npcs/speaking_npc.hpp"
#include "game/quests/mark_quests.hpp"
#include "game/services/facade.hpp"

class StoryNpc : public SpeakingNpc {
 public:
  struct Profile {
    ::Name Name, Role;         // keys in "Master"
    bool TurnsToHero = true;   // when he is spoken to
    bool TalkIsFirst = false;  // in the list, above what his other components offer
    ::Name Idle = {};          // played in every frame; empty: his animator's own
    int IdleLayer = 0;
    TalkGestures Gestures = {};
    bool GesticulatesForOthers = false;  // gestures while other components show his lines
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

  virtual TalkList& NextList() = 0;  // from which the next line comes
  // Called after each line, to advance quests. The person may have been destroyed by then, but the hero must still get
  // what he has earned by listening.
  virtual void LineEnded(TalkList& /*said*/, LineEnd /*how*/) {}
  Task<> Converse() override;  // override it to do more around a line
  bool RepeatsHimself() override { return NextList().IsOver(); }

  // Says the first line, if the hero hasn't heard any yet. If the hero is under attack, it waits until that is over.
  void SpeakFirst(PlayerInteractor& comer);
  void PlayIdle(::Name state, int layer = 0);

  static ::Quests& Quests() { return HeroQuests(); }
  static bool Begin(Quest& quest) { return MarkActive(quest); }
  static bool Complete(Quest& quest) { return MarkCompleted(quest); }

 private:
  Task<> WaitForCalm(Ref<PlayerInteractor> comer);

  const Profile _profile;
};
