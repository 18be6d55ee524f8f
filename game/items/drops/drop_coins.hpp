// Money that drops in the world: coins burst from their source and fly to the hero, who is paid as they arrive.
#pragma once
#include "engine/scene/scene_object.hpp"
#include "game/save/schema/economy/wallet.hpp"

class AudioEffect;
class ParticlesAttractor;
class ParticleSystem;
class Scene;

class DropCoins : public Component {
 public:
  // Gold appears as coins, any other currency as gems. The hero is paid in the currency that the template of the coins
  // or gems sets. With `doNotAttract` the burst is only for show: it pays nothing, and lies there for 999 s, or until
  // its scene is unloaded.
  static Task<Ref<DropCoins>> Drop(int count, Vec3 from, CurrencyType currencyType = CurrencyType::Gold,
                                   bool doNotAttract = false, Ref<Scene> scene = nullptr);
  static Task<Ref<DropCoins>> Drop(int count, const Transform& from, CurrencyType currencyType = CurrencyType::Gold,
                                   bool doNotAttract = false, Ref<Scene> scene = nullptr);

  void Initialize(int count, Ref<Transform> target);
  Ref<ParticlesAttractor> Attractor() const { return _attractor; }

  void OnCreated() override;
  void OnDestroyed() override;
  void Describe(Fields& f) override;

 private:
  void Credit(int coins);
  void Pay(int coins);

  Ref<ParticleSystem> _particles;
  Ref<ParticlesAttractor> _attractor;
  Ptr<AudioEffect> _burstSfx, _dissolveSfx;
  CurrencyType _currencyType = CurrencyType::Gold;
  int _count = 0, _coins = 0, _arrived = 0;
  bool _isForShow = true;
};
