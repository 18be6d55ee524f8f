// A person who is his own entry "Talk", and holds a conversation.
#pragma once
#include "game/npcs/conversation.hpp"
#include "game/npcs/npc_interactable_base.hpp"
#include "game/services/facade.hpp"

class SpeakingNpc : public NpcInteractableBase, public IAdditionalInteraction, public ICharacter {
 public:
  using NpcInteractableBase::Interact;
  void Interact(PlayerInteractor&) override {
    if (!RepeatsHimself() || !Facade::DialogueOverlay->EndLineBefore(this, !WantsMoreThanTalk())) Converse().Detach();
  }
  Ref<IInteractable> Interactable() override { return this; }
  LocString Name() const override { return {"Master", "Talk"}; }
  Task<Ptr<Sprite>> IconProvider() override { return NpcInteractableBase::IconProvider(); }
  Vec3 VoicePosition() const override { return WorldPosition(); }

  void OnCreated() override;
  void OnDestroyed() override;

 protected:
  explicit SpeakingNpc(TalkGestures gestures) : _speech(this, gestures) {}

  virtual Task<> Converse() = 0;  // one line, each time he is asked
  // Nothing is left but to say the same once more: who presses on has read it, and it ends.
  virtual bool RepeatsHimself() { return false; }
  virtual bool WantsMoreThanTalk() { return false; }  // once his line is out, a press goes on with that
  void HeroComes(PlayerInteractor&) override { _speech.HeroComes(); }
  void HeroLeaves(PlayerInteractor&) override { _speech.HeroLeaves(); }

  Conversation _speech;
};
