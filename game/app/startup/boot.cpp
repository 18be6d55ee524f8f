// The first scene: prepares what all other scenes need, then loads the logo scene. An error here stops the start.
#include "engine/core/log.hpp"
#include "engine/scene/scene.hpp"
#include "game/app/startup/project_context.hpp"
#include "game/app/streaming/asset_reference_scene.hpp"
#include "game/platform/attribution.hpp"
#include "game/platform/consent.hpp"
#include "game/services/facade.hpp"

class Boot : public Component {
 public:
  void OnFirstFrame() override { Run().Detach(); }
  void Describe(Fields& f) override {
    f("projectContext", _projectContext);
    f("nextScene", _nextScene);
  }

 private:
  Task<> Run() {
    Log::Info("--- Boot scene Start...");
    Log::Info("--- loading _projectContext...");
    const Ptr<Template> context = co_await _projectContext.Load().Wait();
    co_await Facade::DataLoaded;

    Log::Info("--- requesting ATT...");
    co_await Facade::AttProvider().RequestATT();
    co_await Facade::GdprProvider().RequestGDPR();
    Facade::MmpProvider().Initialize();

    Log::Info("--- loading localization...");  // the engine has the list of languages; the services select one
    ProjectContext::Install(*context);

    Log::Info("--- loading Logo scene...");
    co_await Assets::LoadScene(_nextScene.Key(), SceneMode::Alone).Wait();
  }

  AssetRef<Template> _projectContext;
  AssetReferenceScene _nextScene;
};
REGISTER_TYPE(Boot);
