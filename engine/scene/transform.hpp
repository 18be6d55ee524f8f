// Where an object stands, and its place in the tree.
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
  Vec3 Scale() const;  // of the world; exact unless turned objects are stretched from above
  void SetPosition(Vec3 position);
  void SetRotation(Quat rotation);
  void SetPose(Vec3 position, Quat rotation);

  const Mat4& ToWorldMatrix() const;
  Vec3 ToWorld(Vec3 point) const { return ToWorldMatrix().Point(point); }
  Vec3 ToLocal(Vec3 point) const;
  Vec3 DirectionToWorld(Vec3 direction) const { return Rotation() * direction; }  // turned, not scaled
  Vec3 DirectionToLocal(Vec3 direction) const { return Inverse(Rotation()) * direction; }
  Vec3 Right() const { return DirectionToWorld(Vec3::Right); }
  Vec3 Up() const { return DirectionToWorld(Vec3::Up); }
  Vec3 Forward() const { return DirectionToWorld(Vec3::Forward); }

  Transform* Parent() const { return _parent; }
  void SetParent(Transform* parent, Keep keep = Keep::World);  // throws if the parent is below this one
  bool IsUnder(const Transform& other) const;                  // also if it is the same
  std::span<Transform* const> Children() const { return _children; }
  int SiblingIndex() const;  // among the parent's children, or the roots of the scene
  void SetSiblingIndex(int index);
  Transform* FindChild(std::string_view path) const;  // "arm/hand", by exact names; none if there is none

  // Grows whenever the place in the world may have changed since it was last read.
  uint32_t Changes() const { return _changes; }

  // Hears of changes to an object that matter to what stands in its place: colliders do.
  class Listener {
   public:
    virtual void Moved() = 0;  // when the place is changed the first time since it was last read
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

  // For classes whose position follows from something else, as that of a rectangle from the one above it.
  void MarkUnplaced();  // it is computed before it is read again
  virtual Vec3 ComputePosition(Vec3 last) const { return last; }
  virtual void OnShifted(Vec3) {}  // by so much, when a position was set
  virtual void OnParentChanged() {}
  virtual void OnChildrenChanged() {}  // one came, went or has another index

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
