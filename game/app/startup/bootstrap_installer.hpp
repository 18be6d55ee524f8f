// The composition root: makes the services of the game, each after those that it needs. The few that are needed even
// earlier are made in catalogues.cpp, or by `Facade` on first use.
#pragma once
#include "engine/assets/template.hpp"

struct PlatformHost;

class BootstrapInstaller : public Component {
 public:
  void InstallBindings(PlatformHost& host);
  void Describe(Fields& f) override;

 private:
  Ptr<Template> _loadingScreen, _touchVfx, _input;
  std::vector<Ptr<Asset>> _renderFeatures;  // used by no code: they take effect as soon as they are loaded
};
