// While the hero is in another block, hides the scenery of this block that is between him and the camera.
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
  static constexpr float RecheckDistance = 0.2f;  // metres; after a shorter move the view counts as the same
  static constexpr double RecheckSeconds = 0.25;

  int PartCount() const { return int(_parts.size()); }
  int HiddenCount() const;

  static bool CanHide(const Renderer& renderer);

  void Initialize(const PlacedDungeonBlock& block) override;
  void Evaluate();
  void OnDestroyed() override;

 private:
  struct Part {  // a piece of scenery that may be hidden
    Ref<::Renderer> Renderer;
    Ref<RenderersDisabler> Group;  // null if there is none; it may hide the renderer, too
    bool IsHidden = false;         // whether this hider has hidden it
    bool HasCollider = false;      // if false, its bounds are tested instead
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
  bool HasHeroChangedBlocks() const;  // since the last evaluation, into this block or out of it
  void SetPart(Part& part, bool hide);
  void KeepHidden();
  void ShowAll();

  std::vector<Part> _parts;
  std::unordered_map<uint64_t, std::vector<int>> _partsOfCollider;  // the indices of its parts, by the collider's id
  Ref<DungeonBlock> _block;
  Ref<DungeonBlockWallHider> _walls;  // of the same room
  bool _ownBlock = false;             // whether the hero counts as being in this block
  Vec3 _evaluatedFeet, _evaluatedCamera;
  int _evaluatedVersion = NotEvaluated;
  bool _isWatching = false;
};
