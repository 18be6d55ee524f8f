// While the hero is in another block, hides what of this one stands between him and the camera.
#pragma once
#include <span>
#include <unordered_map>
#include <vector>

#include "engine/scene/scene_object.hpp"
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"

class Collider;
class DungeonBlockCollider;
class DungeonBlockWallHider;
class Renderer;
class RenderersDisabler;

class DungeonNeighbourHider : public Component, public IDungeonBlockInitializable {
 public:
  static constexpr float RecheckDistance = 0.2f;  // who has moved less sees the same
  static constexpr double RecheckSeconds = 0.25;

  int PartCount() const { return int(_parts.size()); }
  int HiddenCount() const;

  static bool CanHide(const Renderer& renderer);

  void Initialize(const PlacedDungeonBlock& block) override;
  void Evaluate();
  void OnDestroyed() override;

 private:
  struct Part {  // a piece of scenery that may go
    Ref<::Renderer> Renderer;
    Ref<RenderersDisabler> Group;  // which may keep it hidden as well
    bool IsHidden = false;         // by this hider
    bool HasCollider = false;      // else its bounds stand for it
    bool IsBlocking = false;
  };
  static constexpr int NotEvaluated = -1;
  using Boxes = std::vector<Ref<DungeonBlockCollider>>;

  static bool HoldsHero(const Boxes& colliders, const Boxes& silentColliders);
  static bool AnyBlockHoldsHero();
  static std::span<const Ref<Collider>> Rays(Vec3 feet, Vec3 camera);

  void Collect();
  void CollectColliders(SceneObject& root);
  Task<> Watch();
  void SetPart(Part& part, bool hide);
  void KeepHidden();
  void ShowAll();

  std::vector<Part> _parts;
  std::unordered_map<uint64_t, std::vector<int>> _partsOfCollider;  // by the collider's id
  Ref<DungeonBlock> _block;
  Ref<DungeonBlockWallHider> _walls;  // of the same room
  bool _ownBlock = false;             // the hero counts as being in it
  Vec3 _evaluatedFeet, _evaluatedCamera;
  int _evaluatedVersion = NotEvaluated;
  bool _isWatching = false;
};
