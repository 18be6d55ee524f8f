// These return what this test has logged since the last call. A test fails if it logs an error and doesn't take it.
#pragma once
#include <string>
#include <vector>

std::vector<std::string> TakeErrors(), TakeWarnings(), TakeInfos();  // such as "Start/Hero: no living Weapon"
