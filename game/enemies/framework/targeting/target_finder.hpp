// The senses of an enemy or ally: whom it fights, and whom it follows.
#pragma once
#include <array>
#include <memory>
#include <vector>

#include "engine/scene/scene_object.hpp"
#include "game/core/activation_stack.hpp"
#include "game/core/update_manager.hpp"
#include "game/enemies/framework/keyed_predicates.hpp"
#include "game/enemies/framework/spawning/spawned_initializer.hpp"
#include "game/enemies/framework/targeting/attacker_damage.hpp"

class AI;
class CharacterBase;
class AsyncObjectSpawner;
class Health;

// Once a second it keeps its target or takes the nearest foe in range; in between, hits may turn it to the attacker.
// A target is the object that has the Health, or just a place. Nothing here moves or animates: controllers read
// Target().
class TargetFinder : public Component, public IUpdate, public ISpawnedInitializer {
 public:
  static constexpr std::string_view GhostLayer = "enemy-controller-ghost";
  static constexpr float HoldSeconds = 4, BossHoldSeconds = 8;                // until a hit can change the target
  static constexpr float UnreachableSeconds = 3, BossUnreachableSeconds = 6;  // not engaged this long: out of reach
  static constexpr float RecentHitSeconds = 2;
  static constexpr float HardHitShare = 0.15f;  // of the owner's maximum health
  static constexpr float HardHitLead = 1.3f;    // times the damage that the current target has dealt
  static constexpr float MeleeReachMetres = 4, AttackReachMargin = 1;
  static constexpr int AttackerSlots = 4;
  using AttackerDamage = ::AttackerDamage;

  // Returns null while Blindness is active; otherwise the target of a redirect, or its own if there is no redirect.
  Ref<SceneObject> Target() const;
  void SetTarget(Ref<SceneObject> target);    // does nothing for allies and others that it must ignore
  void ForceTarget(Ref<SceneObject> target);  // keeps it at any distance, and returns to it while it lives
  bool Hunts(Ref<SceneObject> target) const;  // whether its own target is that object or lies below it
  bool IsForced() const { return _forceTarget; }
  bool HoldsForcedTarget(Ref<SceneObject> target) const;
  bool ReturnHome();  // to the forced target; false if that is dead
  Event<TargetFinder&> TargetChanged;

  Ref<SceneObject> FollowTarget() const { return _followTarget; }
  void SetFollowTarget(Ref<SceneObject> leader);
  Event<TargetFinder&> FollowTargetChanged;

  float Range() const { return _range; }
  void SetRange(float metres) { _range = metres; }
  Ref<AI> Owner() const;

  ActivationStack Blindness;  // it reports no target and looks for none
  ActivationStack Hush;       // hits neither turn it to another target nor alarm its neighbours
  Callback<double()> Clock;   // if set, replaces game time
  double Now() const { return Clock ? Clock() : Time::Now(); }

  // Whom it may take as a target. NoticeDelays matter only to what it notices itself: hits and alarms overrule them.
  static inline KeyedPredicates<TargetFinder&, SceneObject&> Ignores;       // returning true bars the candidate
  static inline KeyedPredicates<TargetFinder&, SceneObject&> NoticeDelays;  // the same, but only while it has no target
  static inline Hooks<bool(const CharacterBase&)> SpawnRooms;               // each returns whether a character is in it
  static bool IsInSpawnRoom(Ref<CharacterBase> character);
  bool IsAlly(Ref<SceneObject> candidate) const;
  bool IsOffLimits(Ref<SceneObject> candidate) const;  // summons fight neither from nor into an arena's spawn rooms
  bool KeepsOutOfSpawnRooms() const;
  bool IsIgnored(Ref<SceneObject> candidate);
  bool DelaysNotice(Ref<SceneObject> candidate);
  bool IsInRange(const SceneObject& candidate) const;

