// Runs the tests of a folder. A failed ASSERT ends its whole test, not only the function that it stands in: tests go
// through long tables of exports, and one fault would be reported for each of them.
#include <gtest/gtest.h>

#include <cfenv>

namespace {

class StopsAtFatalFailures : public ::testing::EmptyTestEventListener {
  // A test that was cut short may have left other settings of the processor.
  void OnTestStart(const ::testing::TestInfo&) override { std::fesetenv(FE_DFL_ENV); }
  void OnTestPartResult(const ::testing::TestPartResult& result) override {
    if (result.fatally_failed()) throw ::testing::AssertionException(result);
  }
};

}  // namespace

int main(int argc, char** argv) {
  ::testing::InitGoogleTest(&argc, argv);
  ::testing::UnitTest::GetInstance()->listeners().Append(new StopsAtFatalFailures);
  return RUN_ALL_TESTS();
}
