#include "game/dungeons/blocks/hiding/dungeon_block_wall_hider.hpp"

#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/blocks/hiding/dungeon_camera_side_hider.hpp"
#include "game/dungeons/blocks/scene/dungeon_block_collider.hpp"

REGISTER_TYPE(DungeonBlockWallHider);

void DungeonBlockWallHider::Face::Describe(Fields& f) {
  f("box", Box);
  f("outward", Outward);
  f("renderers", Renderers);
}

void DungeonBlockWallHider::Describe(Fields& f) {
  f("renderers", _renderers);
  f("faces", _faces);
}

void DungeonBlockWallHider::Initialize(const PlacedDungeonBlock& block) {
  _contacts.clear();
  _hideCounts.assign(_renderers.size(), 0);
  _faceHidden.assign(_faces.size(), false);
  _colliders = block.Block->Colliders();
  for (int i = 0; i < int(_colliders.size()); ++i) {
    auto box = _colliders[size_t(i)];
    if (!box) continue;
    _contacts.push_back(box->TriggerEnter.Subscribe(this, [this, i](Collider& other) { OnBoxEnter(i, other); }));
    _contacts.push_back(box->TriggerExit.Subscribe(this, [this, i](Collider& other) { OnBoxExit(i, other); }));
    if (box->HasPlayerInside()) Hide(i);
  }
}

void DungeonBlockWallHider::OnBoxEnter(int box, Collider& other) {
  if (other.Find<Player>()) Hide(box);
}

void DungeonBlockWallHider::OnBoxExit(int box, Collider& other) {
  if (other.Find<Player>() && !_colliders[size_t(box)]->HasPlayerInside()) Show(box);
}

bool DungeonBlockWallHider::Hides(const Renderer& renderer) const {
  for (size_t i = 0; i < _hideCounts.size(); ++i)
    if (_hideCounts[i] > 0 && _renderers[i].Id() == renderer.Id()) return true;
  return false;
}

void DungeonBlockWallHider::Hide(int box) {
  for (size_t i = 0; i < _faces.size(); ++i) {
    const Face& face = _faces[i];
    if (face.Box != box || _faceHidden[i] || !DungeonCameraSideHider::FacesCamera(face.Outward)) continue;
    _faceHidden[i] = true;
    Count(face, 1);
  }
}

void DungeonBlockWallHider::Show(int box) {
  for (size_t i = 0; i < _faces.size(); ++i) {
    if (_faces[i].Box != box || !_faceHidden[i]) continue;
    _faceHidden[i] = false;
    Count(_faces[i], -1);
  }
}

void DungeonBlockWallHider::Count(const Face& face, int change) {
  for (int i : face.Renderers) {
    int& count = _hideCounts[size_t(i)];
    const bool wasHidden = count > 0;
    count += change;
    if (auto renderer = _renderers[size_t(i)]; renderer && wasHidden != count > 0) renderer->SetEnabled(wasHidden);
  }
}
