// Makes a roof or a wall see-through while the hero or another character is under or behind it.
#pragma once
#include "engine/render/mesh_renderer.hpp"
#include "game/player/input/mouse_ray.hpp"

class ArenaCharacterTrigger;
class GenericPlayerTrigger;

class ITooSmallToUncover {  // on a character for which no roof becomes see-through, such as a wasp
 public:
  virtual ~ITooSmallToUncover() = default;
};

class ReplaceMaterials : public Component, public ISeeThrough {
 public:
  bool IsTransparent() const override { return _isTransparent; }

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  bool IsAnybodyInside() const;
  void UpdateState();

  std::vector<Ref<GenericPlayerTrigger>> _playerTriggers;
  std::vector<Ref<ArenaCharacterTrigger>> _characterTriggers;
  Ref<MeshRenderer> _renderer;
  std::vector<Ref<MeshRenderer>> _renderers;
  MaterialList _replaced;

  std::vector<std::pair<Ref<MeshRenderer>, MaterialList>> _defaultMaterialsMap;
  bool _isTransparent = false;
};
