// What was logged in this test and not taken yet. An error that the test doesn't take makes it fail.
#pragma once
#include <string>
#include <vector>

std::vector<std::string> TakeErrors(), TakeWarnings(), TakeInfos();  // "Start/Hero: no living Weapon"
