/*
 * Keeps the tree of transforms and computes world matrices only when they are read. A setter marks
 * the object and all below it as stale and notifies listeners; the next read refreshes the object,
 * and its stale parents before it. Every change of parent goes through Attach, which moves the
 * object between the child lists or scene roots and passes the scene on to the whole tree.
 * WakeOrSleep is left to the callers, once the object is in its final state.
 */
#include "engine/scene/transform.hpp"

#include <algorithm>
#include <stdexcept>

#include "engine/data/types.hpp"
#include "engine/scene/component_life.hpp"
#include "engine/scene/scene.hpp"

REGISTER_TYPE(Transform);

void Transform::MarkMoved() {
  if (_stale) return;  // then all objects below are stale too
  _stale = true;
  ++_changes;
  for (auto* listener = _listeners; listener; listener = listener->_next) listener->Moved();
  for (Transform* child : _children) child->MarkMoved();
}

void Transform::MarkUnplaced() {
  _isPlaced = false;
  MarkMoved();
}

Vec3 Transform::Place() const {
  // Set before the computation, so that ComputePosition can read LocalPosition() and get the last
  // value instead of calling Place again without end.
  _isPlaced = true;
  return _position = ComputePosition(_position);
}

void Transform::AddListener(Listener& listener) {
  // _next is the link of the list itself, so a listener can be in only one list at a time.
  assert(!listener._next);
  listener._next = std::exchange(_listeners, &listener);
}
void Transform::RemoveListener(Listener& listener) {
  // `at` points to the link that leads to the listener, so the first one needs no special case. An
  // unknown listener changes nothing.
  for (Listener** at = &_listeners; *at; at = &(*at)->_next)
    if (*at == &listener) {
      *at = std::exchange(listener._next, nullptr);
      return;
    }
}

void Transform::Refresh() const {
  Mat4 local = Mat4::Placed(LocalPosition(), _rotation, _scale);
  // Reading the parent's matrix refreshes the parent too. So nothing fresh stands below a stale
  // object, which lets MarkMoved stop early.
  _toWorld = _parent ? _parent->ToWorldMatrix() * local : local;
  _worldRotation = _parent ? _parent->Rotation() * _rotation : _rotation;
  _stale = false;
}

const Mat4& Transform::ToWorldMatrix() const {
  if (_stale) Refresh();
  return _toWorld;
}
Quat Transform::Rotation() const {
  if (_stale) Refresh();
  return _worldRotation;
}
Vec3 Transform::Position() const {
  const Vec4& p = ToWorldMatrix().Columns[3];
  return {p.X, p.Y, p.Z};
}
Vec3 Transform::Scale() const { return _parent ? _parent->Scale() * _scale : _scale; }
Vec3 Transform::ToLocal(Vec3 point) const { return Inverse(ToWorldMatrix()).Point(point); }

void Transform::SetLocalPosition(Vec3 position) { SetLocalPose(position, _rotation); }
void Transform::SetLocalRotation(Quat rotation) { SetLocalPose(LocalPosition(), rotation); }
void Transform::SetLocalPose(Vec3 position, Quat rotation) {
  // LocalPosition() also computes a position that is still pending, so the shift is measured from
  // the real one: from X = 1 to X = 4, OnShifted gets 3.
  const Vec3 before = LocalPosition();
  if (position == before && rotation == _rotation) return;
  _position = position;
  _rotation = rotation;
  MarkMoved();
  if (position != before) OnShifted(position - before);
}
void Transform::SetLocalScale(Vec3 scale) {
  if (scale == _scale) return;
  _scale = scale;
  MarkMoved();
}

void Transform::SetPosition(Vec3 position) { SetLocalPosition(_parent ? _parent->ToLocal(position) : position); }
void Transform::SetRotation(Quat rotation) {
  // The world rotation is the parent's times the local one, so the parent's inverse goes on the
  // left. Normalizing removes rounding errors in the length.
  SetLocalRotation(_parent ? Normalized(Inverse(_parent->Rotation()) * rotation) : rotation);
}
void Transform::SetPose(Vec3 position, Quat rotation) {
  SetPosition(position);
  SetRotation(rotation);
}

