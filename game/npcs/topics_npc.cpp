#include "game/npcs/topics_npc.hpp"

#include "engine/data/checker.hpp"
#include "game/animation/character_animator.hpp"

TopicsNpc::Topic::Topic(TopicsNpc& person, ::Name name) : Entity(&person), _person(person), _name(name) {
  person._topics.push_back(this);
}

void TopicsNpc::Describe(Fields& f) {
  NpcInteractableBase::Describe(f);
  f("guid", _speech.Id, Fill::Required);
}

void TopicsNpc::Validate(Checker& check) const { _speech.Validate(check); }

void TopicsNpc::OnCreated() {
  NpcInteractableBase::OnCreated();
  _speech.ComeFrom(*this);
}

void TopicsNpc::OnDestroyed() {
  _speech.HeroLeaves();
  NpcInteractableBase::OnDestroyed();
}

// Topics that are still offered keep their places in the list.
void TopicsNpc::UpdateInteractions() {
  for (Topic* topic : _topics) SetInteractionVisible(*topic, topic->IsOffered());
}

void TopicsNpc::HeroComes(PlayerInteractor&) {
  _speech.HeroComes();
  UpdateInteractions();  // even if an old line continues: the hero may bring news
}

void TopicsNpc::HeroLeaves(PlayerInteractor&) {
  _speech.HeroLeaves();
  UpdateInteractions();
  SettleDebts();
}

Task<> TopicsNpc::Discuss(Topic& topic) {
  if (topic.IsOver() && Facade::DialogueOverlay->EndLineBefore(&topic)) co_return;
  const Conversation::Line line(_speech, topic.NextLine(), {.NextDialogueInteraction = &topic});
  co_await line.Ended();
  SettleDebts();
  topic.LineEnded(line.HowItEnded()).Detach();  // not awaited, since a reward may wait for a calm moment
}
