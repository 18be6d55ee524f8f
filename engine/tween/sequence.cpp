#include <algorithm>
#include <stdexcept>
#include <vector>

#include "engine/tween/tweens.hpp"

namespace Detail {
namespace {

class SequenceBody final : public TweenBody {
 public:
  explicit SequenceBody(const Entity* owner) : TweenBody(owner, 0) {}

  void Add(double at, const Rc<TweenBody>& part) {
    if (part->Endless()) throw std::invalid_argument("a part of a sequence has to end");
    part->Adopt();
    LatestStart = at;
    at += part->Delay;
    Length = std::max(Length, at + part->Total());
    _parts.insert(std::ranges::upper_bound(_parts, at, {}, &Part::Start), {at, part});
  }
  double LatestStart = 0;

 private:
  struct Part {
    double Start;
    Rc<TweenBody> Body;
    bool Begun = false, Finished = false;
    double End() const { return Start + Body->Total(); }
  };

  // Plays everything between the last place and this one, run by run, so that every part that ends reaches its last
  // value and no call on the way forwards is skipped.
  void Show(int run, double place) override {
    auto end = [&] { return Yoyo && _run % 2 ? 0 : Length; };
    for (; _run < run; ++_run) {
      Pass(end());
      if (!Yoyo) Pass(0);
    }
    for (; _run > run; --_run) {
      Pass(Length - end());
      if (!Yoyo) Pass(Length);
    }
    Pass(place);
  }
  void Pass(double to) {
    if (Curve && Length > 0) to = Length * Curve(float(to / Length));
    if (to < std::exchange(_place, to))
      for (size_t i = _parts.size(); i-- > 0;) Backwards(_parts[i], to);
    else
      while (!ForwardsToNextEnd(to)) {}
  }
  // Stops at each end of a part, so that parts end in the right order even in a long frame. Returns true at `to`.
  bool ForwardsToNextEnd(double to) {
    double next = to;
    for (auto& part : _parts)
      if (!part.Finished) next = std::min(next, part.End());
    for (auto& part : _parts) Forwards(part, next);
    return next == to;
  }
  static void Forwards(Part& part, double to) {
    if (part.Finished || to < part.Start) return;
    part.Begun = true;
    part.Finished = to >= part.End();
    part.Body->Seek(part.Finished ? part.Body->Total() : to - part.Start);
    if (part.Finished) part.Body->Finished.RaiseGuarded();
  }
  static void Backwards(Part& part, double to) {
    if (!part.Begun || to > part.End()) return;
    part.Begun = to > part.Start;
    part.Finished = part.Finished && to == part.End() && part.Begun;
    part.Body->Seek(std::max(0., to - part.Start));
  }

  std::vector<Part> _parts;
  int _run = 0;
  double _place = 0;
};
}  // namespace
}  // namespace Detail

Sequence::Sequence(const Entity* owner) : Tween(new Detail::SequenceBody(owner)) { Play(); }

Sequence& Sequence::At(double seconds, const Tween& part) {
  static_cast<Detail::SequenceBody&>(*_body).Add(seconds, part._body);
  return *this;
}
Sequence& Sequence::Append(const Tween& part) { return At(_body->Length, part); }
Sequence& Sequence::Join(const Tween& part) { return At(static_cast<Detail::SequenceBody&>(*_body).LatestStart, part); }
Sequence& Sequence::Pause(double seconds) {
  _body->Length += seconds;
  return *this;
}
