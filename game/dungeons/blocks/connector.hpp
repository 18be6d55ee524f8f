// A doorway of a block, which the generator joins to that of a neighbour. Their floors touch there, so their ground is
// one.
#pragma once
#include <vector>

#include "engine/scene/scene_object.hpp"

class Connector : public Component {
 public:
  enum class ConnectorType : int8_t { None = 0, Entrance = 1, Exit = 2, All = -1 };

  static const std::vector<Ref<Connector>>& Instances();  // all that live

  ConnectorType Types() const { return _types; }
  const std::vector<Ref<Connector>>& ConnectedTo() const { return _connectedTo; }  // also those that have gone
  bool IsConnected() const;
  bool AvailableToConnect() const { return !IsConnected(); }

  void Connect(Connector& other);  // both ways, once

  void OnCreated() override;
  void OnDestroyed() override;
  void Describe(Fields& f) override { f("types", _types); }

 private:
  ConnectorType _types = ConnectorType::All;
  std::vector<Ref<Connector>> _connectedTo;
};