  // A hero who sneaks is noticed only at a shorter range, and at an even shorter one behind an owner who has a back.
  static inline Ref<SceneObject> Sneaker;
  static inline float SneakerNoticeScale = 1, SneakerNoticeLimit = Infinity, SneakerRearNoticeLimit = Infinity;
  static void SetSneaker(Ref<SceneObject> sneaker, float noticeScale = 1, float noticeLimit = Infinity,
                         float rearNoticeLimit = Infinity);
  static bool IsSneaker(const SceneObject& candidate);
  static bool IsInRear(Vec3 facing, Vec3 offset) { return Dot(Flat(facing), offset) < 0; }
  static float NoticeRange(float range, float noticeScale, float noticeLimit);
  static float NoticeRange(float range, float noticeScale, float noticeLimit, float rearNoticeLimit, Vec3 facing,
                           Vec3 offset, bool hasBack = true);
  bool CanNotice(const SceneObject& candidate) const;
  bool CanNotice(const SceneObject& candidate, Vec3 point) const;
  bool HasBack() const;

  // A redirect makes Target() return another character or place, without changing its own target. The last redirect
  // whose target lives is used.
  void Redirect(SourceKey key, Ref<SceneObject> target);
  void EndRedirect(SourceKey key);
  Ref<SceneObject> CurrentRedirect() const;
  bool IsRedirected() const { return bool(CurrentRedirect()); }
  bool IsRedirectedBy(SourceKey key) const { return IndexOfRedirect(key) >= 0; }
  bool Holds(SourceKey key) const;  // whether the target of that redirect still lives

  void Taunt(Ref<SceneObject> taunter);  // makes the taunter its target, which hits can't change
  bool IsTaunted() const { return _taunter && _target == _taunter; }

  bool PicksGhostsByDamage = false;  // true: it looks for ghosts too, while its owner's weapons can hurt them
  bool HuntsGhosts() const;
  LayerMask GhostLayers() const;
  static bool IsGhost(const SceneObject& candidate);
  bool IsGhostItCannotHurt(Ref<SceneObject> candidate) const;

  // The rules for when hits change the target.
  static bool IsEngaged(bool ranged, float targetDistance, bool seesTarget, float attackReach = 0);
  static bool ShouldSwitch(double heldSeconds, double unengagedSeconds, double sinceAttackerHit, float attackerDamage,
                           float targetDamage, float maxHealth, bool boss);
  void TrackEngagement();

  static void ResetStatics();
  void Initialize(const SpawnOverrides& overrides) override;
  float TickRate() const override { return 1; }
  void OnUpdate() override;
  void OnCreated() override;
  void OnEnabled() override { UpdateManager::Register(this); }
  void OnDisabled() override { UpdateManager::Unregister(this); }
  void Describe(Fields& f) override;

 private:
  struct RedirectEntry {
    RedirectEntry(SourceKey key, Ref<SceneObject> target);
    bool Holds() const;

    SourceKey Key;
    Ref<SceneObject> Target;
    Ref<::Health> Health;
    bool NeedsHealth;
  };
  struct Hit {  // the facts about a hit on the owner that matter here
    Ref<SceneObject> Attacker;
    float Damage;
    bool IsTick, IsQuiet;
  };
  int IndexOfRedirect(SourceKey key) const;
  bool KeepsTarget();
  Ref<SceneObject> NearestCandidate();
  void WaitForState(const SpawnOverrides& overrides);
  Task<> SetTargetFrom(Ref<AsyncObjectSpawner> spawner);
  void ListenToHits();
  void OnDamageTaken(const Hit& hit);
  bool KeepsTargetAgainst(const Hit& hit) const;
  AttackerDamage& RecordOf(SceneObject& attacker);
  float TargetDamage(double now) const;

  Ref<AI> _ai;
  float _range = 8;
  LayerMask _targetLayers;  // searched if _ai is null

  Ref<SceneObject> _target, _followTarget, _home, _taunter;
  bool _forceTarget = false;
  double _heldSince = 0, _engagedAt = 0;
  std::unique_ptr<std::array<AttackerDamage, AttackerSlots>> _attackers;  // null until the first hit
  std::vector<RedirectEntry> _redirects;
};
