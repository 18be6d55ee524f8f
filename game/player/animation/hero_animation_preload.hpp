// Loads the hero's animation clips before he needs them, chosen by his weapons, his powers and what he has learned.
#pragma once
#include <array>
#include <span>
#include <vector>

#include "engine/core/event.hpp"
#include "game/animation/lazy/lazy_animator_override_controller.hpp"
#include "game/player/equipment/player_hands.hpp"

class IEquipmentSlot;
class Player;
class UniqueMechanic;

// Implemented by mechanics that change what the hero's hands hold, as when he throws an axe, or that strike with a
// weapon that otherwise doesn't attack, such as a shield.
class IHandsInReach {
 public:
  virtual ~IHandsInReach() = default;
  virtual std::vector<PlayerHands> ReachableHands(const PlayerHands&) const { return {}; }
  virtual std::vector<PlayerHands::HeldWeapon> StrikingWeapons(const PlayerHands&) const { return {}; }
};

// Loads most clips by label. Labels wait in a queue until the scene's own loads are done, and while the world streams.
// Those of weapons that he takes up later, and of moves that he then learns for his weapons, are loaded at once.
// Nothing more is loaded once this object is destroyed.
class HeroAnimationPreload : public Entity {
 public:
  static constexpr Name BasicMovement = "basic-movement", Interactions = "interactions", Core = "hero-core",
                        Execution = "hero-execution", Rogue = "hero-rogue", Warfare = "hero-warfare";
  struct Nearby {  // labels that are loaded when the hero comes near something that needs them
    static constexpr Name Ledge = "interactions-ledge", Ladder = "interactions-ladder", Carry = "interactions-carry",
                          PushPull = "interactions-push-pull", Kneel = "interactions-kneel",
                          Forge = "interactions-forge";
    static constexpr std::array All{Ledge, Ladder, Carry, PushPull, Kneel, Forge};
  };

  // Which states he can enter (hero_states_in_reach.cpp).
  using Mechanics = std::span<const Ptr<UniqueMechanic>>;
  struct Learned {
    bool RogueMastery = false, Crouch = false, RogueFinisher = false, CoupDeGrace = false, KnifeThrow = false,
         SilentKill = false;
    bool WarfareMastery = false, DeadlyRiposte = false, ChargedSwing = false, DualStance = false, BladeDance = false,
         LeapStrike = false;
    bool MaceGroundSlam = false, ArrowBarrage = false, SpearThrow = false;

    static Learned Now();  // what the selected hero has learned
  };
  struct Grip {  // what a component needs to know to name its states
    const HeroAnimationPreload::Learned& Learned;
    bool Executes;
    const PlayerHands& Hands;
    std::vector<PlayerHands::HeldWeapon> Attacking, Striking;  // Striking adds the weapons of mechanics
  };
  class IOptionalMoves {  // implemented by components of the hero that have moves of their own
   public:
    virtual ~IOptionalMoves() = default;
    virtual void AddStates(const Grip& grip, std::vector<Name>& states) const = 0;
  };
  class Selectors {
   public:
    static Selectors Of(const SceneObject& hero);

    // Names may repeat, and be empty.
    std::vector<Name> StatesOf(const Learned& learned, bool executes, const PlayerHands& hands, Mechanics mechanics,
                               bool carriesShield) const;

   private:
    std::vector<Ref<IOptionalMoves>> _owners;
  };
  // Returns each state once, in the order of `hands`.
  static std::vector<Name> StatesInReach(const Selectors& selectors, const Learned& learned, bool executes,
                                         std::span<const PlayerHands> hands, Mechanics mechanics = {});

  HeroAnimationPreload(Ptr<LazyAnimatorOverrideController> lazy, Task<> startLoadsDone, Callback<bool()> busy);
  void Follow(Player& player);  // collects now, and whenever what he holds or can do changes

  Selectors HandSelectors;
  const std::vector<Name>& QueuedLabels() const { return _queuedLabels; }  // all labels requested so far
  const std::vector<Name>& QueuedStates() const { return _queuedStates; }
  bool IsIdle() const { return !_loading && _atOnceLoads == 0 && _labels.empty(); }

  void Collect();  // runs once in the next frame, however often it is called
  void CollectNow(bool force);
  void Collect(const Learned& learned, Mechanics mechanics, std::span<const PlayerHands> hands = {},
               bool atOnce = false);
  void EnqueueLabel(Name label);

  static bool IsCoreLabel(Name label) { return label == Core || label.Text().starts_with("hero-core-"); }
  static bool HandsSettled(bool initialized, bool force, bool started, bool anyRestoring) {
    return initialized && (!anyRestoring || force || started);
  }

 private:
  Task<> RunAsync(Task<> startLoadsDone);
  std::vector<Name> NextBatch();
  std::vector<Name> KindLabelsOf(const Learned& learned, bool executes, std::span<const PlayerHands> hands,
                                 Mechanics mechanics) const;
  Task<> LoadAtOnceAsync(std::vector<Name> labels);
  Task<> CollectNextFrameAsync();
  Task<> WatchHandsAsync();
  void OnHandChanged(IEquipmentSlot& slot);
  void LoadAttacksOf(const IEquipmentSlot& slot);

  Ptr<LazyAnimatorOverrideController> _lazy;
  Callback<bool()> _busy;
  Ref<Player> _player;
  std::vector<Name> _labels;  // the queue
  std::vector<Name> _queuedLabels, _queuedStates;
  int _atOnceLoads = 0;
  bool _loading = false, _collectPending = false, _started = false, _spawnHandsCollected = false, _coreDone = false;
};
