/*
 * Compiles shader variants ahead of use and remembers per app version which sets are done, so the
 * menu, the dungeon and the soft shadows switch can skip what is current. All three go through
 * CompileAsync, which saves a pending flag before soft variants are compiled and marks the sets
 * afterwards. PrepareAsync looks for a flag left by the previous start, so it has to run before a
 * warmup sets it anew. The setting, the flag and the marks live in the shared storage.
 */
#include "game/app/shaders/shader_warmup.hpp"

#include "engine/assets/assets.hpp"
#include "engine/core/log.hpp"
#include "engine/render/shader_variants.hpp"
#include "engine/ui/ui_rect.hpp"
#include "game/app/shaders/shaders_compiler.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/rendering/soft_shadows_feature.hpp"
#include "game/save/schema/storage.hpp"
#include "game/save/slots/storage_facade.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/loading/i_loading_screen.hpp"
#include "game/ui/kit/small_windows/window_yes_no_dialogue.hpp"
#include "game/ui/kit/windows/window_handlers.hpp"
#include "game/ui/kit/windows/window_manager.hpp"

namespace {
struct Families {
  bool World = false, Dungeon = false;
};

ObservableProperty<bool>& SoftShadows() { return Facade::Storage->SharedStorage->Settings.SoftShadows; }
ShaderWarmupCache& Cache() { return Facade::Storage->SharedStorage->PlayerCache.ShaderWarmup; }
Task<> SaveAsync() { return Facade::StorageFacade->SharedStorage.LocalAutoSaver->ForceSave(); }

std::string_view DungeonAddressOf(bool softShadows) {
  return softShadows ? ShaderWarmup::DungeonSoftShadowsAddress : ShaderWarmup::DungeonAddress;
}

// After an update the setting may still be on while the world's soft variants count as new; the
// lights then stay hard until a warmup has marked them.
void ApplyLights() { SoftShadowsFeature::SetEnabled(SoftShadows() && !Cache().WorldSoftShadows.IsNewAppVersion()); }

Task<> SwitchAsync(bool softShadows) {
  SoftShadows() = softShadows;
  co_await SaveAsync();
  ApplyLights();
}

Task<> RunCompiler(bool softShadows, Ref<Transform> progressHolder, Families families) {
  const auto object = co_await Assets::Spawn("ShadersCompiler", Place::Under(*progressHolder));
  // Covers a load or a compilation that throws; CompileShadersAsync destroys the object itself
  // only when it gets to its end.
  const Finally remove{[&] { object->Destroy(); }};
  const auto compiler = object->Find<ShadersCompiler>();

  std::vector<Ptr<ShaderVariants>> collections;
  if (families.World) collections.push_back(compiler->WorldShaderVariants(softShadows));
  if (families.Dungeon)
    collections.push_back(co_await Assets::Load<ShaderVariants>(DungeonAddressOf(softShadows)).Wait());
  co_await compiler->CompileShadersAsync(collections);
}

Task<> CompileAsync(bool softShadows, Ref<Transform> progressHolder, Families families) {
  if (softShadows) {
    Cache().SoftShadowsPending = true;
    co_await SaveAsync();
  }
  {
    // The inner block ends before the marks and the last save, so that save already stores the
    // cleared flag. An exception clears the flag too, but skips the marks, so the sets still count
    // as not compiled.
    const Finally survived{[&] {
      if (softShadows) Cache().SoftShadowsPending = false;
    }};
    co_await RunCompiler(softShadows, progressHolder, families);
  }
  if (families.World) Cache().World(softShadows).SetCached();
  if (families.Dungeon) Cache().Dungeon(softShadows).SetCached();
  co_await SaveAsync();
}

Task<> CompileAndSwitch(Families families, CompletionSource<bool> result) {
  // If something throws before the last line, the waiting ChangeSoftShadowsAsync still gets its
  // answer. After TrySet(true) this one changes nothing.
  const Finally otherwise{[&] { result.TrySet(false); }};
  co_await CompileAsync(true, &Facade::LoadingScreen->ProgressHolder(), families);
  co_await SwitchAsync(true);
  result.TrySet(true);
}

void ForgetCompiled() { Cache().RestoreToDefaultValues(); }
}  // namespace

DEBUG_COMMAND(&ForgetCompiled, {.Prefix = "shaders", .Description = "Compile shaders anew, as after an update"});

Task<> ShaderWarmup::PrepareAsync() {
  if (Cache().SoftShadowsPending) {
    Log::Warning("[shader warmup] the last soft shadows warmup never finished, back to hard shadows");
    SoftShadows() = false;
    Cache().SoftShadowsPending = false;
    co_await SaveAsync();
  }
  ApplyLights();
}

Task<> ShaderWarmup::WarmUpMenuAsync(Ref<Transform> progressHolder) {
  const bool soft = SoftShadows();
  if (Cache().World(soft).IsNewAppVersion()) co_await CompileAsync(soft, progressHolder, {.World = true});
  ApplyLights();
}

Task<> ShaderWarmup::WarmUpDungeonAsync(CancelToken cancellation) {
  // Read once, so that the check, the compilation and the mark concern the same set even if the
  // setting changes during the wait.
  const bool soft = SoftShadows();
  if (!Cache().Dungeon(soft).IsNewAppVersion()) co_return;
  if (!co_await Wait::Until(cancellation, [] { return Facade::LoadingScreen->IsFullFaded(); }).Quiet()) co_return;
  try {
    co_await CompileAsync(soft, &Facade::LoadingScreen->ProgressHolder(), {.Dungeon = true});
  } catch (const std::exception& error) { Log::Exception(error); }
}

Task<bool> ShaderWarmup::ChangeSoftShadowsAsync(bool softShadows, Callback<void()> accepted) {
  // Turning soft shadows off compiles nothing. Turning them on in the menu with a current world
  // set leaves both false, so the switch is immediate and the dungeon set is left to
  // WarmUpDungeonAsync.
  const Families families{softShadows && Cache().WorldSoftShadows.IsNewAppVersion(),
                          softShadows && Facade::InDungeon() && Cache().DungeonSoftShadows.IsNewAppVersion()};
  if (SoftShadows() == softShadows || !(families.World || families.Dungeon)) {
    accepted();
    if (SoftShadows() != softShadows) co_await SwitchAsync(softShadows);
    co_return true;
  }

  auto question = co_await WindowManager::OpenWindowAsync(WindowHandlers::SoftShadowsConfirmation);
  if (!co_await question->WaitForResult()) co_return false;
  accepted();
  const CompletionSource<bool> result(nullptr);
  auto job = [families, result] { return CompileAndSwitch(families, result); };
  Facade::LoadingScreen->Queue({Facade::LoadingScreen.Get(), job}, std::string(LoadingName));
  co_return co_await result.Task();
}
