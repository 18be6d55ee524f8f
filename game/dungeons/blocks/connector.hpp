// A doorway of a block. The generator connects it to a doorway of the next block, and their floors touch there, so that
// characters can walk through.
#pragma once
#include <vector>

#include "engine/scene/scene_object.hpp"

class Connector : public Component {
 public:
  enum class ConnectorType : int8_t { None = 0, Entrance = 1, Exit = 2, All = -1 };

  static const std::vector<Ref<Connector>>& Instances();  // all that exist

  ConnectorType Types() const { return _types; }
  const std::vector<Ref<Connector>>& ConnectedTo() const { return _connectedTo; }  // includes destroyed ones
  bool IsConnected() const;
  bool AvailableToConnect() const { return !IsConnected(); }

  void Connect(Connector& other);  // both ways; a repeated call does nothing

  void OnCreated() override;
  void OnDestroyed() override;
  void Describe(Fields& f) override { f("types", _types); }

 private:
  ConnectorType _types = ConnectorType::All;
  std::vector<Ref<Connector>> _connectedTo;
};
