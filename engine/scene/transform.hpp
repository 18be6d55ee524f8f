// The position, rotation and scale of an object, and its place in the tree.
#pragma once
#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

#include "engine/math/matrix.hpp"
#include "engine/scene/component.hpp"

enum class Keep : uint8_t { World, Local };  // what stays the same when the parent changes

class Scene;

class Transform : public Component {
 public:
  Vec3 LocalPosition() const { return _isPlaced ? _position : Place(); }
  Quat LocalRotation() const { return _rotation; }
  Vec3 LocalScale() const { return _scale; }
  void SetLocalPosition(Vec3 position);
  void SetLocalRotation(Quat rotation);
  void SetLocalScale(Vec3 scale);
  void SetLocalPose(Vec3 position, Quat rotation);

  Vec3 Position() const;
  Quat Rotation() const;
  Vec3 Scale() const;  // in world space; inexact for a rotated object below a stretched one
  void SetPosition(Vec3 position);
  void SetRotation(Quat rotation);
  void SetPose(Vec3 position, Quat rotation);

  const Mat4& ToWorldMatrix() const;
  Vec3 ToWorld(Vec3 point) const { return ToWorldMatrix().Point(point); }
  Vec3 ToLocal(Vec3 point) const;
  Vec3 DirectionToWorld(Vec3 direction) const { return Rotation() * direction; }  // rotated, not scaled
  Vec3 DirectionToLocal(Vec3 direction) const { return Inverse(Rotation()) * direction; }
  Vec3 Right() const { return DirectionToWorld(Vec3::Right); }
  Vec3 Up() const { return DirectionToWorld(Vec3::Up); }
  Vec3 Forward() const { return DirectionToWorld(Vec3::Forward); }

  Transform* Parent() const { return _parent; }
  void SetParent(Transform* parent, Keep keep = Keep::World);  // throws if `parent` is below this object
  bool IsUnder(const Transform& other) const;                  // true for itself too
  std::span<Transform* const> Children() const { return _children; }
  int SiblingIndex() const;  // index among the parent's children, or among the roots of the scene
  void SetSiblingIndex(int index);
  Transform* FindChild(std::string_view path) const;  // "arm/hand", by exact names; null if there is none

  // A counter that grows when the position, rotation or scale in the world may have changed, but only once until the
  // world matrix is read again. SetSiblingIndex raises it, too.
  uint32_t Changes() const { return _changes; }

  // Is notified when its object moves or changes its layer. The physics world has one for each collider and body.
  class Listener {
   public:
    virtual void Moved() = 0;  // called on the first change after the world matrix was read, not on further ones
    virtual void LayerChanged() {}

   protected:
    ~Listener() = default;

   private:
    friend class Transform;
    friend class SceneObject;
    Listener* _next = nullptr;
  };
  void AddListener(Listener& listener);
  void RemoveListener(Listener& listener);

  void Describe(Fields& f) override {
    f("position", _position);
    f("rotation", _rotation);
    f("scale", _scale);
  }
  template <class T> static void Registered(auto& type) {
    Component::Registered<T>(type);
    type.IsTransform = true;
  }

 protected:
  void MarkMoved();

  // For classes that compute their position, such as a rectangle that depends on its parent's.
  void MarkUnplaced();  // the position is computed before it is read again
  virtual Vec3 ComputePosition(Vec3 last) const { return last; }
  virtual void OnShifted(Vec3) {}  // a position was set, this far from the last one
  virtual void OnParentChanged() {}
  virtual void OnChildrenChanged() {}  // a child was added or removed, or its index changed

 private:
  friend class ComponentLife;
  friend class Scene;
  friend class SceneObject;
  friend class TreeCopy;
  void Detach();
  void Attach(Transform* parent, Scene* scene);
  void WakeOrSleep();
  std::vector<Transform*>& Siblings() const;
  void Refresh() const;
  Vec3 Place() const;

  mutable Vec3 _position;
  Vec3 _scale = Vec3::One;
  Quat _rotation;
  Transform* _parent = nullptr;
  std::vector<Transform*> _children;
  Listener* _listeners = nullptr;
  mutable Mat4 _toWorld;
  mutable Quat _worldRotation;
  mutable bool _stale = true, _isPlaced = true;
  uint32_t _changes = 1;
};
