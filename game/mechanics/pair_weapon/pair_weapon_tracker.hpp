// A weapon's power at work: the functions that all such powers share.
#pragma once
#include "game/combat/weapons/weapon.hpp"
#include "game/mechanics/attack_gate.hpp"
#include "game/mechanics/follow_up/follow_up_hits.hpp"
#include "game/mechanics/follow_up/hit_damage_log.hpp"
#include "game/mechanics/follow_up/weapon_blow.hpp"
#include "game/mechanics/mechanic_tracker.hpp"
#include "game/mechanics/mechanic_words.hpp"
#include "game/mechanics/memory/mechanic_memory.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_marks.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_mechanic.hpp"
#include "game/mechanics/swing_guard.hpp"
#include "game/player/attack/attack_outcomes.hpp"

class PlayerSkillBase;

// An attack with two blades in which the blade without the mechanic has killed a foe, so that the blade with the
// mechanic has hit nothing.
struct DoubleStrikeFallback {
  Ptr<PlayerAttackStart> Attack;
  Ref<MeleeWeapon> Blade;  // the blade with the mechanic; its swing has just ended
  Ref<AI> Struck;          // the killed foe
  Vec3 StruckAt;
  bool IsFirstHitEvent = false;  // of `Blade` in this attack
};

// Trackers derive from PairWeaponTrackerOf. If a section below names a file, as in (…_damage.cpp), its functions are in
// that file: pair_weapon_tracker_damage.cpp.
class PairWeaponTracker : public MechanicTracker, public IDamager {
 public:
  static constexpr int NoGroup = HitDamageLog::NoGroup;
  enum class Victims { Enemies, AlsoKilled };  // AlsoKilled: hits that kill count, too

  static void Retain(PairWeaponMechanic& mechanic, ::Player& player);
  static void Release(const PairWeaponMechanic& mechanic, SceneObject& owner);

  PairWeaponMechanic& Mechanic() const { return static_cast<PairWeaponMechanic&>(MechanicTracker::Mechanic()); }
  MechanicMemory& Memory() const { return *_memory; }  // outlives the tracker
  // The key for everything that the power sets on enemies, so that it doesn't remove what others have set.
  Name EnemyStateKey();
  bool IsInHand() const;  // also true if the power comes from a complete set or from armour

  bool IsCoolingDown() const { return _memory->IsCoolingDown(); }
  void StartCooldown(double seconds);

  // Attacks. A group is one action of the hero: an attack, or a skill.
  int Attack() const { return _attack; }
  const Ptr<PlayerAttackStart>& LastAttack() const { return _lastAttack; }
  Ptr<PlayerAttackStart> PlayingAttack() const;  // null once it is over
  bool IsHeavyAttackPlaying() const;
  bool IsGroupPlaying() const;
  int PlayingGroup() const { return IsGroupPlaying() ? _group : NoGroup; }

  // Follow-up hits (…_damage.cpp). They are dropped if the tracker ends before they are dealt.
  void DealFollowUp(Ref<HealthBase> target, FollowUpHit hit);  // in the next frame
  // These deal a share of the damage that `from` or `target` took in this frame or group. If they are called several
  // times in one frame for the same two characters, they deal it only once.
  void DealShareOfSwing(HitDamageLog& log, Ref<HealthBase> from, Ref<HealthBase> to, float share, FollowUpHit hit,
                        double delay = 0);
  void DealShareOfGroup(HitDamageLog& log, Ref<HealthBase> target, int group, float share, FollowUpHit hit);
  bool TryClaimShare(Ref<HealthBase> from, Ref<HealthBase> to);
  enum class Groups { Attacks, Actions };  // Actions: each skill is a group of its own, too
  std::unique_ptr<HitDamageLog> CreateDamageLog(HitDamageLog::Filter counts = {}, Groups groups = Groups::Attacks);
  Ref<MeleeWeapon> Blade() const;  // the first blade in the hero's hands that carries the mechanic, or null
  Ptr<WeaponBlow> BlowFrom(Vec3 from, const WeaponBlow::Look& look) const;  // null without such a blade

