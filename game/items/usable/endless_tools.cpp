/*
 * Shows charges from the shared save as a durability and as text. The record is looked up by
 * RecordKey on each access, so all hammers share one and all tokens another. CustomDurability and
 * ChargesLine first call FollowCharges, which subscribes to the current record and passes its
 * changes on to listeners.
 */
#include "game/items/usable/endless_tools.hpp"

#include "engine/data/checker.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(EternalRepairHammerData);
REGISTER_TYPE(DivineReviveTokenData);

void ChargesAsDurability::Show(int charges, int maxCharges) {
  // 2 of 5 charges give 0.4. The new value is stored before the event, so listeners that call
  // Value already get it.
  const float old = std::exchange(_value, float(charges) / float(maxCharges));
  if (old != _value) RaiseChange({this, old, _value});
}

ChargeableTool& ChargedItemData::ChargeableTool() const {
  return Facade::Storage->SharedStorage->PlayerCache.SharedUniqueMechanics.CooldownCollection[RecordKey()];
}

IObservableProperty<float>& ChargedItemData::CustomDurability() {
  FollowCharges();
  return _chargesAsDurability;
}

StatLines ChargedItemData::ChargesLine(std::string_view title) const {
  const_cast<ChargedItemData*>(this)->FollowCharges();  // a later change raises RefreshDetailsRequested
  const auto charges = fmt::format("{}/{}", NumberText(Charges(), "n0"), _rechargeSettings.MaxCharges);
  return {MasterText("stat-main", MasterText(title), charges)};
}

// Loading a save creates new records, so the one that is followed may be out of date.
void ChargedItemData::FollowCharges() {
  ::ChargeableTool& record = ChargeableTool();
  // Already subscribed to this record, so repeated calls cost little.
  if (_followed.Get() == &record) return;
  _followed = &record;
  // The subscription only reports later changes, so the present charges are shown at once.
  _chargesAsDurability.Show(Charges(), _rechargeSettings.MaxCharges);
  _chargesWatch = record.Charges.ValueChanged.Subscribe(this, [this](const auto& change) {
    _chargesAsDurability.Show(change.NewValue, _rechargeSettings.MaxCharges);
    RefreshDetailsRequested.RaiseGuarded();
  });
}

void ChargedItemData::Describe(Fields& f) {
  ItemData::Describe(f);
  f("rechargeSettings", _rechargeSettings);
}

void ChargedItemData::Validate(Checker& check) const {
  ItemData::Validate(check);
  // Show divides by this number.
  check.Expect(_rechargeSettings.MaxCharges > 0, "has no room for a charge");
  // The recharger divides by this time to get the gain per second.
  check.Expect(_rechargeSettings.RechargeTime > TimeSpan(), "has no rechargeTime");
}

void EternalRepairHammerData::Describe(Fields& f) {
  ChargedItemData::Describe(f);
  DescribeHammer(f);
}

void DivineReviveTokenData::Describe(Fields& f) {
  ChargedItemData::Describe(f);
  f("tokensSortingOrder", _tokensSortingOrder);
}
