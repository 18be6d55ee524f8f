// A thing that the hero carries over his head and puts down elsewhere, such as a jar, a ladder or a bundle.
#pragma once
#include <optional>

#include "game/app/streaming/asset_reference_scene.hpp"
#include "game/core/update_manager.hpp"
#include "game/player/interaction/needs_hero_animations_nearby.hpp"
#include "game/player/interaction/player_carry_interactor.hpp"
#include "game/world/mechanism.hpp"

class Scene;

Task<Ptr<Sprite>> GripIcon(bool isHeld);  // a hand that lets go if `isHeld`, otherwise one that grabs

class CarryOverheadIntractable;

// A place that accepts a carried thing. While the place is in reach, the hero can't put the thing on the ground
// instead.
class ICarriedReceiver {
 public:
  virtual ~ICarriedReceiver() = default;
  virtual bool Takes(const CarryOverheadIntractable& carried) const = 0;
};

// While the hero carries the thing, it belongs to his scene, and its home scene stays loaded. When he puts it down, it
// returns to its home scene.
class CarryOverheadIntractable : public Mechanism,
                                 public ICarryIntractable,
                                 public IUpdate,
                                 public INeedsHeroAnimationsNearby {
 public:
  CarryOverheadIntractable() : Mechanism({.FromStart = 1}) {}

  static Ref<CarryOverheadIntractable> CarriedBy(const Player& hero);
  static LocString NameFor(bool isCarried);

  // Both play the hero's animation, and return false if that was interrupted. Release puts down whatever he carries.
  Task<bool> Grab(Ref<Player> hero);
  static Task<bool> Release(Ref<Player> hero);
  static void LetGo(Player& hero);  // at once, without an animation: the thing falls
  void ReturnToPlayerPosition();    // for a thing that is lost: drops it on the hero

  void Grab(Transform& anchor) override;
  void Drop() override;
  RigidBody& Body() const override { return *_body; }

  bool CanInteract() const override;
  LocString Name() const override { return NameFor(IsCarried()); }
  Task<Ptr<Sprite>> IconProvider() override { return GripIcon(IsCarried()); }
  std::string_view HeroAnimationLabel() const override { return "interactions-carry"; }

  float TickRate() const override { return 1; }
  void OnUpdate() override;

  void OnCreated() override;
  void OnEnabled() override { UpdateManager::Register(this); }
  void OnDisabled() override { UpdateManager::Unregister(this); }
  void OnDestroyed() override { LetHomeUnload(); }
  void Describe(Fields& f) override;

 private:
  Task<> Use(Ref<Player> hero) override;
  bool IsCarried() const;
  void KeepHomeLoaded();
  void LetHomeUnload();

  Ref<RigidBody> _body;
  std::optional<Quat> _carriedRotation;  // relative to the hero; nullopt: it keeps its rotation
  Ref<Scene> _home;
  std::optional<AssetReferenceScene> _heldHome;
};
