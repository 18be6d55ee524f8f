// The composition root: makes every service of the game, each after those that it needs.
#pragma once
#include "engine/assets/template.hpp"

struct PlatformHost;

class BootstrapInstaller : public Component {
 public:
  void InstallBindings(PlatformHost& host);
  void Describe(Fields& f) override;

 private:
  Ptr<Template> _loadingScreen, _touchVfx, _input;
  std::vector<Ptr<Asset>> _renderFeatures;  // they work as long as they are held
};
