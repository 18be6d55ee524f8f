#pragma once

class Transform;

// Whether scenery, a shut gate too, stands between two who are on their feet, at the height of a blow.
bool IsWallBetween(const Transform& one, const Transform& other);
