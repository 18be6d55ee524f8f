// Controllers, poses and timelines for tests: written in place, or those of the game.
#pragma once
#include <map>

#include "engine/animation/animator.hpp"
#include "engine/animation/pose_set.hpp"
#include "engine/core/frame_loop.hpp"
#include "engine/data/data_reader.hpp"
#include "engine/data/types.hpp"
#include "engine/scene/scene.hpp"
#include "tests/logged.hpp"

// References lead to the files in content/animation.
class AnimationFiles : References {
 public:
  template <class T> Ptr<T> Read(std::string_view text) { return Read<T>(JsonDocument(text), "text"); }
  template <class T> Ptr<T> Read(const JsonDocument& document, std::string source) {
    auto made = Make<T>();
    DataReader reader(std::move(source), this);
    reader.ReadFields(made.Get(), document.Root(), OpsFor<T>::Value.FieldsOf(made.Get()),
                      [](std::string_view name, const JsonNode&) { return name.starts_with('$'); });
    for (auto& problem : reader.Problems) Problems.push_back(problem);
    if constexpr (requires { made->OnLoaded(); }) made->OnLoaded();
    return made;
  }
  template <class T> Ptr<T> Load(const std::string& name) {
    auto& known = _known[name];
    if (!known) known = Read<T>(JsonDocument::Load("content/animation/" + name + ".json"), name);
    return As<T>(known.Get());
  }
  std::vector<std::string> Problems;

 private:
  Entity* Find(std::string_view text, const TypeInfo& wanted, DataReader&) override {
    if (wanted.Name == "PoseSet") return Load<PoseSet>(std::string(text)).Get();
    return Load<AnimatorController>(std::string(text)).Get();
  }
  std::string TextOf(const AnyRef&) override { return {}; }
  std::map<std::string, Ptr<Shared>> _known;
};

inline Ptr<AnimatorController> ControllerFrom(std::string_view text) {
  AnimationFiles files;
  auto made = files.Read<AnimatorController>(text);
  EXPECT_EQ(files.Problems, std::vector<std::string>());
  return made;
}

// Notes what it is told, as "hit 2".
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
