// A bridge whose planks sag, sway and roll under the hero and his enemies. It finds them by their positions, not by
// contacts, and sleeps while the hero is far away.
#pragma once
#include <optional>
#include <vector>

#include "engine/scene/scene_object.hpp"
#include "game/world/ropes/rope_bridge_deck.hpp"

class Player;

class RopeBridge : public Component {
 public:
  static constexpr int MaxStepsPerFrame = 12;
  static constexpr float LandingAirTime = 0.25f;

  static const std::vector<Ref<RopeBridge>>& Instances();  // the enabled ones

  const RopeBridgeDeck& Deck() const { return *_deck; }  // a badly built bridge has none, and is disabled
  bool IsHeroOn() const;
  int UnitsOn() const;  // besides the hero
  bool IsAsleep() const { return _atRest; }
  void Kick(Vec3 worldPoint, float down, float sideways);

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnFrame() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  struct Rider {
    Ref<Transform> Body;
    float Weight = 1;
    float Load = 0;  // the share of Weight that is on the deck now
    float U = 0.5f, Side = 0;
    float Stride = 0, Foot = 1;  // metres since his last step, and to which side the next one goes
    float FallSpeed = 0, AirTime = 0;
    std::optional<Vec3> PrevRelative;  // the last position, relative to the deck
    bool WasOn = false, Seen = false;

    bool IsOn() const { return Load > 0.5f; }
  };
  bool IsWellBuilt() const;
  void SenseRiders(const Player& hero, float seconds);
  Rider& RiderOf(Transform& body, float weight);
  void Sense(Rider& rider, float seconds);
  void Tread(Rider& rider, float speed, float seconds);
  void PosePlanks();

  std::vector<Ref<Transform>> _segments;  // from one end to the other
  Ptr<RopeBridgeSettings> _settings;

  std::optional<RopeBridgeDeck> _deck;
  std::vector<Rider> _riders;
  std::vector<RopeBridgeDeck::Load> _loads;
  Ref<Transform> _hero;
  float _accumulator = 0, _wind = 0;
  bool _atRest = true;
};
