/*
 * Plays real sounds in frames of 20 ms and judges them by the peak of the rendered samples and by
 * whether the source still counts as playing. The fixture starts audio without opening a device;
 * tests that need to hear something open one themselves. Each frame first advances the game and
 * then renders the same stretch of sound, which keeps both in step.
 */
#include "engine/audio/Audio.h"

#include <algorithm>

#include <gtest/gtest.h>

#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioSource.h"
#include "engine/base/Clock.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scene.h"

namespace engine {
namespace {
constexpr int RATE = 48'000;

class AudioTest : public testing::Test {
protected:
    AudioTest()
    {
        StartAudio();
        Clock::Restart(DateTime::Of(2026, 1, 1));
        Frame::SetStepped(true);
        Pack::Mount("content");
        source = SceneObject::Create("speaker").Add<AudioSource>();
        money = Assets::Load<AudioClip>("audio_money");
        music = Assets::Load<AudioClip>("bgm_base");
    }
    ~AudioTest() override
    {
        Scene::Clear();
        Frame::Reset();
        SoundDevice::Close();
        Pack::Clear();
    }

    // Runs for the given time and returns the peak amplitude.
    static float Listen(float seconds)
    {
        float peak = 0;
        // Rounds to whole frames of 20 ms, so 0.1 s makes 5 frames.
        for (int i = 0; i < int(std::lround(seconds * 50)); ++i) {
            Frame::Run(20'000);
            // Without an open device, only time passes and the peak stays 0.
            if (SoundDevice::number())
                for (const float sample : SoundDevice::Render(RATE / 50))
                    peak = std::max(peak, std::abs(sample));
        }
        return peak;
    }

    Ref<AudioSource> source;
    Asset<AudioClip> money, music;
};

TEST_F(AudioTest, PlaybackTimeAdvancesWithoutDevice)
{
    const float length = money->seconds();
    ASSERT_GT(length, 0.2f);
    source->SetClip(money);
    EXPECT_FALSE(source->isPlaying());
    source->Play();
    Clock::SetTimeScale(0); // sounds ignore the game's time scale
    Listen(length / 2);
    EXPECT_TRUE(source->isPlaying());
    source->Pause();
    Listen(length);
    EXPECT_FALSE(source->isPlaying());
    source->Play(); // the second half
    // Stops 0.05 s short of the end, and the next step goes 0.05 s beyond it. This only works if
    // the pause neither lost nor added playback time.
    Listen(length / 2 - 0.05f);
    EXPECT_TRUE(source->isPlaying());
    Listen(0.1f);
    EXPECT_FALSE(source->isPlaying());
    Clock::SetTimeScale(1);

    source->SetLoop(true);
    source->Play();
    Listen(length * 2.5f);
    EXPECT_TRUE(source->isPlaying());
    source->SetLoop(false); // finishes the current round
    EXPECT_TRUE(source->isPlaying());
    Listen(length);
    EXPECT_FALSE(source->isPlaying());
}

TEST_F(AudioTest, EnablingSourceWithClipStartsPlayback)
{
    source->SetEnabled(false);
    source->SetClip(music);
    source->Play();
    EXPECT_FALSE(source->isPlaying());
    source->SetEnabled(true);
    EXPECT_TRUE(source->isPlaying());
    source->object().SetActive(false);
    EXPECT_FALSE(source->isPlaying());
}

TEST_F(AudioTest, PlayingSourcesAreAudible)
{
    ASSERT_TRUE(SoundDevice::Open(RATE));
    EXPECT_EQ(Listen(0.1f), 0);
    source->SetClip(music); // long enough to be streamed
    source->SetLoop(true);
    source->Play();
    const float loud = Listen(3);
    EXPECT_GT(loud, 0.05f);
    source->SetVolume(0.1f);
    // Plays past the change, so that the next peak holds nothing of the louder sound. The limit
    // there is 0.3 instead of 0.1 because another passage of the music is measured.
    Listen(0.2f);
    EXPECT_LT(Listen(2), loud * 0.3f);
    source->Stop();
    Listen(0.2f);
    EXPECT_EQ(Listen(0.1f), 0);
    source->PlayOneShot(money);
    EXPECT_GT(Listen(0.3f), 0.001f);
}

TEST_F(AudioTest, StoppedSoundsFadeOutInsteadOfClicking)
{
    ASSERT_TRUE(SoundDevice::Open(RATE));
    source->SetClip(music);
    // The plus signs turn the lambdas into plain function pointers, which gives the list a single
    // type. Destroying must come last, since it takes the source with it.
    for (const auto cut :
         {+[](AudioSource& playing) { playing.Pause(); }, +[](AudioSource& playing) { playing.Stop(); },
          +[](AudioSource& playing) { playing.object().Destroy(); }}) {
        source->Play();
        ASSERT_GT(Listen(2), 0.01f);
        cut(*source);
        Frame::Run(20'000);
        const std::vector<float> rest = SoundDevice::Render(RATE / 50);
        // Samples of the left and right channel alternate, so 20 ms are 1920 values and skipping
        // RATE / 50 = 960 of them skips 10 ms.
        EXPECT_GT(*std::max_element(rest.begin() + RATE / 50, rest.end()), 0.001f)
            << "should still fade out after 10 ms";
        Listen(0.02f);
        EXPECT_EQ(Listen(0.2f), 0);
    }
}

TEST_F(AudioTest, PlaybackContinuesOnNewDevice)
{
    ASSERT_TRUE(SoundDevice::Open(RATE));
    source->SetClip(music);
    source->SetLoop(true);
    source->Play();
    EXPECT_GT(Listen(2), 0.01f);
    SoundDevice::Close();
    Listen(1);
    ASSERT_TRUE(SoundDevice::Open(RATE));
    EXPECT_GT(Listen(2), 0.01f);
}

TEST_F(AudioTest, WorldSoundsFadeWithDistance)
{
    ASSERT_TRUE(SoundDevice::Open(RATE));
    const Ref<AudioListener> ear = SceneObject::Create("ear").Add<AudioListener>();
    source->SetClip(music);
    source->SetLoop(true);
    source->SetRange(2, 10);
    const struct {
        float distance, least, most;
    } cases[]{{6, 0.35f, 0.65f}, {9.5f, 0, 0.15f}, {12, 0, 0}};
    const auto listenAt = [&](float distance) {
        ear->object().SetPosition({0, 0, distance});
        // Starts the music over, so each distance is measured on the same passage.
        source->Stop();
        Listen(0.1f);
        source->Play();
        return Listen(2);
    };
    const float full = listenAt(2);
    ASSERT_GT(full, 0.01f);
    for (const auto& [distance, least, most] : cases) {
        const float share = listenAt(distance) / full;
        EXPECT_GE(share, least) << distance;
        EXPECT_LE(share, most) << distance;
        // A source that is out of earshot keeps playing.
        EXPECT_TRUE(source->isPlaying()) << distance;
    }
}

TEST_F(AudioTest, ManySimultaneousSoundsDontClip)
{
    ASSERT_TRUE(SoundDevice::Open(RATE));
    for (int i = 0; i < 40; ++i) {
        const Ref<AudioSource> one = SceneObject::Create("speaker").Add<AudioSource>();
        one->SetClip(music);
        one->Play();
    }
    // Forty copies in step add up to far more than full scale. The mix must be held at 1, with a
    // little room for rounding, yet stay loud.
    const float peak = Listen(3);
    EXPECT_GT(peak, 0.5f);
    EXPECT_LE(peak, 1.001f);
}
} // namespace
} // namespace engine
