namespace {

struct UnexpectedErrors final : testing::EmptyTestEventListener {
  void OnTestEnd(const testing::TestInfo&) override {
    for (const std::string& each : TakeErrors())
      ADD_FAILURE() << "An error that nobody took: " << each.substr(0, each.find('\n'));
  }
};

}  // namespace

int main(int argc, char** argv) {
  testing::InitGoogleTest(&argc, argv);
  testing::UnitTest::GetInstance()->listeners().Append(new UnexpectedErrors);
  KeepConsoleLines();
  return RUN_ALL_TESTS();
}
