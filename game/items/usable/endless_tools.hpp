// The hammer and the token that are never used up: they spend charges, which all heroes share and which come back.
#pragma once
#include "game/items/definitions/i_refresh_details_request.hpp"
#include "game/items/equipment/durability_settings.hpp"
#include "game/items/usable/chargeable_tool_data.hpp"
#include "game/items/usable/repair_hammer_data.hpp"
#include "game/items/usable/revive_token_data.hpp"

// Charges as a durability from 0 to 1. It can only be read: writing changes nothing.
class ChargesAsDurability final : public IObservableProperty<float> {
 public:
  explicit ChargesAsDurability(Entity* home) : IObservableProperty(TreeElementKind::Value, home) {}

  void Show(int charges, int maxCharges);

  float Value() const override { return _value; }
  float DefaultValue() const override { return 0; }
  void SetValue(float) override {}
  void SetValueWithoutNotify(float) override {}

 private:
  float _value = 0;
};

class ChargedItemData : public ItemData,
                        public IChargeableToolData,
                        public ICustomDurability,
                        public IDurabilitySettings,
                        public IRefreshDetailsRequest {
 public:
  ::ChargeableTool& ChargeableTool() const override;
  const ChargeableToolRechargeSettings& RechargeSettings() const override { return _rechargeSettings; }
  IObservableProperty<float>& CustomDurability() override;
  int BaseDurability() const override { return _rechargeSettings.MaxCharges; }
  int CalculateDurability(Ref<IInventoryItem>) const override { return _rechargeSettings.MaxCharges; }

  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 protected:
  virtual std::string_view RecordKey() const = 0;  // in the shared save
  int Charges() const { return ChargeableTool().Charges.Value(); }
  void SpendCharge() { ChargeableTool().Charges = std::max(Charges() - 1, 0); }
  StatLines ChargesLine(std::string_view title) const;

 private:
  void FollowCharges();

  ChargeableToolRechargeSettings _rechargeSettings;
  ChargesAsDurability _chargesAsDurability{this};
  Ref<::ChargeableTool> _followed;
  Subscription _chargesWatch;
};

// Instead of breaking, this hammer loses a charge.
class EternalRepairHammerData : public ChargedItemData, public IRepairHammerData {
 public:
  const ItemData& Definition() const override { return *this; }
  bool IsAvailable() const override { return Charges() > 0; }
  void ConsumeCount() override { SpendCharge(); }

  StatLines GetLocalizedStats(IInventoryItem&) const override { return ChargesLine("Durability"); }
  void Describe(Fields& f) override;

 protected:
  std::string_view RecordKey() const override { return "EndlessRepairHammer"; }
};

// It isn't in the inventory: the hero has it while it has a charge.
class DivineReviveTokenData : public ChargedItemData, public IReviveTokenData {
 public:
  int TokensSortingOrder() const override { return _tokensSortingOrder; }
  int AvailableCount() const override { return Charges(); }
  void ConsumeCount() override { SpendCharge(); }

  StatLines GetLocalizedStats(IInventoryItem&) const override { return ChargesLine("Charges"); }
  void Describe(Fields& f) override;

 protected:
  std::string_view RecordKey() const override { return "EndlessReviveToken"; }

 private:
  int _tokensSortingOrder = 0;
};
