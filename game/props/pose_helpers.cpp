// Small components that only content files use, for the pose of an object or its place in the tree.
#include "engine/data/types.hpp"
#include "engine/scene/scene_object.hpp"

// Keeps the object unrotated in the world, whatever its parent does.
class QuaternionIdentity : public Component {
 public:
  void OnLateFrame() override { Tf().SetRotation(Quat::Identity); }
};
REGISTER_TYPE(QuaternionIdentity);

// Detaches the object from its parent, without moving it.
class UnparentOnEnable : public Component {
 public:
  void OnEnabled() override { Tf().SetParent(nullptr); }
};
REGISTER_TYPE(UnparentOnEnable);

// Only a note for authors: by how many degrees they may turn a copy. The game doesn't use it.
class RandomYRotation : public Component {
 public:
  void Describe(Fields& f) override { f("range", _range); }

 private:
  int _range = 10;
};
REGISTER_TYPE(RandomYRotation);
