#include <gtest/gtest.h>

#include <chrono>
#include <cstdlib>
#include <thread>

#include "engine/core/Random.h"
#include "engine/core/SceneObject.h"
#include "engine/platform/AudioSource.h"
#include "engine/platform/MakeSound.h"
#include "engine/platform/OpenAlSound.h"
#include "engine/platform/SilentSound.h"

namespace engine {
namespace {

TEST(AudioSources, PlayTheirClipOnceUnlessTheyLoop) {
    Runtime runtime;
    SilentSound sound(runtime.clock);
    AudioSource& source = SceneObject::Create("source").AddComponent<AudioSource>();
    source.Play();
    EXPECT_FALSE(source.IsPlaying()) << "without a clip";

    source.clip = MakeClip("bell", 1);
    source.Play();
    runtime.RunFor(0.5f);
    EXPECT_TRUE(source.IsPlaying());
    EXPECT_NEAR(source.Time(), 0.5f, 0.05f);
    source.Pause();
    runtime.RunFor(2);
    EXPECT_FALSE(source.IsPlaying());
    source.UnPause();
    EXPECT_TRUE(source.IsPlaying());
    runtime.RunFor(0.6f);
    EXPECT_FALSE(source.IsPlaying());

    source.loops = true;
    source.Play();
    runtime.RunFor(10);
    EXPECT_TRUE(source.IsPlaying());
    source.Object().SetActive(false);
    EXPECT_FALSE(source.IsPlaying());
    EXPECT_TRUE(sound.Sounding().empty());
    EXPECT_EQ(sound.History().size(), 2u);
}

// Without a sound card the library still plays, into nothing and in real time.
TEST(OpenAl, PlaysShortAndLongClipsToTheirEnd) {
    setenv("ALSOFT_DRIVERS", "null", 1);
    Runtime runtime;
    const auto sound = OpenAlSound::Open(runtime);
    ASSERT_TRUE(sound);
    const auto waitFor = [](auto&& condition) {
        for (int i = 0; i < 300 && !condition(); ++i)
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        return condition();
    };

    const SoundDevice::Voice brief = sound->Start(MakeClip("short", 0.1f), 1, false);
    const SoundDevice::Voice looping = sound->Start(MakeClip("loop", 0.1f), 1, true);
    const SoundDevice::Voice paused = sound->Start(MakeClip("paused", 0.1f), 1, false);
    const SoundDevice::Voice music = sound->Start(MakeClip("music", 11), 0.5f, true);
    sound->SetPaused(paused, true);
    EXPECT_TRUE(waitFor([&] { return sound->Position(music) > 0.4f; })) << "longer than its first piece";
    EXPECT_TRUE(waitFor([&] { return sound->IsOver(brief); }));
    EXPECT_FALSE(sound->IsOver(looping));
    EXPECT_FALSE(sound->IsOver(paused));
    EXPECT_FALSE(sound->IsOver(music));

    sound->SetPaused(paused, false);
    EXPECT_TRUE(waitFor([&] { return sound->IsOver(paused); }));
    sound->SetPaused(paused, false);
    EXPECT_TRUE(sound->IsOver(paused)) << "what has ended doesn't begin again";
    sound->Stop(music);
    EXPECT_TRUE(sound->IsOver(music));
}

TEST(AudioClips, KnowTheirLength) {
    for (const std::string extension : {"wav", "ogg", "flac"}) {
        AudioClip clip;
        ASSERT_FALSE(AudioClip::Read(MakeSoundFile(1.25f, extension), "sound", clip));
        EXPECT_FLOAT_EQ(clip.length, 1.25f) << extension;
    }
}

TEST(AudioClips, AreRefusedWhenDamaged) {
    const std::string sound = MakeClip("sound", 0.05f)->file;
    Random random(3);
    int read = 0;
    for (int i = 0; i < 2000; ++i) {
        std::string bytes =
            sound.substr(0, static_cast<std::size_t>(random.Range(0, static_cast<int>(sound.size()))));
        for (int changes = 0; changes < 3 && !bytes.empty(); ++changes) {
            const int place = std::min(random.Range(0, 60), static_cast<int>(bytes.size()) - 1);
            bytes[static_cast<std::size_t>(place)] = static_cast<char>(random.Range(0, 256));
        }
        AudioClip clip;
        if (!AudioClip::Read(bytes, "damaged", clip)) ++read;
    }
    EXPECT_GT(read, 0);
    EXPECT_LT(read, 2000);
}

}  // namespace
}  // namespace engine
