// Helpers for tests that define animation controllers, poses and timelines in their own code.
#pragma once
#include <gtest/gtest.h>

#include "engine/animation/animator.hpp"
#include "engine/assets/assets.hpp"
#include "engine/core/frame_loop.hpp"
#include "engine/data/data_reader.hpp"
#include "engine/scene/scene.hpp"
#include "tests/logged.hpp"

template <class T> Ptr<T> AssetFrom(std::string_view text, std::vector<std::string>* problems = nullptr) {
  auto made = Assets::Create<T>("text");
  JsonDocument document(text);
  DataReader reader("text");
  reader.ReadFields(made.Get(), document.Root(), made->DescribedFields());
  if (problems)
    *problems = reader.Problems;
  else
    EXPECT_EQ(reader.Problems, std::vector<std::string>());
  made->OnLoaded();
  return made;
}

// Records the events that it receives, as "hit 2".
class HeardEvents : public Component, public AnimationReceiver {
 public:
  std::vector<std::string> Texts;
  std::vector<AnimationEvent> All;
  std::function<void(const AnimationEvent&)> OnEvent;
  bool OnAnimationEvent(Name function, const AnimationEvent& event) override {
    std::string text(event.Text ? event.Text.Text() : function.Text());
    Texts.push_back(event.Integer ? fmt::format("{} {}", text, event.Integer) : text);
    All.push_back(event);
    if (OnEvent) OnEvent(event);
    return true;
  }
};
