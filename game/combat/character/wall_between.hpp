#pragma once
class Transform;

// Scenery, a shut gate too, between two who are on their feet, at a blow's height.
bool IsWallBetween(const Transform& one, const Transform& other);
