// A soldier of the story. He fights as others of his kind do. The hero can speak to him only between fights.
#pragma once
#include "game/npcs/story_npc.hpp"
#include "game/npcs/truce.hpp"

class Health;

class ArmedNpc : public StoryNpc {
 public:
  bool CanInteract() const override;
  void Describe(Fields& f) override;

 protected:
  explicit ArmedNpc(const Profile& profile) : StoryNpc(profile) {}

  Task<> Converse() override;
  void HeroComes(PlayerInteractor&) override;  // he speaks first if the hero hasn't heard him yet

 private:
  bool IsAlive() const;

  Truce _truce;
  Ref<::Health> _health;
};
