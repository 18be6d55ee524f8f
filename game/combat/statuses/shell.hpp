// Ice or stone round a body: it stands still in another material, until it is freed or falls to pieces.
#pragma once
#include <string_view>
#include <vector>

#include "engine/render/material.hpp"
#include "engine/scene/scene_object.hpp"

class BoneCloth;
class Renderer;

// Of characters who are ice or stone all through: blows neither hurt them more nor free them.
class IMaterialInIceOrStone {
 public:
  virtual ~IMaterialInIceOrStone() = default;
};

struct ShellKind {
  Name Key;  // under which it holds the animator and the movers
  std::string_view Material, Chunks, BreakSound;
  bool CoversPlainMeshes;  // else only skins, and a weapon keeps its look

  static const ShellKind Ice, Stone;
};
inline constexpr ShellKind ShellKind::Ice{"frozen", "IceDebris", "IceChunks", "AudioEffect-hit-cold-broke", false};
inline constexpr ShellKind ShellKind::Stone{"Petrified", "mat-ws-cliffs", "StoneChunks", "AudioEffect-petrified-broke",
                                            true};

// Whatever part the body lacks is left out, so it serves a jar as well as the hero.
class Shell : public Entity {
 public:
  Shell(SceneObject& body, const ShellKind& kind, const Entity* whole) : Entity(whole), _body(body), _kind(kind) {}

  void Close();
  void Open();

  void Shatter();  // chunks take the place of the body; once
  Task<> ShatterNextFrame();
  static Task<> SpawnCrackChips(ShellKind kind, Vec3 position);  // a few small chunks, of a shell that a blow broke

 private:
  void Hold(bool isHeld) const;
  Task<> PutOnMaterial();
  void RemoveBody() const;

  SceneObject& _body;
  const ShellKind& _kind;
  CancelSource _closing;  // cancelled when it opens
  Ptr<Material> _material;
  std::vector<Ref<Renderer>> _covered;
  std::vector<Ref<BoneCloth>> _cloth;  // that it has switched off
  bool _isBroken = false;
};
