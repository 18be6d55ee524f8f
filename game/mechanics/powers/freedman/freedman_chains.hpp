// Broken chains that hang from the hero. They swing as cloth, lie on the ground, and collide with legs and enemies.
#pragma once
#include "engine/cloth/bone_cloth.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/player/equipment/cloth_ground_plane.hpp"
#include "game/props/track_transform.hpp"

class FreedmanChains : public Component {
 public:
  struct Segment {  // a link, or the path of its end since the last CollectSegments
    Vec3 From, To;
    int Chain = 0;
  };

  void Attach(Player& hero);  // to be called once, after creation

  int Count() const { return int(_chains.size()); }
  void Fling(Vec3 right, float speed, float lift);  // each to its own side
  void Bounce(int chain, Vec3 away, float speed);
  void CollectSegments(std::vector<Segment>& segments);
  Vec3 Tip() const;  // of the first chain

  // Invisible cloth colliders that cover enemies, so that the chains collide with them.
  int EnemyBodies() const { return int(_bodies.size()); }
  void CoverEnemy(int slot, const AI& enemy, float scale);  // in every frame, since the enemy moves
  void UncoverFrom(int slot);

  void Describe(Fields& f) override;

 private:
  struct Chain {
    Ref<BoneCloth> Cloth;
    Ref<TrackTransform> Track;
    Ref<ClothGroundPlane> Ground;  // may be null
    std::string Holder;            // the bone of the hero from which it hangs
    float Side = 0;                // where a fling throws it: 1 is right, -1 is left

    std::vector<Ref<Transform>> Links;  // from the root to the tip
    std::vector<Vec3> Previous;         // where the links were at the last CollectSegments; empty after a fling

    void Describe(Fields& f);
  };
  void CreateEnemyBodies();
  void Hang(Chain& chain, Player& hero) const;
  static std::vector<Ref<Transform>> LinksOf(const BoneCloth& cloth);

  std::vector<Chain> _chains;
  std::vector<std::string> _bodyColliders{"cloth-UpperLeg_R", "cloth-UpperLeg_L", "cloth-LowerLeg_R",
                                          "cloth-LowerLeg_L"};
  int _enemyBodies = 4;
  std::vector<Ref<ClothCapsule>> _bodies;
};