  // Pips and words (…_pips.cpp). A pip is shown while a weapon that carries the power is in hand.
  void ShowState(bool holds);
  void ShowCount(int current, int max, bool isHighlighted = false);
  void SetActivePhase(bool isActive);  // the ready pip pulses meanwhile

  // Marks on the enemies to which the power applies (pair_weapon_marks.hpp), for mechanics that have a `Mark`.
  using MarkManner = PairWeaponMarks::Manner;
  void RefreshMark(PairWeaponMarks::Test qualifies, const MarkManner& manner = {}) {  // in every frame
    Marks().Refresh(qualifies, manner);
  }
  void ShowMarkPip(bool holds) { Marks().ShowPip(holds); }
  void FlashMarkPip() { Marks().FlashPip(); }
  void FlashMark(Ref<AI> enemy) { Marks().Flash(enemy); }
  double MarkFlash() { return Marks().FlashSeconds(); }

  // Show a word once in an attack (a long one may repeat it), over each enemy or only over the first. Return whether it
  // was shown.
  bool TryPopupOncePerAttack(Ref<AI> enemy, Name key, Color color, bool perEnemy, Ref<HealthBase> at = nullptr);
  bool TrySay(Ref<AI> enemy, Name key, Color color = MechanicWords::Gold);
  bool TrySayFrom(Name table, Ref<AI> enemy, Name key, Color color);
  bool TrySayOnHero(Name key, Color color = MechanicWords::Gold);

  Ref<SceneObject> DamagerObject() const override { return &Object(); }  // the hero
  Ref<SceneObject> Owner() const override { return &Object(); }

 protected:
  using Spawned = Ref<SceneObject>;
  virtual void Begin() = 0;  // called for the first item or set that carries the power: adds handlers, shows pips

  // Add handlers for what the hero does with a weapon that carries the mechanic, while it is in hand (…_hooks.cpp).
  void ListenToWeaponHits(Callback<void(const Weapon::HitArgs&, AI&)> handler, Victims victims = Victims::Enemies);
  // In an attack with two blades, `handler` is called even if the other blade has killed the foe first.
  void ListenToHeavyHits(Callback<void(MeleeWeapon&, AI&)> handler);
  void ListenToDoubleStrikeFallback(Callback<void(const DoubleStrikeFallback&)> handler);
  void ListenToKills(Callback<void(const EnemyKill&)> handler, bool ownWeaponOnly = true);  // false: all his kills

  // Loads an effect, so that it is there when it is needed; `loaded` isn't called any more once the tracker has ended.
  void Preload(const AssetRef<Template>& effect, Callback<void(const Ptr<Template>&)> loaded);
  // If `lifetime` is 0, the power has to destroy the copy itself. Returns null if `effect` is null.
  Spawned SpawnPreloaded(Ref<Template> effect, const Pose& at, double lifetime, float scale = 1,
                         Transform* parent = nullptr) const;

 private:
  using Share = std::pair<Ref<HealthBase>, Ref<HealthBase>>;
  void Start();
  Task<> LoadEffect(AssetRef<Template> effect, Callback<void(const Ptr<Template>&)> loaded);

  PairWeaponMarks& Marks();
  void WatchHands();
  void RefreshHandPips();
  void RefreshStatePip();
  void RefreshCountPip();
  void RemovePips();

  Ref<MechanicMemory> _memory;
  Name _enemyStateKey;

  int _attack = 0, _group = NoGroup;
  Ptr<PlayerAttackStart> _lastAttack;
  Ptr<ITransitionResult> _skillClip;  // of the last skill, until the next attack

  SwingGuard<bool, Share> _sharesThisFrame;

  struct Count {
    int Current = 0, Max = 0;
    bool IsHighlighted = false;
  };
  std::string _stateKey, _countKey;  // of the counters
  bool _usesStatePip = false, _stateHolds = false;
  std::optional<Count> _count;
  AttackGate<std::pair<Name, Ref<AI>>> _popups;
  std::vector<Subscription> _handsWatch;
  std::unique_ptr<PairWeaponMarks> _marks;
};

template <class M> class PairWeaponTrackerOf : public PairWeaponTracker {
 public:
  M& Data() const { return static_cast<M&>(Mechanic()); }
};
