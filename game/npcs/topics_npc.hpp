// A person with several things to talk about. A topic is in the hero's list if IsOffered returns true when he comes.
//
//   class Npc_GuardsLeader_Cassius : public TopicsNpc {
//     struct DefenceInteraction : Topic {…};
//     DefenceInteraction _west{*this, …}, _north{*this, …};  // listed in this order if both are new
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
    virtual bool IsOver() const { return false; }  // true: the next line only repeats the last one
    virtual DialogueEntry NextLine() = 0;
    virtual Task<> LineEnded(LineEnd /*how*/) { co_return; }  // the person may be destroyed by then

   private:
    TopicsNpc& _person;
    const ::Name _name;  // a key in "Master"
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

  void UpdateInteractions();  // also called whenever the hero comes or leaves
  virtual Task<> Discuss(Topic& topic);
  // Gives the hero what he has earned. Called after each line, whatever its topic, and when the hero leaves. The person
  // may have been destroyed by then.
  virtual void SettleDebts() {}

  Conversation _speech{this};

 private:
  void HeroComes(PlayerInteractor&) override;
  void HeroLeaves(PlayerInteractor&) override;

  const ::Name _name, _role;  // keys in "Master"
  std::vector<Topic*> _topics;
};
