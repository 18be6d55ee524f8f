#include "game/items/usable/chargeable_tool_recharger.hpp"

#include "engine/scene/scene.hpp"
#include "game/items/drops/bonus_drops.hpp"
#include "game/items/usable/endless_tools.hpp"
#include "game/mechanics/unique_mechanic.hpp"

void ChargeableToolRecharger::CreateAll(Scene& scene) {
  auto create = [&](std::string name, const IChargeableToolData& tool) {
    scene.Create(std::move(name)).Add<ChargeableToolRecharger>().Initialize(tool);
  };
  for (auto& mechanic : Facade::UniqueMechanics)
    if (const auto* tool = As<IChargeableToolData>(mechanic.Get())) create("recharger", *tool);
  // All definitions of one kind share their charges. The first definition sets how fast they come back.
  if (const auto hammers = BonusDrops::All<EternalRepairHammerData>(); !hammers.empty())
    create("EternalRepairHammerRecharger", *hammers.front());
  if (const auto tokens = BonusDrops::All<DivineReviveTokenData>(); !tokens.empty())
    create("DivineReviveTokenRecharger", *tokens.front());
}

Task<> ChargeableToolRecharger::Recharge() {
  const int most = _tool->RechargeSettings().MaxCharges;
  for (;;) {
    if (auto& charges = _tool->ChargeableTool().Charges; charges.Value() > most) charges = most;
    co_await Wait::Seconds(1, this, Clock::Unscaled);
    if (_tool->ChargeableTool().Charges.Value() < most) EarnOneSecond();
  }
}

// The save is only notified of each tenth of a charge. With a change every second, even an idle game would keep saving.
void ChargeableToolRecharger::EarnOneSecond() {
  ChargeableTool& tool = _tool->ChargeableTool();
  const ChargeableToolRechargeSettings& settings = _tool->RechargeSettings();
  const float before = tool.AccumulatedCharge;
  const float now = before + float(settings.ChargePerTime) / float(settings.RechargeTime.TotalSeconds());
  const auto tenths = [](float charge) { return int(charge * 10); };
  if (tenths(now) == tenths(before)) {
    tool.AccumulatedCharge.SetValueWithoutNotify(now);
    return;
  }
  const float whole = std::floor(now);
  tool.AccumulatedCharge = now - whole;
  if (whole > 0) tool.Charges = int(std::min(float(tool.Charges.Value()) + whole, float(settings.MaxCharges)));
}
