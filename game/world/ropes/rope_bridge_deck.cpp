/*
 * Moves the nodes between the planks on damped springs and turns their offsets into poses for the
 * planks. Simulate works out where the loads and the wind want each inner node to be, changes all
 * the speeds, and then moves the nodes. Push adds speed between steps, while DeckPoint and
 * PlankPose just read the result of the last one. The two end nodes keep a zero offset, which ties
 * the deck to its banks.
 */
#include "game/world/ropes/rope_bridge_deck.hpp"

RopeBridgeDeck::RopeBridgeDeck(const RopeBridgeSettings& settings, std::vector<Pose> planksAtRest, Vec3 up)
    : _settings(settings), _planks(std::move(planksAtRest)), _nodes(_planks.size() + 1), _up(up) {
  const size_t last = _planks.size();
  for (size_t i = 1; i < last; ++i) _nodes[i].Rest = (_planks[i - 1].Position + _planks[i].Position) / 2;
  // Mirrors the inner node around the end plank, so that each plank's position lies midway between
  // its nodes. Planks at 0.5 and 1.5 m give nodes at 0, 1 and 2 m.
  _nodes[0].Rest = _planks.front().Position * 2 - _nodes[1].Rest;
  _nodes[last].Rest = _planks.back().Position * 2 - _nodes[last - 1].Rest;

  const Vec3 span = _nodes[last].Rest - _nodes[0].Rest;
  _spanLength = Length(span);
  _spanDirection = Normalized(span);
  _lengthScale = _spanLength / std::max(settings.ReferenceSpan, 0.01f);
  _side = Normalized(Cross(_up, _spanDirection));
  for (Node& node : _nodes) node.U = SpanU(node.Rest);
}

// A longer bridge swings more slowly: at twice the reference span, 0.9 Hz becomes 0.64 Hz.
float RopeBridgeDeck::Frequency() const { return _settings.Frequency / std::sqrt(_lengthScale); }

float RopeBridgeDeck::SpanU(Vec3 local) const { return Dot(local - _nodes[0].Rest, _spanDirection) / _spanLength; }

float RopeBridgeDeck::DistanceToSpan(Vec3 local) const {
  return Distance(local, Lerp(_nodes.front().Rest, _nodes.back().Rest, SpanU(local)));
}

RopeBridgeDeck::Point RopeBridgeDeck::DeckPoint(float u) const {
  // Stops at the last pair of nodes, so a u beyond 1 uses that pair, and one below 0 uses the
  // first.
  size_t next = 1;
  while (next + 1 < _nodes.size() && _nodes[next].U < u) ++next;
  const Node &a = _nodes[next - 1], &b = _nodes[next];
  const float t = InverseLerp(a.U, b.U, u);
  return {Lerp(a.Rest + ToLocal(a.Offset), b.Rest + ToLocal(b.Offset), t), Lerp(RollOf(a.Offset), RollOf(b.Offset), t)};
}

Pose RopeBridgeDeck::PlankPose(size_t plank) const {
  const Node &near = _nodes[plank], &far = _nodes[plank + 1];
  const Vec3 a = ToLocal(near.Offset), b = ToLocal(far.Offset), rest = far.Rest - near.Rest;
  // Turns the plank to follow the line between its displaced nodes. The roll is applied after
  // this, around the line at rest.
  const Quat bend = Quat::FromTo(rest, rest + b - a);
  const Quat roll = Quat::AngleAxis((RollOf(near.Offset) + RollOf(far.Offset)) / 2, rest);
  return {_planks[plank].Position + (a + b) / 2, roll * bend * _planks[plank].Rotation};
}

float RopeBridgeDeck::Deflection(float u, float loadAt) {
  // Keeps both divisors below above zero for a load at the very end. A load at 0.25 gives 0.75
  // under itself and 0.5 in the middle.
  const float h = std::clamp(loadAt, 0.02f, 0.98f);
  return 4 * h * (1 - h) * (u < h ? u / h : (1 - u) / (1 - h));
}

void RopeBridgeDeck::Push(float u, Vec3 kick) {
  // The kick fades to nothing over one plank's length: with 10 planks, a node 0.05 away gets half
  // of it.
  for (Node& node : std::span(_nodes).subspan(1, _planks.size() - 1))
    node.Velocity += kick * std::max(0.f, 1 - std::abs(node.U - u) * float(_planks.size()));
}

Vec3 RopeBridgeDeck::TargetAt(float u, std::span<const Load> loads, float wind) const {
  // The factor 4u(1 - u) is 0 at the ends and 1 in the middle.
  const float gust = std::sin(u * Pi + _windTime * 2 * Pi / _settings.WindPeriod) * 4 * u * (1 - u) * wind;
  float sag = 0, tilt = 0;
  for (const Load& load : loads) {
    const float share = load.Weight * Deflection(u, load.U);
    sag += share;
    tilt += share * load.Side;
  }
  return {gust * _settings.WindSway, -_settings.HeroSag * _lengthScale * sag,
          gust * _settings.WindRoll - tilt * _settings.HeroTilt};
}

void RopeBridgeDeck::Simulate(std::span<const Load> loads, float wind) {
  // Wraps after exactly one period of the sine, so the gust doesn't jump.
  _windTime = std::fmod(_windTime + Step, _settings.WindPeriod);
  const float omega = Frequency() * 2 * Pi, stiffness = omega * omega, damping = 2 * _settings.DampingRatio * omega;
  const size_t last = _planks.size();
  for (size_t i = 1; i < last; ++i) {
    Node& node = _nodes[i];
    const Vec3 bend = _nodes[i - 1].Offset + _nodes[i + 1].Offset - node.Offset * 2;
    const Vec3 acceleration = (TargetAt(node.U, loads, wind) - node.Offset) * stiffness +
                              bend * _settings.NeighbourPull - node.Velocity * damping;
    node.Velocity += acceleration * Step;
  }

  // Offsets change after all speeds are known, so that each node was pulled by its neighbours'
  // positions from the same moment. A node that hits a limit loses its speed there, and doesn't go
  // on pressing against it.
  auto stopAt = [](float& offset, float& speed, float least, float most) {
    if (offset < least || offset > most) speed = 0;
    offset = std::clamp(offset, least, most);
  };
  for (Node& node : std::span(_nodes).subspan(1, last - 1)) {
    node.Offset += node.Velocity * Step;
    stopAt(node.Offset.X, node.Velocity.X, -_settings.MaxSway, _settings.MaxSway);
    stopAt(node.Offset.Y, node.Velocity.Y, -_settings.MaxDrop * _lengthScale, _settings.MaxRise * _lengthScale);
    stopAt(node.Offset.Z, node.Velocity.Z, -_settings.MaxRoll, _settings.MaxRoll);
  }
}

bool RopeBridgeDeck::IsStill() const {
  return std::ranges::all_of(_nodes, [](const Node& node) {
    return Length(node.Offset) < RestEpsilon && Length(node.Velocity) < RestEpsilon;
  });
}

void RopeBridgeDeck::Reset() {
  for (Node& node : _nodes) node = {.Rest = node.Rest, .U = node.U};
}
