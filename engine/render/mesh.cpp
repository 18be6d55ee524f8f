#include "engine/render/mesh.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(Mesh);
