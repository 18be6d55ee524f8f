#include "game/npcs/speaking_npc.hpp"

void SpeakingNpc::OnCreated() {
  NpcInteractableBase::OnCreated();
  _speech.ComeFrom(*this);
  _interactions.push_back(this);
}

void SpeakingNpc::OnDestroyed() {
  _speech.HeroLeaves();
  NpcInteractableBase::OnDestroyed();
}
