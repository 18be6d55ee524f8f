// The way up to the place where the cursed straw is burnt. The ladder that lies nearest is too short for it.
#include "game/quests/mark_quests.hpp"
#include "game/world/carrying/socket_interactable.hpp"
#include "game/world/object_spawner.hpp"

// Marks which of the two ladders a thing is.
class CursedStrawQuestPlaceLadder_Short : public Component {};
class CursedStrawQuestPlaceLadder_Long : public Component {};
REGISTER_TYPE(CursedStrawQuestPlaceLadder_Short);
REGISTER_TYPE(CursedStrawQuestPlaceLadder_Long);

class CursedStrawQuestPlaceLadder : public Component {
 public:
  void OnCreated() override { _socket->PlacedAndActivated.Add(this, &CursedStrawQuestPlaceLadder::OnPlaced); }
  void Describe(Fields& f) override {
    f("socket", _socket, Fill::Self);
    f("placedShortLadder", _placedShortLadder, Fill::Required);
    f("placedLongLadder", _placedLongLadder, Fill::Required);
  }

 private:
  void OnPlaced(SocketItem& ladder) {
    if (ladder.Find<CursedStrawQuestPlaceLadder_Short>()) PlaceShort();
    if (ladder.Find<CursedStrawQuestPlaceLadder_Long>()) PlaceLong();
  }

  // Clears the socket's flag, so that it takes another ladder.
  void PlaceShort() {
    Show(*_placedShortLadder);
    MarkAsSpawned().Detach();
    _socket->Flag() = false;
    MarkActive(Curse().FindLongerLadder);
  }

  void PlaceLong() {
    Show(*_placedLongLadder);
    if (const auto spawner = _placedShortLadder->Find<ObjectSpawner>()) spawner->Flag() = true;
    if (Curse().FindLongerLadder.IsActive()) MarkCompleted(Curse().FindLongerLadder);
  }

  void Show(const SceneObject& ladder) {
    for (const auto each : {_placedShortLadder, _placedLongLadder}) each->SetActive(each.Get() == &ladder);
  }

  // Sets the spawner's flag only after its first frame: a spawner that finds its flag set in that frame destroys its
  // object.
  Task<> MarkAsSpawned() {
    for (int i = 0; i < 3; ++i) co_await Wait::NextFrame(this);
    if (const auto spawner = _placedShortLadder ? _placedShortLadder->Find<ObjectSpawner>() : nullptr)
      spawner->Flag() = true;
  }

  static CursedStrawField& Curse() { return HeroQuests().CursedStrawField; }

  Ref<SocketInteractable> _socket;
  Ref<SceneObject> _placedShortLadder, _placedLongLadder;
};
REGISTER_TYPE(CursedStrawQuestPlaceLadder);
