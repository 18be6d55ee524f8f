// Values that can be changed on the server without a new build. One that is missing or invalid reads as its default.
#pragma once
#include "engine/core/ref.hpp"
#include "game/services/online/offer_rerun_settings.hpp"

class RemoteConfigClient;

// Factors of the durability that an item loses.
struct EquipmentDurabilityLoss {
  float MeleeWeaponScaler = 0.7f, RangedWeaponScaler = 0.7f, ArmourScaler = 0.7f, ShieldScaler = 0.7f;
};

class IRemoteConfigProvider : public Entity {
 public:
  virtual void Initialize() = 0;  // reads the values that are active now, once

  ::EquipmentDurabilityLoss EquipmentDurabilityLoss;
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
