// A doorway of a block. The generator joins it to the doorway of a neighbour, and enemies can then walk through.
#pragma once
#include <vector>

#include "engine/scene/scene_object.hpp"

class NavLink;

class Connector : public Component {
 public:
  static constexpr float NavMeshLinkReach = 1.25f, NavMeshLinkWidth = 3;  // to both sides; across
  enum class ConnectorType : int8_t { None = 0, Entrance = 1, Exit = 2, All = -1 };

  static const std::vector<Ref<Connector>>& Instances();  // all that live

  ConnectorType Types() const { return _types; }
  const std::vector<Ref<Connector>>& ConnectedTo() const { return _connectedTo; }  // also those that have gone
  bool IsConnected() const;
  bool AvailableToConnect() const { return !IsConnected(); }

  void Connect(Connector& other);  // both ways, once
  NavLink& LinkNavMesh();

  void OnCreated() override;
  void OnDestroyed() override;
  void Describe(Fields& f) override { f("types", _types); }

 private:
  ConnectorType _types = ConnectorType::All;
  std::vector<Ref<Connector>> _connectedTo;
};
