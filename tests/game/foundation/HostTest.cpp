#include <gtest/gtest.h>

#include <memory>

#include "game/foundation/Host.h"

namespace game {
namespace {

class TestHost : public Host<TestHost> {
  public:
    virtual ~TestHost() = default;
    virtual int Answer() { return 0; }
};

class Answering final : public TestHost {
  public:
    explicit Answering(int answer) : mAnswer(answer) { Set(this); }
    int Answer() override { return mAnswer; }

  private:
    int mAnswer;
};

// A scene that is destroyed only after the next one has come doesn't remove the next one's answers.
TEST(Host, AnswersUntilItGoes) {
    EXPECT_EQ(TestHost::Get().Answer(), 0);
    auto first = std::make_unique<Answering>(1);
    EXPECT_EQ(TestHost::Get().Answer(), 1);
    auto second = std::make_unique<Answering>(2);
    first.reset();
    EXPECT_EQ(TestHost::Get().Answer(), 2);
    second.reset();
    EXPECT_EQ(TestHost::Get().Answer(), 0);
}

}  // namespace
}  // namespace game
