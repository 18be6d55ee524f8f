// Precompiled for all tests.
#pragma once
#include "engine/standard.hpp"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
