/*
 * Spawns a burst of particles that stands for a sum, and pays the sum into the wallet as they
 * arrive. Initialize must follow the spawn, as it sets the number of coins and their target;
 * OnCreated hooks Credit to the attractor. Credit pays for the coins that have arrived and
 * OnDestroyed for the rest, both through Pay, which counts them in _arrived so that none is paid
 * twice.
 */
#include "game/items/drops/drop_coins.hpp"

#include "engine/particles/particle_system.hpp"
#include "engine/scene/scene.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/effects/particles_attractor.hpp"
#include "game/player/player.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(DropCoins);

namespace {
constexpr double BurstSeconds = 8;
constexpr float ShownLifetime = 999, ShownSize = 9 / 14.73f;

// Returns how many coins show a sum. Sums below 10 have a coin for each unit; no sum has more than 45.
int CoinsFor(int count) {
  if (count < 10) return std::max(count, 0);
  // 99 gives 25 coins, 100 gives 28, and 300 or more give 45.
  return RoundToInt(count < 100 ? Lerp(10, 25, float(count - 1) / 99) : Lerp(20, 45, float(count - 1) / 299));
}
}  // namespace

Task<Ref<DropCoins>> DropCoins::Drop(int count, const Transform& from, CurrencyType currencyType, bool doNotAttract,
                                     Ref<Scene> scene) {
  return Drop(count, from.Position(), currencyType, doNotAttract, scene);
}

Task<Ref<DropCoins>> DropCoins::Drop(int count, Vec3 from, CurrencyType currencyType, bool doNotAttract,
                                     Ref<Scene> scene) {
  auto object = co_await Assets::Spawn(currencyType == CurrencyType::Gold ? "DropCoins" : "DropGems", Place::At(from));
  if (doNotAttract) {
    ParticleMain& main = object->Find<ParticleSystem>()->Main;
    main.StartLifetime = ShownLifetime;
    main.StartSize = main.StartSize.Max * ShownSize;
  } else {
    // Destroying the object also pays for coins still in flight, through OnDestroyed.
    object->Destroy(BurstSeconds);
  }
  auto burst = object->Find<DropCoins>();
  burst->Initialize(count, doNotAttract || !Facade::Player ? nullptr : &Facade::Player->CoinsAttractPoint());
  if (scene) object->MoveTo(*scene);
  co_return burst;
}

void DropCoins::Initialize(int count, Ref<Transform> target) {
  _count = count;
  _coins = CoinsFor(count);
  _arrived = 0;
  _isForShow = !target;
  _particles->Emission.Bursts.at(0).Count = float(_coins);
  _attractor->AttractTo = target;
  SoundManager::PlaySfx(Tf().Position(), _burstSfx);
}

void DropCoins::OnCreated() { _attractor->DissolvedThisFrame.Add(this, &DropCoins::Credit); }

void DropCoins::Credit(int coins) {
  Pay(coins);
  if (_attractor->AttractTo) SoundManager::PlaySfx(_attractor->AttractTo->Position(), _dissolveSfx);
}

// A hero who rests or leaves while some coins still fly has earned those too.
void DropCoins::OnDestroyed() {
  if (!_isForShow && _arrived < _coins && Facade::Storage) Pay(_coins - _arrived);
}

// In whole numbers, so that all coins together are worth exactly what was dropped.
void DropCoins::Pay(int coins) {
  // For 100 shown by 28 coins, the first pays 100 * 1 / 28 = 3, the second 7 - 3 = 4, and after
  // the last the payments add up to 100. Coins beyond _coins add nothing, and the divisor of at
  // least 1 covers a sum of 0. The 64 bits keep the product from overflowing.
  auto worth = [&](int some) { return int64_t(_count) * std::min(some, _coins) / std::max(_coins, 1); };
  const int64_t before = worth(_arrived);
  _arrived += coins;
  Facade::Storage->CurrentCharacterStorage().Wallet[_currencyType].Amount += worth(_arrived) - before;
}

void DropCoins::Describe(Fields& f) {
  f("particles", _particles, Fill::Self);
  f("attractor", _attractor, Fill::Self);
  f("burstSfx", _burstSfx);
  f("dissolveSfx", _dissolveSfx);
  f("currencyType", _currencyType);
}
