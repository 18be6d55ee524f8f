#include <benchmark/benchmark.h>

#include "engine/platform/codec.hpp"

// A wallet's amount is deciphered each time it is read.
static void ReadAnEncipheredNumber(benchmark::State& state) {
  Codec::DesCipher cipher({1, 2, 3, 4, 5, 6, 7, 8}, {8, 7, 6, 5, 4, 3, 2, 1});
  std::string amount = cipher.Encipher("123456");
  for (auto _ : state) benchmark::DoNotOptimize(cipher.Decipher(amount));
}
BENCHMARK(ReadAnEncipheredNumber);
