// Steps frames until something has happened that depends on other threads or the network.
#pragma once
#include <gtest/gtest.h>

#include <chrono>
#include <thread>

#include "engine/core/frame_loop.hpp"

// Returns false if `happened` is still false after 20 s. Each frame advances the game's clocks by only 0.1 ms.
template <class F> bool FramesUntil(F happened) {
  auto start = std::chrono::steady_clock::now();
  while (!happened()) {
    if (std::chrono::steady_clock::now() - start > std::chrono::seconds(20)) return false;
    FrameLoop::Step(0.0001);
    std::this_thread::sleep_for(std::chrono::microseconds(200));
  }
  return true;
}

template <class T> T Await(Task<T> task) {
  EXPECT_TRUE(FramesUntil([&] { return task.Done(); }));
  return task.Result();
}