bool Transform::IsUnder(const Transform& other) const {
  for (const Transform* at = this; at; at = at->_parent)
    if (at == &other) return true;
  return false;
}

void Transform::Detach() {
  if (_parent) {
    std::erase(_parent->_children, this);
    _parent->OnChildrenChanged();
  } else if (Scene* scene = Object()._scene)
    std::erase(scene->_roots, this);
}

void Transform::SetParent(Transform* parent, Keep keep) {
  if (parent == _parent) return;
  // A cycle would make the loops over parents and the walks over children endless.
  if (parent && parent->IsUnder(*this)) throw std::invalid_argument("an object can't stand below itself");
  // The world values have to be read while the old parent is still in place.
  Vec3 position = Position(), scale = Scale();
  Quat rotation = Rotation();
  // Without a new parent, the object becomes a root of the scene it is already in.
  Scene* scene = parent ? parent->Object()._scene : Object()._scene;
  Attach(parent, scene);
  if (keep == Keep::World) {
    Vec3 above = parent ? parent->Scale() : Vec3::One;
    // With a world scale of 6 below a parent of 2, the local scale becomes 3. Below a parent of 0
    // no scale could restore it, so 0 is used instead of dividing.
    auto shrink = [](float whole, float part) { return part == 0 ? 0 : whole / part; };
    SetLocalScale({shrink(scale.X, above.X), shrink(scale.Y, above.Y), shrink(scale.Z, above.Z)});
    SetPose(position, rotation);
  }
  WakeOrSleep();
}

void Transform::Attach(Transform* parent, Scene* scene) {
  // Has to come first: Detach finds the old list through the old parent and scene, which are
  // overwritten next.
  Detach();
  _parent = parent;
  if (scene != Object()._scene) Object().Walk([&](SceneObject& object) { object._scene = scene; });
  if (parent)
    parent->_children.push_back(this);
  else if (scene)
    scene->_roots.push_back(this);
  MarkMoved();
  OnParentChanged();
  if (parent) parent->OnChildrenChanged();
}

// Wakes the object with those below it if it can be active now, or deactivates them if it no longer can.
void Transform::WakeOrSleep() {
  SceneObject& object = Object();
  if (object.CanBeActive() == object._activeInTree) return;
  SceneObject* roots[] = {&object};
  if (object._activeInTree)
    ComponentLife::Deactivate(object);
  else
    ComponentLife::Activate(roots);
}

// Stands in for the siblings of a template's root, which has neither parent nor scene. It stays
// empty: SiblingIndex gives 0 and SetSiblingIndex returns at once.
static std::vector<Transform*> none;
std::vector<Transform*>& Transform::Siblings() const {
  if (_parent) return _parent->_children;
  return Object()._scene ? Object()._scene->_roots : none;
}

int Transform::SiblingIndex() const {
  auto& all = Siblings();
  auto at = std::ranges::find(all, this);
  return at == all.end() ? 0 : int(at - all.begin());
}

void Transform::SetSiblingIndex(int index) {
  auto& all = Siblings();
  if (all.empty()) return;
  std::erase(all, this);
  // The size no longer counts this object, so the upper limit is the end of the list: of three
  // siblings, index 9 becomes 2, the last place.
  all.insert(all.begin() + std::clamp(index, 0, int(all.size())), this);
  ++_changes;
  if (_parent) _parent->OnChildrenChanged();
}

Transform* Transform::FindChild(std::string_view path) const {
  // For "arm/hand", `first` is "arm" and the rest, from index 4, is "hand". The first child with a
  // matching name decides; later ones of the same name aren't tried.
  std::string_view first = path.substr(0, path.find('/'));
  for (Transform* child : _children)
    if (child->Object().Name == first)
      return first.size() == path.size() ? child : child->FindChild(path.substr(first.size() + 1));
  return nullptr;
}
