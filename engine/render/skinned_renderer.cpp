/*
 * Draws a mesh that is bent by blend shapes and by bones. Blend shapes are applied here, to a copy
 * of the mesh (_bent) that is kept until a weight or the mesh changes. For bones, Collect() passes
 * on only matrices, while Bake() and VertexInWorld() compute the skinned positions themselves. All
 * three get their matrices from BoneMatrix(). WorldBounds() doesn't follow the vertices but takes
 * a roomy cube, which it can reuse while nothing has moved.
 */
#include "engine/render/skinned_renderer.hpp"

#include "engine/assets/assets.hpp"
#include "engine/render/scene_items.hpp"

REGISTER_TYPE(SkinnedRenderer);

void SkinnedRenderer::SetShape(Ptr<Mesh> shape) {
  _shape = std::move(shape);
  _bent = nullptr;
}

float SkinnedRenderer::Blend(int shape) const {
  return shape >= 0 && size_t(shape) < _blends.size() ? _blends[size_t(shape)] : 0;
}

// Weights are percentages. Indices that the mesh doesn't have are ignored. An unchanged weight
// returns early, since dropping _bent means copying and bending the whole mesh again.
void SkinnedRenderer::SetBlend(int shape, float weight) {
  if (!_shape || shape < 0 || size_t(shape) >= _shape->BlendShapes.size()) return;
  _blends.resize(_shape->BlendShapes.size());
  if (_blends[size_t(shape)] == weight) return;
  _blends[size_t(shape)] = weight;
  _bent = nullptr;
}

// The bind pose takes a vertex from the mesh at rest into the bone's space, and the bone takes it
// into the world. A missing bone falls back to the renderer's own transform, so a mesh without
// bones still gets a usable matrix at index 0.
Mat4 SkinnedRenderer::BoneMatrix(size_t bone) const {
  const Transform* at = bone < Bones.size() ? Bones[bone].Get() : nullptr;
  if (!at) return Tf().ToWorldMatrix();
  return bone < _shape->BindPoses.size() ? at->ToWorldMatrix() * _shape->BindPoses[bone] : at->ToWorldMatrix();
}

// Needs a mesh, and leaves blend shapes out, as it starts from the positions at rest. Weights are
// bytes: 204 and 51 mean 0.8 of one bone and 0.2 of another.
Vec3 SkinnedRenderer::VertexInWorld(uint32_t vertex) const {
  Vec3 resting = _shape->Positions[vertex], place;
  if (_shape->Skins.empty()) return BoneMatrix(0).Point(resting);
  auto& skin = _shape->Skins[vertex];
  for (size_t k = 0; k < 4; ++k)
    if (skin.Weights[k]) place += BoneMatrix(skin.Bones[k]).Point(resting) * (float(skin.Weights[k]) / 255);
  return place;
}

void SkinnedRenderer::Bend(std::vector<Vec3>& positions, std::vector<Vec3>& normals) const {
  for (size_t i = 0; i < _blends.size(); ++i) {
    if (_blends[i] == 0) continue;
    auto& shape = _shape->BlendShapes[i];
    // A weight of 50 adds half of each move. Several shapes add up.
    float weight = _blends[i] / 100;
    for (size_t k = 0; k < shape.Moves.size(); ++k) positions[k] += shape.Moves[k] * weight;
    for (size_t k = 0; k < shape.Bends.size() && k < normals.size(); ++k) normals[k] += shape.Bends[k] * weight;
  }
}

