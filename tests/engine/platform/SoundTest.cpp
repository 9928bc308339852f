#include <gtest/gtest.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <functional>
#include <iterator>
#include <thread>

#include "TempFolder.h"
#include "engine/core/Random.h"
#include "engine/core/SceneObject.h"
#include "engine/platform/AudioSource.h"
#include "engine/platform/MakeSound.h"
#include "engine/platform/OpenAlSound.h"
#include "engine/platform/SilentSound.h"
#include "engine/platform/SoundFile.h"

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

// Without a sound card the library still plays, into a file and in real time.
struct OpenAl : testing::Test {
    OpenAl() {
        std::filesystem::create_directories(folder.path);
        const std::string settings = folder.path + "/settings";
        std::ofstream(settings) << "[general]\ndrivers = wave\nsample-type = int16\n[wave]\nfile = "
                                << recording << "\n";
        setenv("ALSOFT_CONF", settings.c_str(), 1);
        sound = OpenAlSound::Open(runtime);
    }

    static bool WaitFor(const std::function<bool()>& condition) {
        for (int i = 0; i < 300 && !condition(); ++i)
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        return condition();
    }

    TempFolder folder;
    const std::string recording = folder.path + "/recording.wav";
    Runtime runtime;
    std::unique_ptr<OpenAlSound> sound;
};

TEST_F(OpenAl, PlaysShortAndLongClipsToTheirEnd) {
    ASSERT_TRUE(sound);
    const SoundDevice::Voice brief = sound->Start(MakeClip("short", 0.1f), 1, false);
    const SoundDevice::Voice looping = sound->Start(MakeClip("loop", 0.1f), 1, true);
    const SoundDevice::Voice paused = sound->Start(MakeClip("paused", 0.1f), 1, false);
    sound->SetPaused(paused, true);
    const SoundDevice::Voice music = sound->Start(MakeClip("music", 11), 0.5f, true);
    EXPECT_TRUE(WaitFor([&] { return sound->Position(music) > 0.4f; })) << "longer than its first piece";
    EXPECT_TRUE(WaitFor([&] { return sound->IsOver(brief); }));
    EXPECT_FALSE(sound->IsOver(looping));
    EXPECT_FALSE(sound->IsOver(paused));
    EXPECT_FALSE(sound->IsOver(music));

    sound->SetPaused(paused, false);
    EXPECT_TRUE(WaitFor([&] { return sound->IsOver(paused); }));
    sound->SetPaused(paused, false);
    EXPECT_TRUE(sound->IsOver(paused)) << "what has ended doesn't begin again";
    sound->Stop(music);
    EXPECT_TRUE(sound->IsOver(music));
}

// Begins and ends at full strength, like music that is cut in the middle of a wave.
struct Hum final : SampleStream {
    std::vector<std::int16_t> Read(std::size_t frameCount) override {
        return std::vector<std::int16_t>(frameCount, 8000);
    }
    void Rewind() override {}
    int Channels() const override { return 1; }
    int Rate() const override { return 8000; }
};

// A wave that is cut off clicks: two neighbouring samples then lie further apart than any within the wave.
TEST_F(OpenAl, BeginsPausesAndStopsWithoutAClick) {
    ASSERT_TRUE(sound);
    const auto hum = std::make_shared<const AudioClip>(
        AudioClip{.name = "hum", .length = 60, .source = std::make_shared<Hum>()});
    const auto bell = MakeClip("bell", 1), tune = MakeClip("tune", 11);
    for (const auto& clip : {hum, bell, bell, tune, bell, bell}) {
        const SoundDevice::Voice voice = sound->Start(clip, 1, false);
        EXPECT_TRUE(WaitFor([&] { return sound->Position(voice) > 0.1f; }));
        for (const bool isPaused : {true, false}) {
            sound->SetPaused(voice, isPaused);
            std::this_thread::sleep_for(std::chrono::milliseconds(150));
        }
        sound->Stop(voice);
        std::this_thread::sleep_for(std::chrono::milliseconds(400));
    }
    sound.reset();

    std::ifstream file(recording, std::ios::binary);
    const std::string bytes{std::istreambuf_iterator(file), {}};
    SoundFile recorded;
    ASSERT_FALSE(recorded.Open(bytes));
    const std::vector<std::int16_t> samples = recorded.Read(recorded.FrameCount());
    const auto channels = static_cast<std::size_t>(recorded.Channels());
    int loudest = 0, greatestStep = 0;
    for (std::size_t i = channels; i < samples.size(); ++i) {
        loudest = std::max(loudest, std::abs(samples[i]));
        greatestStep = std::max(greatestStep, std::abs(samples[i] - samples[i - channels]));
    }
    EXPECT_GT(loudest, 3000);
    EXPECT_LT(greatestStep, loudest / 10);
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
