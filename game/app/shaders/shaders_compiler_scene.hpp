// Compiles shaders by drawing prepared scenes: "ShadersPrecompile/ShadersPrecompile-1" and so on.
#pragma once
#include "engine/scene/component.hpp"

class Camera;

class ShadersCompilerScene : public Component {
 public:
  struct ProgressReportArgs {
    int Progress = 0, MaxProgress = 0;
  };
  struct TotalProgressReportArgs {
    ProgressReportArgs Title, Detail;
  };
  static inline Ref<ShadersCompilerScene> Instance;

  // Reports its progress once for each scene.
  Task<> CompileShadersAsync(Callback<void(const TotalProgressReportArgs&)> progressReport = nullptr);

  void OnCreated() override { Instance = this; }
  void Describe(Fields& f) override;

 private:
  Ref<Camera> _camera;
  int _scenesCount = 1;
};
