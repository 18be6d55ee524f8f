// Values that can be changed on the server without a new build. A missing value keeps its default. If one is invalid,
// all keep their defaults.
#pragma once
#include "engine/core/ref.hpp"
#include "game/services/online/offer_rerun_settings.hpp"

class RemoteConfigClient;

// Factors by which an item's loss of durability is multiplied.
struct EquipmentDurabilityLoss {
  float MeleeWeaponScaler = 0.7f, RangedWeaponScaler = 0.7f, ArmourScaler = 0.7f, ShieldScaler = 0.7f;
};

class IRemoteConfigProvider : public Entity {
 public:
  virtual void Initialize() = 0;  // reads the currently active values; later calls do nothing

  ::EquipmentDurabilityLoss EquipmentDurabilityLoss;  // always the defaults: it isn't read from the server
  OfferRerunSettings OfferRerun;
};

class FirebaseRemoteConfigProvider : public IRemoteConfigProvider {
 public:
  explicit FirebaseRemoteConfigProvider(Ref<RemoteConfigClient> client) : _client(client) {}
  void Initialize() override;

 private:
  Ref<RemoteConfigClient> _client;
  bool _isInitialized = false;
};
