#include <gtest/gtest.h>

#include "engine/core/Json.h"
#include "engine/motion/Ease.h"

namespace engine {
namespace {

TEST(Ease, GoesFromBeginningToEndAndCanBeAskedBack) {
    for (int i = 0; i <= static_cast<int>(Ease::BounceOut); ++i) {
        const Ease ease = static_cast<Ease>(i);
        EXPECT_NEAR(Evaluate(ease, 0), 0, 1e-6f) << i;
        EXPECT_NEAR(Evaluate(ease, 1), 1, 1e-6f) << i;
        for (float time = 0; time <= 1; time += 0.01f) {
            const float way = Evaluate(ease, time);
            if (way <= 1) EXPECT_LE(EarliestTimeOf(ease, way), time + 1e-3) << i;
            if (ease < Ease::BackOut) EXPECT_NEAR(EarliestTimeOf(ease, way), time, 1e-3) << i;
        }
    }
}

TEST(Curve, PassesThroughItsKeysAndMayOvershoot) {
    Curve curve;
    const Error error = ReadJson(R"({ "keys": [{ "outTangent": 3 }, { "time": 0.5, "value": 1.2 },
                                               { "time": 1, "value": 1 }] })",
                                 curve);
    ASSERT_EQ(error.text, "");
    EXPECT_EQ(curve.Evaluate(0), 0);
    EXPECT_EQ(curve.Evaluate(0.5f), 1.2f);
    EXPECT_NEAR(curve.Evaluate(0.01f), 0.03f, 0.001f);  // follows the first key's tangent
    EXPECT_NEAR(curve.Evaluate(0.75f), 1.1f, 1e-5f);
    EXPECT_EQ(curve.Evaluate(2), 1);
    EXPECT_EQ(Curve{}.Evaluate(0.3f), 0.3f);
}

TEST(Spring, CoversTheSameWayInOneStepAsInMany) {
    float value = 0;
    for (int i = 0; i < 60; ++i) value = SpringStep(value, 100.0f, 8, 1 / 60.0f);
    EXPECT_NEAR(value, SpringStep(0.0f, 100.0f, 8, 1), 1e-3f);

    // The coasting distance is the sum of all steps of a movement that slows down.
    float way = 0, speed = 50;
    for (int i = 0; i < 20'000; ++i) {
        way += speed * 1e-4f;
        speed -= speed * 9 * 1e-4f;
    }
    EXPECT_NEAR(CoastingDistance(50.0f, 9, 2), way, 0.01f);
}

}  // namespace
}  // namespace engine
