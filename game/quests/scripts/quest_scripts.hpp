// Small components that tie the story to a place. Each is one of four shapes, and adds only what differs:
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

// Scenery that is there only in one state of the story. It looks once, when it wakes.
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

// The hero's coming moves the story on, whenever he comes.
class QuestTrigger : public Component {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override;

 protected:
  explicit QuestTrigger(double secondsLater = 0) : _secondsLater(secondsLater) {}
  virtual bool IsDue(const Quests&) const { return true; }  // asked when it would advance
  virtual void Advance(Quests& quests) = 0;                 // the scene may have gone by then

 private:
  Task<> OnHeroCame();

  Ref<GenericPlayerTrigger> _trigger;
  const double _secondsLater;
};

// So does a thing that he picks up.
class QuestPickUp : public Component {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override;

 protected:
  virtual void Advance(Quests& quests, const InteractablePickUp& taken) = 0;

 private:
  Ref<InteractablePickUp> _pickUp;
};

// What follows from open gates. They may have been opened in an earlier game: then it follows as the scene begins.
class WhenGatesOpen : public Component {
 public:
  void OnCreated() override;
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 protected:
  virtual void OnOpened() = 0;  // may be called again

  Ref<Gates> _gates;
};
