// Precompiled for all tests.
#pragma once
#include "engine/core/standard.hpp"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
