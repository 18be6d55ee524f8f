// What a heavy load of the quarry does to those who are in its way.
//
//   _weight.Describe(f);  // in the method Describe of the trap
//   EchoesCrush::HitAll({_load->Position(), _size / 2, _load->Rotation()}, _weight, EchoesCrush::KnockDown, &_struck);
#pragma once
#include <array>
#include <optional>
#include <span>
#include <vector>

#include "engine/scene/scene_object.hpp"
#include "game/combat/damage/animation_tags.hpp"
#include "game/combat/health/health.hpp"
#include "game/dungeons/hooks/dungeon_trap_blockable.hpp"

class DungeonTrapMarker;

namespace EchoesCrush {
inline constexpr AnimationTags KnockDown{.Tags = AnimationTags::Tag::HeavyAttack | AnimationTags::Tag::SlamDown};
inline constexpr AnimationTags FromAbove{.Tags = AnimationTags::Tag::HeavyAttack | AnimationTags::Tag::FromUp};

struct Box {
  Vec3 Centre, HalfSize;
  Quat Rotation;
};

struct Weight {
  Ref<DungeonTrapMarker> Marker;
  int EnemyDamage = 0;
  float PlayerShare = 0;  // of the hero's maximum health

  void Describe(Fields& f);
};

// Remembers for a while whom a load has struck, to spare them: a moving load touches its victims in many frames.
class LastHits {
 public:
  explicit LastHits(double pause = Infinity) : _pause(pause) {}  // in seconds of game time

  bool TryHit(Health& health);  // returns false if the last hit was within the pause, and records this one otherwise
  void Clear() { _hits.clear(); }

 private:
  struct Hit {
    Ref<Health> Victim;
    double Time;
  };
  std::vector<Hit> _hits;
  double _pause;
};

// At most 64 victims, each listed once, however many of its colliders were found.
class Victims {
 public:
  void Add(Ref<Health> health);
  std::span<const Ref<Health>> All() const { return std::span(_all).first(_count); }

 private:
  std::array<Ref<Health>, 64> _all;
  size_t _count = 0;
};

void Collect(const Box& box, Victims& into);  // adds whoever is alive in the box
// Records for the run that the trap has hit `health`, and adds the marker to the tags of the hit. Returns false outside
// a run, or if `marker` is null.
bool Credit(Ref<DungeonTrapMarker> marker, Health& health, Tags& hit);
void Hit(Ref<Health> health, const Weight& weight, const AnimationTags& tags,
         const std::optional<DungeonTrapBlockable>& blockable = {});
void HitAll(const Box& box, const Weight& weight, const AnimationTags& tags, LastHits* spared = nullptr,
            const std::optional<DungeonTrapBlockable>& blockable = {});
}  // namespace EchoesCrush
