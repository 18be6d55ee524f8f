// Ice or stone round a body: the body stands still in another material, until it is freed or falls to pieces.
#pragma once
#include <string_view>
#include <vector>

#include "engine/render/material.hpp"
#include "engine/scene/scene_object.hpp"

class BoneCloth;
class Renderer;

// For characters that are solid only in ice or stone, such as ghosts: blows neither hurt them more nor free them.
class IMaterialInIceOrStone {
 public:
  virtual ~IMaterialInIceOrStone() = default;
};

struct ShellKind {
  Name Key;  // key with which the shell stops the animator and the movers
  std::string_view Material, Chunks, BreakSound;
  bool CoversPlainMeshes;  // false: covers only skinned meshes, so a sword keeps its look

  static const ShellKind Ice, Stone;
};
inline constexpr ShellKind ShellKind::Ice{"frozen", "IceDebris", "IceChunks", "AudioEffect-hit-cold-broke", false};
inline constexpr ShellKind ShellKind::Stone{"Petrified", "mat-ws-cliffs", "StoneChunks", "AudioEffect-petrified-broke",
                                            true};

// Components that the body lacks are skipped, so a shell suits a jar as well as the hero.
class Shell : public Entity {
 public:
  Shell(SceneObject& body, const ShellKind& kind, const Entity* whole) : Entity(whole), _body(body), _kind(kind) {}

  void Close();
  void Open();

  void Shatter();  // replaces the body by chunks; works only once
  Task<> ShatterNextFrame();
  static Task<> SpawnCrackChips(ShellKind kind, Vec3 position);  // a few small chunks, of a shell that a blow broke

 private:
  void Hold(bool isHeld) const;
  Task<> PutOnMaterial();
  void RemoveBody() const;

  SceneObject& _body;
  const ShellKind& _kind;
  CancelSource _closing;  // cancelled when the shell opens
  Ptr<Material> _material;
  std::vector<Ref<Renderer>> _covered;
  std::vector<Ref<BoneCloth>> _cloth;  // the cloth that the shell has switched off
  bool _isBroken = false;
};
