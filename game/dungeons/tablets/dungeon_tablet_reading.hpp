// A base for things in dungeons that the hero can read. The text closes when he closes it or walks away.
#pragma once
#include "engine/scene/scene_object.hpp"
#include "game/player/interaction/interactable.hpp"

class DialogueToken;

class DungeonTabletReading : public SingleInteractable, public IInteractableNotifyLost {
 public:
  bool IsOpen() const;
  void Close();

  bool CanInteract() const final { return IsOpen() || CanRead(); }
  LocString Name() const final { return IsOpen() ? LocString("Master", "Close") : ReadName(); }
  Task<Ptr<Sprite>> IconProvider() final;
  void Interact(IInteraction&, PlayerInteractor&) final;
  void Lost(PlayerInteractor&) override { Close(); }
  void OnDisabled() override { Close(); }

 protected:
  virtual bool CanRead() const { return true; }
  virtual LocString Text() = 0;
  virtual LocString Title() const { return {"Master", "Dungeon Tablet Title"}; }
  virtual LocString ReadName() const { return {"Master", "Read"}; }
  virtual void Begin() { Read().Detach(); }  // the hero wants to read it
  Task<> Read();
  virtual void OnRead() {}  // the text has been opened

 private:
  Ptr<DialogueToken> _token;
};
