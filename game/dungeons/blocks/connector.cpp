#include "game/dungeons/blocks/connector.hpp"

#include "engine/core/start_up.hpp"
#include "engine/data/types.hpp"
#include "engine/navigation/nav_piece.hpp"
#include "engine/scene/scene.hpp"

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
  auto note = [](std::vector<Ref<Connector>>& all, Ref<Connector> one) {
    const bool isNew = std::ranges::find(all, one) == all.end();
    if (isNew) all.push_back(one);
    return isNew;
  };
  if (!note(_connectedTo, &other)) return;
  note(other._connectedTo, this);
  LinkNavMesh();
}

NavLink& Connector::LinkNavMesh() {
  SceneObject& object = Object().InScene()->Create("NavLink", &Tf(), false);
  auto& link = object.Add<NavLink>();
  link.Start = -Vec3::Forward * NavMeshLinkReach;
  link.End = Vec3::Forward * NavMeshLinkReach;
  link.Width = NavMeshLinkWidth;
  object.SetActive(true);
  return link;
}
