// Components that only files name, each with one small say in where its object stands.
#include "engine/data/types.hpp"
#include "engine/scene/scene_object.hpp"

// It never turns, whatever its parent does.
class QuaternionIdentity : public Component {
 public:
  void OnLateFrame() override { Tf().SetRotation(Quat::Identity); }
};
REGISTER_TYPE(QuaternionIdentity);

// It becomes a root of its scene, and stays where it is.
class UnparentOnEnable : public Component {
 public:
  void OnEnabled() override { Tf().SetParent(nullptr); }
};
REGISTER_TYPE(UnparentOnEnable);

// Tells authors by how many degrees they may turn a copy. The game doesn't.
class RandomYRotation : public Component {
 public:
  void Describe(Fields& f) override { f("range", _range); }

 private:
  int _range = 10;
};
REGISTER_TYPE(RandomYRotation);
