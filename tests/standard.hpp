// Precompiled for all tests, behind engine/core/standard.hpp.
#pragma once
#include <gmock/gmock.h>
#include <gtest/gtest.h>
