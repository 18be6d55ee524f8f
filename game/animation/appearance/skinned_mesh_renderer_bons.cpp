// A list of bones that tools keep beside a skinned mesh. The game doesn't use it, but must be able to load it.
#include "engine/scene/transform.hpp"

class SkinnedMeshRendererBons : public Component {
 public:
  std::vector<Ref<Transform>> Bones;
  void Describe(Fields& f) override { f("bones", Bones); }
};
REGISTER_TYPE(SkinnedMeshRendererBons);
