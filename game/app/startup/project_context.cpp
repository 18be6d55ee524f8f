#include "game/app/startup/project_context.hpp"

#include "engine/assets/assets.hpp"
#include "engine/core/start_up.hpp"
#include "engine/platform/platform_host.hpp"
#include "engine/scene/component_life.hpp"
#include "game/app/startup/bootstrap_installer.hpp"
#include "game/core/crypto.hpp"
#include "game/services/facade.hpp"
#include "game/services/services.hpp"

namespace {
std::unique_ptr<Services> services;
bool installsAtOnce = false;

START_UP(BeforeFirstScene, [] {
  if (installsAtOnce) ProjectContext::Install(*Assets::Load<Template>("ProjectContext").WaitNow());
});
}  // namespace

ProjectContext::ProjectContext(PlatformHost& host, Start start) {
  Crypto::Configure(host.Settings);
  Facade::Host = &host;
  installsAtOnce = start == Start::AtOnce;
}

ProjectContext::~ProjectContext() {
  ComponentLife::Injected = nullptr;
  services.reset();
  Facade::Clear();
  Facade::Host = nullptr;
  installsAtOnce = false;
}

void ProjectContext::Install(const Template& context) {
  if (services) throw std::logic_error("the services are installed already");
  services = std::make_unique<Services>(*Facade::Host);
  ComponentLife::Injected = services.get();
  SceneObject& root = Clone(context.Root());
  root.SurviveSceneLoads();
  root.Find<BootstrapInstaller>()->InstallBindings(*services);
}

Services& ProjectContext::Current() { return *Ref<Services>(services.get()); }
