// A person with several things to talk about. Each is an entry of the hero's list, for as long as there is a point to
// it.
//
//   class Npc_GuardsLeader_Cassius : public TopicsNpc {
//     struct Report : Topic {…};
//     Report _west{*this, …}, _north{*this, …};      // offered in this order
//   };
#pragma once
#include "game/npcs/conversation.hpp"
#include "game/npcs/npc_interactable_base.hpp"

class TopicsNpc : public NpcInteractableBase, public ICharacter {
 public:
  class Topic : public Entity, public IAdditionalInteraction {
   public:
    Topic(TopicsNpc& person, ::Name name);

    Ref<IInteractable> Interactable() override { return &_person; }
    LocString Name() const override { return {"Master", _name}; }
    Task<Ptr<Sprite>> IconProvider() override { return _person.IconProvider(); }
    void Interact(PlayerInteractor&) override { _person.Discuss(*this).Detach(); }

    virtual bool IsOffered() const = 0;
    virtual bool IsOver() const { return false; }  // the next line is the last one again
    virtual DialogueEntry NextLine() = 0;
    virtual Task<> LineEnded(LineEnd /*how*/) { co_return; }  // the person may be gone by then (SettleDebts)

   private:
    TopicsNpc& _person;
    const ::Name _name;  // of "Master"
  };

  LocString CharacterName() const override { return {"Master", _name}; }
  LocString Role() const override { return {"Master", _role}; }
  Vec3 VoicePosition() const override { return WorldPosition(); }

  void Talk(CancelToken token) override { _speech.Gesticulate(token).Detach(); }

  void OnCreated() override;
  void OnDestroyed() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 protected:
  TopicsNpc(::Name name, ::Name role) : _name(name), _role(role) {}

  void UpdateInteractions();  // also when the hero comes and goes
  virtual Task<> Discuss(Topic& topic);
  // After each line, whatever it was about, and when the hero leaves. The person may be gone by then, but not what the
  // hero has earned.
  virtual void SettleDebts() {}

  Conversation _speech{this};

 private:
  void HeroComes(PlayerInteractor&) override;
  void HeroLeaves(PlayerInteractor&) override;

  const ::Name _name, _role;  // of "Master"
  std::vector<Topic*> _topics;
};
