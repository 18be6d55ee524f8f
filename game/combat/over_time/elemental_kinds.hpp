// The kinds of effects that a carrier can be asked for: IDotCompatibleProvider<IFlammable>.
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
