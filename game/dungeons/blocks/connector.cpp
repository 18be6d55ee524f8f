#include "game/dungeons/blocks/connector.hpp"

#include "engine/core/start_up.hpp"
#include "engine/data/types.hpp"
#include "game/core/collection_extensions.hpp"

REGISTER_TYPE(Connector);

static std::vector<Ref<Connector>> liveConnectors;
START_UP(ResetStatics, [] { liveConnectors.clear(); });

const std::vector<Ref<Connector>>& Connector::Instances() { return liveConnectors; }

void Connector::OnCreated() { liveConnectors.push_back(this); }
void Connector::OnDestroyed() { std::erase(liveConnectors, Ref<Connector>(this)); }

bool Connector::IsConnected() const {
  return std::ranges::any_of(_connectedTo, [](auto& other) { return bool(other); });
}

void Connector::Connect(Connector& other) {
  AddUnique(_connectedTo, Ref<Connector>(&other));
  AddUnique(other._connectedTo, Ref<Connector>(this));
}
