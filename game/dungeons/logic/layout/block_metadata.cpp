/*
 * Looks up the walking distance between two connectors in a matrix stored row by row.
 */
#include "game/dungeons/logic/layout/block_metadata.hpp"

float BlockMetadata::DistanceBetween(int connectorA, int connectorB) const {
  size_t count = Connectors.size(), a = size_t(connectorA), b = size_t(connectorB);
  if (connectorA == connectorB || connectorA < 0 || connectorB < 0 || a >= count || b >= count) return 0;
  // With 3 connectors, the way from 1 to 2 is entry 1 * 3 + 2 = 5.
  return ConnectorDistances.size() == count * count ? ConnectorDistances[a * count + b] : 0;
}
