/*
 * These components link each gauge to one of the hero's statuses. The gauge calls
 * ElementalDotBase() on the provider beside it. The shared template asks the current player for
 * the interface that belongs to its Kind and hands back that interface's implementation. The
 * concrete classes differ only in the Kind they pass, and they exist only in this source, where
 * they are also registered.
 */
#include "game/ui/windows/hud/bars/ui_player_elemental_health_providers.hpp"

#include "engine/data/types.hpp"
#include "game/combat/over_time/elemental_dot.hpp"
#include "game/combat/over_time/elemental_kinds.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

// Kind alone selects the status. The player is looked up on every call and nothing is kept here,
// so the answer follows whatever Facade::Player holds at that moment.
template <class Kind> class UIPlayerElementalHealthBaseProviderBase : public UIPlayerElementalHealthBaseProvider {
  // The leading :: is needed because inside the class the plain name means this method, not the
  // type.
  Ref<::ElementalDotBase> ElementalDotBase() const override {
    const auto carrier = Facade::Player.As<IDotCompatibleProvider<Kind>>();
    return carrier ? As<::ElementalDotBase>(&carrier->Implementation()) : nullptr;
  }
};

class UIPlayerElementalHealth_Air : public UIPlayerElementalHealthBaseProviderBase<IWindable> {};
class UIPlayerElementalHealth_Cold : public UIPlayerElementalHealthBaseProviderBase<IFreezable> {};
class UIPlayerElementalHealth_Earth : public UIPlayerElementalHealthBaseProviderBase<IRootable> {};
class UIPlayerElementalHealth_Electro : public UIPlayerElementalHealthBaseProviderBase<IElectriciable> {};
class UIPlayerElementalHealth_Fatigue : public UIPlayerElementalHealthBaseProviderBase<IFatigueable> {};
class UIPlayerElementalHealth_Fire : public UIPlayerElementalHealthBaseProviderBase<IFlammable> {};
class UIPlayerElementalHealth_Petrification : public UIPlayerElementalHealthBaseProviderBase<IPetrifiable> {};
class UIPlayerElementalHealth_Poison : public UIPlayerElementalHealthBaseProviderBase<IPoisonable> {};
class UIPlayerElementalHealth_Stun : public UIPlayerElementalHealthBaseProviderBase<IStunable> {};
class UIPlayerElementalHealth_Water : public UIPlayerElementalHealthBaseProviderBase<IWet> {};

REGISTER_TYPE(UIPlayerElementalHealthBaseProvider);
REGISTER_TYPE(UIPlayerElementalHealth_Air);
REGISTER_TYPE(UIPlayerElementalHealth_Cold);
REGISTER_TYPE(UIPlayerElementalHealth_Earth);
REGISTER_TYPE(UIPlayerElementalHealth_Electro);
REGISTER_TYPE(UIPlayerElementalHealth_Fatigue);
REGISTER_TYPE(UIPlayerElementalHealth_Fire);
REGISTER_TYPE(UIPlayerElementalHealth_Petrification);
REGISTER_TYPE(UIPlayerElementalHealth_Poison);
REGISTER_TYPE(UIPlayerElementalHealth_Stun);
REGISTER_TYPE(UIPlayerElementalHealth_Water);
