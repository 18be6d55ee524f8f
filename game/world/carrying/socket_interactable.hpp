// A place that accepts one kind of carried thing. It keeps the thing for good, and looks different from then on.
#pragma once
#include <vector>

#include "engine/assets/asset.hpp"
#include "game/world/carrying/carry_overhead_intractable.hpp"
#include "game/world/saved_flag.hpp"

class AudioEffect;

class SocketItemData : public Asset {
 public:
  const ::Guid& Guid() const { return _guid; }
  void Describe(Fields& f) override { f("guid", _guid, Fill::Required); }

 private:
  ::Guid _guid;
};

// Marks which kind of thing a CarryOverheadIntractable is. Both are on the same object.
class SocketItem : public Component {
 public:
  const SocketItemData& SocketItemId() const { return *_socketItemId; }
  void Describe(Fields& f) override { f("socketItemId", _socketItemId, Fill::Required); }

 private:
  Ptr<SocketItemData> _socketItemId;
};

// If other code clears the flag, the socket accepts another item but keeps its look. Deactivate resets both.
class SocketInteractable : public Mechanism, public SavedFlag, public ICarriedReceiver {
 public:
  SocketInteractable() : Mechanism({.FromEnd = 2}) {}

  Event<SocketItem&> PlacedAndActivated;  // the item is destroyed afterwards

  void Activate();
  void Deactivate();

  bool Takes(const CarryOverheadIntractable& carried) const override;
  bool CanInteract() const override { return Mechanism::CanInteract() && !Flag(); }
  LocString Name() const override { return {"Master", "Insert"}; }

  void OnCreated() override { Show(Flag()); }
  void Describe(Fields& f) override;

 private:
  Task<> Use(Ref<Player> hero) override;
  void Show(bool isActivated);

  Ptr<SocketItemData> _socketItem;
  Ptr<AudioEffect> _activateSfx;
  Ref<SceneObject> _activeFx;
  std::vector<Ref<SceneObject>> _whenActive, _whenInactive;
  bool _isActivated = false;
};
