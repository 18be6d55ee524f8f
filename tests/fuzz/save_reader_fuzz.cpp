// Feeds the reader of save texts with whatever a fuzzer thinks of. Built and run by hand, from the root:
//   clang++-19 -std=c++23 -O1 -g -fsanitize=fuzzer,address,undefined -fno-sanitize-recover=undefined \
//     -DSIMDJSON_THREADS_ENABLED=1 -I. -include engine/standard.hpp -Wl,--wrap=__cxa_throw \
//     tests/fuzz/save_reader_fuzz.cpp engine/{core,math}/*.cpp \
//     engine/platform/{codec,files,plain_json,platform_settings}.cpp \
//     game/core/{crypto,observable_tree_serializer,properties_container,section_members}.cpp \
//     game/core/{tree_element,tree_items,tree_walk,value_text}.cpp \
//     -lfmt -lsimdjson -lcrypto -lz -licuuc -lbacktrace -o /tmp/save_reader_fuzz
//   mkdir -p /tmp/save_texts && /tmp/save_reader_fuzz -max_total_time=900 -max_len=4000 /tmp/save_texts
// What it finds becomes a case of observable_tree_serializer_test.cpp.
#include "engine/core/frame_loop.hpp"
#include "engine/core/log.hpp"
#include "tests/game/core/example_save.hpp"

extern "C" int LLVMFuzzerInitialize(int*, char***) {
  Log::SetLevel(LogLevel::Nothing);
  return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  const std::string_view json(reinterpret_cast<const char*>(data), size);
  ObservableTreeSerializer serializer;
  {
    auto hero = Example::FilledHero(), fresh = Make<Example::Hero>("hero");
    const std::string before = serializer.ToJson(*hero, SkipStorageAll);
    if (serializer.FromJsonOverride(json, *hero, SkipStorageAll)) {
      const std::string after = serializer.ToJson(*hero, SkipStorageAll);
      if (!serializer.FromJsonOverride(after, *fresh, SkipStorageAll)) __builtin_trap();
      if (serializer.ToJson(*fresh, SkipStorageAll) != after) __builtin_trap();
    } else if (serializer.ToJson(*hero, SkipStorageAll) != before) {
      __builtin_trap();
    }
  }
  FrameLoop::Step();
  return 0;
}
