// Frames until something has happened that other threads or the network decide.
#pragma once
#include <gtest/gtest.h>

#include <chrono>
#include <thread>

#include "engine/core/frame_loop.hpp"

// The game's clocks hardly move meanwhile. Gives up after 20 s.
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
