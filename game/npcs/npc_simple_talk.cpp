// A person whose name and lines come from the content files. He starts from his first line each time the game starts.
#include "engine/data/types.hpp"
#include "engine/sound/sound_clip.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/npcs/speaking_npc.hpp"

class Npc_SimpleTalk : public SpeakingNpc {
 public:
  Npc_SimpleTalk() : SpeakingNpc({.States = ""}) {}

  LocString CharacterName() const override { return _name; }
  LocString Role() const override { return _role; }

  void OnCreated() override {
    SpeakingNpc::OnCreated();
    RotateToTargetOnInteract = false;
  }
  void Describe(Fields& f) override {
    SpeakingNpc::Describe(f);
    f("guid", _speech.Id, Fill::Required);
    f("name", _name);
    f("role", _role);
    f("entries", _entries);
  }

 private:
  ObservableProperty<int>& Said() const { return _speech.Counter("{0}").RuntimeProgress; }
  bool RepeatsHimself() override { return Said() >= int(_entries.size()); }

  Task<> Converse() override {
    ObservableProperty<int>& said = Said();
    const DialogueEntry next = GetItemClampedOrDefault(_entries, said);
    said += 1;
    const Conversation::Line line(_speech, next);
    co_await line.Ended();
  }

  LocString _name, _role;
  std::vector<DialogueEntry> _entries;
};
REGISTER_TYPE(Npc_SimpleTalk);
