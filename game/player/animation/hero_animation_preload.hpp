// Loads the clips that the hero will need before he does: by his weapons, his powers and what he has learned.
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

// Of mechanics that let him fight with more than he holds.
class IHandsInReach {
 public:
  virtual ~IHandsInReach() = default;
  virtual std::vector<PlayerHands> ReachableHands(const PlayerHands&) const { return {}; }
  virtual std::vector<PlayerHands::HeldWeapon> StrikingWeapons(const PlayerHands&) const { return {}; }
};

// Labels wait in a queue until the scene's own loads are done, and while the world streams. Only those of weapons that
// he takes up later are loaded at once. All of it ends with this object.
class HeroAnimationPreload : public Entity {
 public:
  static constexpr Name BasicMovement = "basic-movement", Interactions = "interactions", Core = "hero-core",
                        Execution = "hero-execution", Rogue = "hero-rogue", Warfare = "hero-warfare";
  struct Nearby {  // loaded when something that needs them comes near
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

    static Learned Now();  // by the selected hero
  };
  struct Grip {  // what the owner of a move is asked about
    const HeroAnimationPreload::Learned& Learned;
    bool Executes;
    const PlayerHands& Hands;
    std::vector<PlayerHands::HeldWeapon> Attacking, Striking;  // the second with those of mechanics
  };
  class IOptionalMoves {  // on a component of the hero that has moves of its own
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
  // Each once, in the order of the grips.
  static std::vector<Name> StatesInReach(const Selectors& selectors, const Learned& learned, bool executes,
                                         std::span<const PlayerHands> hands, Mechanics mechanics = {});

  HeroAnimationPreload(Ptr<LazyAnimatorOverrideController> lazy, Task<> startLoadsDone, Callback<bool()> busy);
  void Follow(Player& player);  // collects now, and whenever what he holds or can do changes

  Selectors HandSelectors;
  const std::vector<Name>& QueuedLabels() const { return _queuedLabels; }  // all that were ever asked for
  const std::vector<Name>& QueuedStates() const { return _queuedStates; }
  bool IsIdle() const { return !_loading && _atOnceLoads == 0 && _labels.empty(); }

  void Collect();  // in the next frame, once however often it is called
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