// `into` must not be the renderer's own mesh, since it is cleared first. The result has no skins
// or blend shapes left, as both are worked into its vertices.
void SkinnedRenderer::Bake(Mesh& into, bool withScale) const {
  into.Clear();
  if (!_shape) {
    into.Changed();
    return;
  }
  into.TakeShape(*_shape);
  into.Skins.clear();
  into.BindPoses.clear();
  into.BlendShapes.clear();
  Bend(into.Positions, into.Normals);
  if (!_shape->Skins.empty()) {
    // Brings the vertices from the world back to the renderer. With scale, the whole matrix is
    // undone; otherwise the scale stays in the baked positions, and the result has to be placed
    // without it.
    Mat4 home = Inverse(withScale ? Tf().ToWorldMatrix() : Mat4::Placed(Tf().Position(), Tf().Rotation()));
    std::vector<Mat4> bones;
    for (size_t i = 0; i < std::max(Bones.size(), size_t(1)); ++i) bones.push_back(home * BoneMatrix(i));
    for (size_t i = 0; i < into.Positions.size(); ++i) {
      Vec3 position, normal;
      auto& skin = _shape->Skins[i];
      for (size_t k = 0; k < 4; ++k) {
        if (skin.Weights[k] == 0) continue;
        // Indices beyond the list use the last bone.
        const Mat4& bone = bones[std::min<size_t>(skin.Bones[k], bones.size() - 1)];
        float weight = float(skin.Weights[k]) / 255;
        position += bone.Point(into.Positions[i]) * weight;
        if (!into.Normals.empty()) normal += bone.Direction(into.Normals[i]) * weight;
      }
      into.Positions[i] = position;
      // A weighted sum of directions is shorter than 1 where the bones disagree.
      if (!into.Normals.empty()) into.Normals[i] = Normalized(normal);
    }
  }
  into.Changed();
}

Bounds SkinnedRenderer::LocalBounds() const { return _shape ? _shape->Box() : Bounds(); }

Bounds SkinnedRenderer::WorldBounds() const {
  const Transform* root = RootBone.Get();
  // Without a root bone or a Reach, the box also depends on the mesh, which the stance doesn't
  // record, so it is computed each time.
  if (!root || Reach <= 0) return FindBounds();
  const Stance stance{RootBone, root->Changes(), Tf().Changes(), Reach};
  if (stance == _stanceOfBounds) return _bounds;
  Tf().ToWorldMatrix();  // Changes() counts a change only if the transform was read before it
  _stanceOfBounds = stance;
  _bounds = FindBounds();
  return _bounds;
}

// A pose may reach beyond the box of the mesh at rest: arms spread, bodies lie down. So this is a cube around the root
// bone, with room for any pose.
Bounds SkinnedRenderer::FindBounds() const {
  const Transform* root = RootBone.Get();
  Bounds box = LocalBounds();
  Vec3 size = box.Size();
  Vec3 center = (root ? *root : Tf()).ToWorld(root ? Vec3() : box.Center());
  Vec3 scale = Tf().Scale();
  // A Reach of 1.5 gives a cube 3 wide. Without one, it is the mesh's longest side plus a fifth.
  // The largest scale applies to all sides, as the pose may turn any of them anywhere.
  const float width = Reach > 0 ? 2 * Reach : 1.2f * std::max({size.X, size.Y, size.Z});
  return Bounds::Around(center,
                        Vec3::One * width * std::max({std::abs(scale.X), std::abs(scale.Y), std::abs(scale.Z)}));
}

void SkinnedRenderer::Collect(SceneItems& items) {
  if (!_shape || _shape->SubMeshes.empty()) return;
  const Mesh* shape = _shape.Get();
  if (std::ranges::any_of(_blends, [](float weight) { return weight != 0; })) {
    // Kept in a member because AddMesh() stores only a pointer to the mesh.
    if (!_bent) {
      _bent = Assets::Create<Mesh>(_shape->AssetName());
      _bent->TakeShape(*_shape);
      Bend(_bent->Positions, _bent->Normals);
      _bent->Changed();
    }
    shape = _bent.Get();
  }
  // Static to reuse its memory; AddBones() copies the matrices, so the next renderer may overwrite
  // them. There is at least one, for meshes without bones.
  static std::vector<Mat4> bones;
  bones.clear();
  for (size_t i = 0; i < std::max(Bones.size(), size_t(1)); ++i) bones.push_back(BoneMatrix(i));
  items.AddMesh(*this, *shape, Tf().ToWorldMatrix(), {.FirstBone = items.AddBones(bones)});
}

void SkinnedRenderer::Describe(Fields& f) {
  Renderer::Describe(f);
  f("mesh", _shape);
  f("bones", Bones);
  f("rootBone", RootBone);
  f("reach", Reach);
  f("updatesOffScreen", UpdatesOffScreen);
  f("blends", _blends);
}
