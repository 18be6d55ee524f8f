// Two fishermen who can't agree on the colour of a monster, and Eirene, who is tired of their quarrel. A hero who has
// heard both of them, or her, wants to see for himself.
#include "game/npcs/story_npc.hpp"

class Npc_Fisherman_Hydra_Base : public StoryNpc {
 protected:
  Npc_Fisherman_Hydra_Base(::Name name, std::string_view lines)
      : StoryNpc({.Name = name,
                  .Role = "Fisherman",
                  .TurnsToHero = false,
                  .Idle = "None",
                  .IdleLayer = 1,
                  .Gestures = {.Layer = 1}}),
        _entries(_speech, lines, 1) {}

  virtual void ActivateQuest() = 0;

  // If the other fisherman's step is open, the hero has heard both stories, and they don't fit.
  static void Doubt(const SubQuest& other) {
    if (other.IsActive()) Begin(Quests().ShadowOverTheWaters.BlackOrWhite);
  }

 private:
  TalkList& NextList() override { return _entries; }
  void LineEnded(TalkList&, LineEnd) override { ActivateQuest(); }
  void HeroLeaves(PlayerInteractor& interactor) override {
    StoryNpc::HeroLeaves(interactor);
    if (_entries.Heard() >= 2) ActivateQuest();
  }

  TalkList _entries;
};

struct Npc_Fisherman_Hydra_Black : Npc_Fisherman_Hydra_Base {
  Npc_Fisherman_Hydra_Black() : Npc_Fisherman_Hydra_Base("Theron", "Theron-{0}") {}
  void ActivateQuest() override {
    Begin(Quests().ShadowOverTheWaters.DarknessFromTheDepths);
    Doubt(Quests().ShadowOverTheWaters.PhantomOfTheSea);
  }
};
REGISTER_TYPE(Npc_Fisherman_Hydra_Black);

struct Npc_Fisherman_Hydra_White : Npc_Fisherman_Hydra_Base {
  Npc_Fisherman_Hydra_White() : Npc_Fisherman_Hydra_Base("Lykos", "Lykos-{0}") {}
  void ActivateQuest() override {
    Begin(Quests().ShadowOverTheWaters.PhantomOfTheSea);
    Doubt(Quests().ShadowOverTheWaters.DarknessFromTheDepths);
  }
};
REGISTER_TYPE(Npc_Fisherman_Hydra_White);

struct Npc_Fisherman_Hydra_DoesNotExists : Npc_Fisherman_Hydra_Base {
  Npc_Fisherman_Hydra_DoesNotExists() : Npc_Fisherman_Hydra_Base("Eirene", "Eirene-{0}") {}
  void ActivateQuest() override { Begin(Quests().ShadowOverTheWaters.BlackOrWhite); }
};
REGISTER_TYPE(Npc_Fisherman_Hydra_DoesNotExists);
