// While a button is held, and for a few seconds after, things around the hero that he can use glow, and the loot filter
// hides nothing.
#pragma once
#include <vector>

#include "engine/scene/component.hpp"
#include "game/player/interaction/loot_label_source.hpp"

class Player;
class Renderer;

class PlayerLootReveal : public Component, public ILootLabelSource {
 public:
  void Hold();
  void Release() { EndAfterAWhile().Detach(); }

  bool IsActive() const override { return _isActive; }
  std::span<const Ref<IInteractable>> Revealed() const override { return _revealed; }

  void OnCreated() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;

 private:
  void SetActive(bool isActive);
  Task<> EndAfterAWhile();
  Task<> KeepSearching();
  void Search();
  bool Reveals(const IInteractable& thing) const;
  void CollectGlow(const SceneObject& thing);

  Ref<Player> _player;
  float _keepAfterRelease = 5, _refreshInterval = 0.2f;
  float _radius = 20, _secretRadius = 3, _maxGlowWidth = 4;

  std::vector<Ref<Collider>> _overlaps;
  std::vector<Ref<IInteractable>> _revealed;
  std::vector<Ref<Renderer>> _glowing, _nextGlowing;
  CancelSource _countdown, _searching;
  bool _isActive = false;
};
