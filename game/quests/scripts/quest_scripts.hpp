// Base classes of small components that tie the story to a place. Derive from one of the four, and add only what
// differs:
//
//   struct TheWayUpQuestCompleter : QuestTrigger {
//     void Advance(Quests& quests) override { MarkCompleted(quests.RoadToTheCity.TheWayUp); }
//   };
//   REGISTER_TYPE(TheWayUpQuestCompleter);
#pragma once
#include <string>

#include "engine/scene/scene_object.hpp"
#include "game/quests/mark_quests.hpp"

class GenericPlayerTrigger;
class Gates;
class InteractablePickUp;

// Scenery that is active only in one state of the story. The state is checked once, in OnCreated.
class ShownByQuest : public Component {
 public:
  void OnCreated() override { Object().SetActive(IsSo(HeroQuests()) == _showIf); }
  void Describe(Fields& f) override { f(_fieldName, _showIf); }

 protected:
  explicit ShownByQuest(const char* fieldName, bool showIf = false) : _fieldName(fieldName), _showIf(showIf) {}
  virtual bool IsSo(const Quests& quests) const = 0;

 private:
  const char* const _fieldName;
  bool _showIf;
};

// Moves the story on whenever the hero enters the trigger.
class QuestTrigger : public Component {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override;

 protected:
  explicit QuestTrigger(double secondsLater = 0) : _secondsLater(secondsLater) {}
  virtual bool IsDue(const Quests&) const { return true; }  // checked right before Advance
  virtual void Advance(Quests& quests) = 0;                 // the scene may be unloaded by then

 private:
  Task<> OnHeroCame();

  Ref<GenericPlayerTrigger> _trigger;
  const double _secondsLater;
};

// Moves the story on when the hero picks a thing up.
class QuestPickUp : public Component {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override;

 protected:
  virtual void Advance(Quests& quests, const InteractablePickUp& taken) = 0;

 private:
  Ref<InteractablePickUp> _pickUp;
};

// Reacts to open gates. If they are already open when the scene is loaded, it does so in its first frame.
class WhenGatesOpen : public Component {
 public:
  void OnCreated() override;
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 protected:
  virtual void OnOpened() = 0;  // may be called again

  Ref<Gates> _gates;
};
