#include "game/app/startup/project_context.hpp"

#include "engine/assets/assets.hpp"
#include "engine/core/start_up.hpp"
#include "engine/platform/platform_host.hpp"
#include "game/app/startup/bootstrap_installer.hpp"
#include "game/core/crypto.hpp"
#include "game/services/facade.hpp"

static bool installsAtOnce = false;

START_UP(Services, [] {
  Facade::InitStatic();
  if (installsAtOnce) ProjectContext::Install(*Assets::Load<Template>("ProjectContext").WaitNow());
});

ProjectContext::ProjectContext(PlatformHost& host, Start start) {
  Crypto::Configure(host.Settings);
  Facade::Host = &host;
  installsAtOnce = start == Start::AtOnce;
}

ProjectContext::~ProjectContext() {
  Facade::Clear();
  Facade::Host = nullptr;
  installsAtOnce = false;
}

void ProjectContext::Install(const Template& context) {
  if (Facade::ServicesInitializer) throw std::logic_error("the services are installed already");
  SceneObject& root = Clone(context.Root());
  root.SurviveSceneLoads();
  root.Find<BootstrapInstaller>()->InstallBindings(*Facade::Host);
}
