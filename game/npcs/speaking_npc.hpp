// A person with a conversation. The object is also the entry "Talk" in the hero's list of interactions.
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

  virtual Task<> Converse() = 0;  // usually says one line
  // True if he would only say the same once more: then a press ends his line instead of beginning it anew.
  virtual bool RepeatsHimself() { return false; }
  virtual bool WantsMoreThanTalk() { return false; }  // true: once his line has been spoken, a press calls Converse
  void HeroComes(PlayerInteractor&) override { _speech.HeroComes(); }
  void HeroLeaves(PlayerInteractor&) override { _speech.HeroLeaves(); }

  Conversation _speech;
};
