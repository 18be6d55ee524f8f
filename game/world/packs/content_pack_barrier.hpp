// Stands where a path leads into a part of the world that isn't on the device, and offers to download it.
#pragma once
#include <vector>

#include "game/player/interaction/interactable.hpp"

class Collider;
class ContentPack;
class SceneObject;
struct ContentPackStatus;

class ContentPackBarrier : public SingleInteractable {
 public:
  // Returns the barrier that the collider belongs to, or null if there is none or it isn't blocking.
  static Ref<ContentPackBarrier> TryFindBlocking(const Collider& collider);

  const Ptr<ContentPack>& Pack() const { return _pack; }
  bool IsBlocking() const { return _isBlocking; }
  Task<> AskAsync();  // offers the download in a window and waits until that closes; does nothing if it is open

  bool CanInteract() const override { return _isBlocking && !_isAsking; }
  LocString Name() const override { return LocString("Master", "ContentPack Download"); }
  void Interact(IInteraction&, PlayerInteractor&) override { AskAsync().Detach(); }

  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;

 private:
  Task<> RefreshWhenReady();
  void OnStatusChanged(const ContentPackStatus& status);
  void Refresh();

  Ptr<ContentPack> _pack;
  std::vector<Ref<SceneObject>> _blockers;  // shown while the pack is missing
  std::vector<Ref<Collider>> _blockerColliders;
  bool _isBlocking = true, _isAsking = false;
};
