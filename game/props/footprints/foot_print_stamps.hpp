// Makes marks on the ground. Each is a particle that lies still and fades; on moving ground it moves along.
#pragma once
#include <array>

#include "engine/core/quick_random.hpp"
#include "engine/core/table.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/physics/collider.hpp"
#include "game/props/footprints/foot_prints_settings.hpp"

enum class FootPrintStampKind : uint8_t {
  Print,
  Push,     // where a roll begins
  RollEnd,  // and where it ends
  Impact,   // of a fall
};

// Adding a mark returns false if the ground can't be marked, or if there is no room for another mark.
class FootPrintStamps {
 public:
  enum Buffer : uint8_t { Pits, Stains, Scuffs, Impacts, Muds, BufferCount };

  struct Layout {
    struct Marks {
      Ptr<Texture> HeightMap;  // null: there are no such marks
      int Cap = 0;
    };
    std::string Name;
    Transform* Parent = nullptr;
    Marks Pit, Stain, Scuff, Crater, Mud;
    int Frames = 1;  // side by side in each height map
  };

  struct Ground {
    CastHit Hit;
    int Surface;  // an index into the surfaces of the settings
  };

  struct Foot {
    Vec3 Facing;
    bool Mirrored = false;  // true for a left foot
    float Strength = 1, Size = 1, Lifetime = 1;
    int Frame = 0;
    bool Round = false;  // the tip of a leg, which has no heel and no toes
  };

  FootPrintStamps(Ptr<FootPrintsSettings> settings, const Layout& layout);
  FootPrintStamps(const FootPrintStamps&) = delete;

  static LayerMask GroundMask();
  static bool IsFlat(Vec3 normal);

  const FootPrintsSettings& Settings() const { return *_settings; }
  Ref<ParticleSystem> System(Buffer buffer) const { return _systems[buffer]; }
  FootPrintKind KindOf(const Ground& ground) const { return SurfaceAt(ground).Kind; }
  bool IsSoft(const Ground& ground) const;

  // Nullopt where the ground is too steep, or of no known surface.
  std::optional<Ground> GroundAt(const CastHit& hit);
  std::optional<Ground> GroundBelow(Vec3 position);

  bool AddPrint(const Ground& ground, Foot foot);
  bool AddPatch(FootPrintStampKind kind, const Ground& ground, Vec3 facing, bool jitter);
  void Carry();  // call it in every frame, after everything has moved
  void Clear();
  void Dispose();

 private:
  struct Carried {
    Ref<ParticleSystem> System;
    uint32_t Seed;  // by which its particle is found again
    Ref<Transform> Carrier;
    Vec3 Point, Normal, Forward;  // in the carrier's space
    bool Mirrored;
  };

  Ref<ParticleSystem> CreateSystem(const Layout& layout, Buffer buffer, const Layout::Marks& marks) const;
  const FootPrintsSettings::Surface& SurfaceAt(const Ground& ground) const;
  int SurfaceOf(Collider& ground);
  bool Fits(Vec3 center, Vec3 normal, Vec3 halfLength) const;
  bool Emit(FootPrintStampKind kind, const Ground& ground, Vec3 point, const Foot& foot);
  Vec3 SizeOf(FootPrintStampKind kind, const FootPrintsSettings::Surface& surface, const Foot& foot) const;
  Vec4 ShapeOf(FootPrintStampKind kind, const FootPrintsSettings::Surface& surface, float strength) const;
  float Jittered(float value, float share) { return value * (1 + _random.Between(-share, share)); }
  static bool Follow(const Carried& mark);  // false once the mark or its carrier is gone

  Ptr<FootPrintsSettings> _settings;
  LayerMask _groundMask = GroundMask();
  Table<Ref<Collider>, int> _surfaceByCollider;
  std::array<Ref<ParticleSystem>, BufferCount> _systems;
  std::vector<Carried> _carried;
  uint32_t _lastSeed = 0;
  QuickRandom _random;  // not the game's random numbers: they must not depend on a graphics setting
};
