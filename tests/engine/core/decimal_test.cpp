/*
 * Checks Decimal mainly through its text, because equality ignores trailing zeros and would hide a
 * wrong number of decimals. The largest value is 2^96 - 1, and there are at most 28 decimals.
 */
#include "engine/core/decimal.hpp"

#include <gtest/gtest.h>

#include <stdexcept>

namespace {
Decimal D(const char* text) { return Decimal::Parse(text).value(); }
}  // namespace

TEST(Decimal, ReadsAndWritesAllDigits) {
  for (const char* text : {"0", "12.50", "-0.001", "79228162514264337593543950335", "-7.9228162514264337593543950335"})
    EXPECT_EQ(D(text).ToString(), text);
  EXPECT_EQ(D("+007.5").ToString(), "7.5");
  EXPECT_EQ(D("-0").ToString(), "0");
  for (const char* wrong : {"", "-", ".", "1.2.3", "1e5", " 1", "0x1", "79228162514264337593543950336"})
    EXPECT_FALSE(Decimal::Parse(wrong)) << wrong;
}

TEST(Decimal, ComputesExactlyAndRoundsHalvesToEven) {
  EXPECT_EQ((D("0.1") + D("0.2")).ToString(), "0.3");
  EXPECT_EQ((D("1.50") + 1).ToString(), "2.50");
  EXPECT_EQ((D("100") - D("100.01")).ToString(), "-0.01");
  // The decimals of the factors add up, 1 + 2 = 3, and the trailing zeros stay.
  EXPECT_EQ((D("-1.5") * D("0.20")).ToString(), "-0.300");
  // No digit is left for the half, so it goes to the even neighbour: down from ...334.5, up from
  // ...333.5. The products below do the same at the 28th decimal.
  EXPECT_EQ((D("79228162514264337593543950334") + D("0.5")).ToString(), "79228162514264337593543950334");
  EXPECT_EQ((D("79228162514264337593543950333") + D("0.5")).ToString(), "79228162514264337593543950334");
  EXPECT_EQ((D("0.0000000000000000000000000005") * D("0.1")).ToString(), "0.0000000000000000000000000000");
  EXPECT_EQ((D("0.0000000000000000000000000015") * D("0.1")).ToString(), "0.0000000000000000000000000002");
  EXPECT_THROW(D("79228162514264337593543950335") + 1, std::overflow_error);
}

TEST(Decimal, ComparesByValue) {
  EXPECT_EQ(D("1.50"), D("1.5"));
  EXPECT_LT(D("-2"), D("-1.99"));
  EXPECT_GE(D("5"), 5);
  EXPECT_LT(Decimal(INT64_MIN), Decimal(UINT64_MAX));
}

TEST(Decimal, ConvertsToAndFromOtherNumbers) {
  EXPECT_EQ(Decimal(0.1f).ToString(), "0.1");
  // A double keeps 15 significant digits, which also explains the zeros at the end of the next
  // value.
  EXPECT_EQ(Decimal(1. / 3).ToString(), "0.333333333333333");
  EXPECT_EQ(Decimal(-1234567890123456789.).ToString(), "-1234567890123460000");
  EXPECT_EQ(Decimal(1e-40).ToString(), "0");
  EXPECT_THROW(Decimal(1e30), std::overflow_error);
  EXPECT_EQ(D("-12.99").ToWhole(), -12);
  // ToWhole cuts off decimals and stops at the limit of int64_t; it doesn't throw.
  EXPECT_EQ(D("10000000000000000000").ToWhole(), INT64_MAX);
  EXPECT_DOUBLE_EQ(D("12.34").ToDouble(), 12.34);
}
