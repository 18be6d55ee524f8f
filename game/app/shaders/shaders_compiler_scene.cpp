/*
 * Gets shaders compiled by loading numbered scenes one at a time, drawing each five times with one
 * camera and unloading it. An error while drawing is logged and the next scene follows. A debug
 * command loads the stage that holds the component, runs it and unloads the stage afterwards.
 */
#include "game/app/shaders/shaders_compiler_scene.hpp"

#include <fmt/format.h>

#include "engine/assets/assets.hpp"
#include "engine/camera/camera.hpp"
#include "engine/core/log.hpp"
#include "engine/scene/scene.hpp"
#include "game/devtools/debug_command.hpp"

REGISTER_TYPE(ShadersCompilerScene);

Task<> ShadersCompilerScene::CompileShadersAsync(Callback<void(const TotalProgressReportArgs&)> progressReport) {
  constexpr int Frames = 5;
  // While disabled, the camera draws only at the explicit Render calls below.
  _camera->SetEnabled(false);
  for (int number = 1; number <= _scenesCount; ++number) {
    const auto scene =
        Assets::LoadScene(fmt::format("ShadersPrecompile/ShadersPrecompile-{}", number), SceneMode::Added);
    co_await scene.Wait();
    try {
      for (int frame = 0; frame < Frames; ++frame) {
        co_await Wait::NextFrame();
        _camera->Render();
      }
      // A scene whose drawing throws is not reported, so the reported numbers can have gaps.
      progressReport({.Title = {number, _scenesCount}});
    } catch (const std::exception& error) { Log::Exception(error, this); }
    co_await Assets::UnloadScene(scene);
    for (int frame = 0; frame < Frames; ++frame) co_await Wait::NextFrame();
  }
}

void ShadersCompilerScene::Describe(Fields& f) {
  f("camera", _camera, Fill::Required);
  f("scenesCount", _scenesCount);
}

#if DEVTOOLS
namespace {
Task<> DrawScenes() {
  const auto stage = Assets::LoadScene("ShadersPrecompile", SceneMode::Added);
  co_await stage.Wait();
  // Set by OnCreated while the stage was loading, so the wait above has to come first.
  const Ref<ShadersCompilerScene> compiler = ShadersCompilerScene::Instance;
  co_await compiler->CompileShadersAsync(
      {compiler.Get(), [](const ShadersCompilerScene::TotalProgressReportArgs& drawn) {
         Log::Info("[shaders] {} of {} scenes drawn", drawn.Title.Progress, drawn.Title.MaxProgress);
       }});
  co_await Assets::UnloadScene(stage);
}
}  // namespace
DEBUG_COMMAND(&DrawScenes, {.Prefix = "shaders", .Description = "Show whether this device can draw all shaders"});
#endif
