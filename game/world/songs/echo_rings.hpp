// The rings that run over the ground from a singing stone. The correct stones have the same pattern of rings as the
// origin stone, and the wrong ones have others, so that players can also tell them apart without sound.
#pragma once
#include "engine/particles/particle_system.hpp"

class EchoRings : public Component {
 public:
  static constexpr int MatchPattern = 0;  // of the origin stone and of the correct stones

  struct Pattern {
    Ref<ParticleSystem> Particles;
    int Count = 3;
    float Interval = 0.22f, Size = 3, Lifetime = 1.1f;
    void Describe(Fields& f);
  };

  int PatternCount() const { return int(_patterns.size()); }
  float VisibleTime(int pattern) const;
  static int WrongPattern(int wrongSoundIndex, int patternCount);  // in turn each pattern except MatchPattern
  void Play(Vec3 position, int pattern);

  void Describe(Fields& f) override;

 private:
  const Pattern& PatternAt(int index) const { return _patterns[size_t(std::clamp(index, 0, PatternCount() - 1))]; }
  Task<> Emit(Vec3 position, Pattern pattern);

  float _groundOffset = 0.2f;
  std::vector<Pattern> _patterns{{{}, 3, 0.22f, 3, 1.1f},
                                 {{}, 2, 0.4f, 4, 1.6f},
                                 {{}, 2, 0.12f, 2.4f, 0.8f},
                                 {{}, 3, 0.5f, 2.8f, 1.3f},
                                 {{}, 5, 0.1f, 2.1f, 0.7f}};
};
