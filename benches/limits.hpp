// Prints figures and the limits that they have to stay under, at the end of the measurement's line:
//
//   Limits limits;
//   limits.Add("median ms", frames.Share(0.5), 0.9);
//   limits.Report(state);
#pragma once
#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include <string>
#include <string_view>

class Limits {
 public:
  void Add(std::string_view what, double is, double limit) {
    _text += fmt::format("{}{} {:.4g} of {:.4g}{}", _text.empty() ? "" : ", ", what, is, limit,
                         is > limit ? " TOO MUCH" : "");
  }
  void Report(benchmark::State& state) const { state.SetLabel(_text); }

 private:
  std::string _text;
};
