// Tags for the kinds of effects that an object can have, as in IDotCompatibleProvider<IFlammable>.
#pragma once

struct IFlammable {};
struct IElectriciable {};
struct IWet {};
struct IFreezable {};
struct IWindable {};
struct IRootable {};
struct IPoisonable {};
struct IStunable {};
struct IFatigueable {};
struct IPetrifiable {};
