// A bolt between two points that flickers and is gone in a moment.
#pragma once
#include <vector>

#include "engine/math/color.hpp"
#include "engine/scene/component.hpp"

class LineRenderer;

// All its lines, such as a bright core in a wider glow, run through the same points.
class LightningLine : public Component {
 public:
  void Strike(Vec3 from, Vec3 to);
  void Stop();

  float Life() const { return _life; }
  bool IsStriking() const { return _isStriking; }
  Vec3 From() const { return _from; }
  Vec3 To() const { return _to; }
  int Points() const { return _points; }
  const std::vector<Ref<LineRenderer>>& Lines() const { return _lines; }

  void OnCreated() override { Stop(); }
  void OnFrame() override;
  void OnDisabled() override { Stop(); }
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  struct Ends {
    Color Start, End;
  };
  void Prepare();
  void Shape();
  void Fade(float alpha);

  std::vector<Ref<LineRenderer>> _lines;
  int _points = 16;                       // of each line, with both ends
  float _jitter = 0.2f;                   // how far its middle strays from a straight line, in metres
  float _flickerInterval = 0.035f;        // seconds until it changes its shape
  float _life = 0.4f, _fadeFrom = 0.45f;  // in seconds; the share of its life after which it fades

  std::vector<Ends> _colors;  // of each line, as the template has them
  Vec3 _from, _to;
  double _startedAt = 0, _nextFlicker = 0;
  bool _isStriking = false;
};
