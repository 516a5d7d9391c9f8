/*
 * Plays real clips through AudioMgr while stepping frames by hand, and checks when sounds end,
 * which ids stay known and what settings do to them. The fixture sets up audio, types, settings,
 * clock and packed content, then takes frames, scene and pack down again. Tests start a sound, let
 * Run move time by the clip's length, and read the result from the ended counter or from Stop,
 * which returns false once an id is gone.
 */
#include "framework/data/AudioMgr.h"

#include "engine/assets/Pack.h"
#include "engine/audio/Audio.h"
#include "engine/platform/Settings.h"
#include "engine/scene/Frame.h"
#include "framework/core/Core.h"
#include "framework/data/Data.h"
#include "tests/framework/data/DataFolder.h"

namespace game {
namespace {
// Tests game sounds without an audio device.
class AudioMgrTest : public DataFolder {
protected:
    AudioMgrTest()
    {
        engine::StartAudio();
        RegisterCoreTypes();
        RegisterDataTypes();
        engine::Settings::Load();
        engine::Clock::Restart(engine::DateTime::Of(2026, 6, 1));
        engine::Pack::Mount("content");
    }
    ~AudioMgrTest() override
    {
        engine::Frame::Reset();
        engine::Scene::Clear();
        engine::Pack::Clear();
    }
    static void Run(double seconds)
    {
        // The end is fixed before the first frame, so the loop covers at least the given seconds
        // and can overshoot by part of its last frame.
        for (const double end = Clock::unscaled() + seconds; Clock::unscaled() < end;)
            engine::Frame::Run(engine::Frame::STEPPED);
    }
    static double LengthOf(std::string_view name)
    {
        return double(engine::Assets::Load<engine::AudioClip>(name)->seconds());
    }
    Callback<int> Count()
    {
        // Binds the callback to counter and ignores the id it is given, so ended counts calls no
        // matter which sound made them.
        return {&counter, [this](int) { ++ended; }};
    }

    Object counter;
    int ended = 0;
};

TEST_F(AudioMgrTest, SoundEndsOnTimeEvenIfMuted)
{
    // Both rounds expect the same id, timing and count, so code that waits for a sound to end
    // works with the sound turned off too.
    for (const bool isHeard : {true, false}) {
        ended = 0;
        AudioMgr::S().SetIsSoundEnable(isHeard);
        const int id = AudioMgr::S().PlaySound("fall2", false, Count());
        EXPECT_GT(id, 0);
        // After exactly the clip's length the sound must still be known. Its end is expected
        // within the next 0.3 seconds.
        Run(LengthOf("fall2"));
        EXPECT_EQ(ended, 0);
        EXPECT_TRUE(AudioMgr::S().SetVolume(id, 0.5f));
        Run(0.3);
        EXPECT_EQ(ended, 1);
        EXPECT_FALSE(AudioMgr::S().Stop(id));
    }
}

TEST_F(AudioMgrTest, PausingDelaysTheEndOfSound)
{
    const int id = AudioMgr::S().PlaySound("fall2", false, Count());
    EXPECT_TRUE(AudioMgr::S().Pause(id));
    // The pause comes before any frame has run, so these 5 seconds must not count and the whole
    // length is still due after Resume.
    Run(5);
    EXPECT_EQ(ended, 0);
    EXPECT_TRUE(AudioMgr::S().Resume(id));
    Run(LengthOf("fall2") + 0.3);
    EXPECT_EQ(ended, 1);

    const int shoot = AudioMgr::S().PlaySoundSingleton("fall2");
    AudioMgr::S().Pause(shoot);
    EXPECT_EQ(AudioMgr::S().PlaySoundShoot("fall2"), shoot);
    AudioMgr::S().Resume(shoot);
    Run(LengthOf("fall2") + 0.3);
    EXPECT_FALSE(AudioMgr::S().Stop(shoot)) << "a sound that was replayed while paused should end on time";
}

TEST_F(AudioMgrTest, LoopReportsEachRound)
{
    const int id = AudioMgr::S().PlaySound("fall2", true, Count());
    // Allows 0.25 seconds of slack per round. Three rounds fit in this time, and a fourth would
    // need another full clip length.
    Run(3 * (LengthOf("fall2") + 0.25));
    EXPECT_EQ(ended, 3);
    EXPECT_EQ(AudioMgr::S().playCount(id), 3);
    EXPECT_EQ(AudioMgr::S().audioName(id), "fall2");
    EXPECT_TRUE(AudioMgr::S().Stop(id));
}

TEST_F(AudioMgrTest, SingletonSoundIsRefusedReplacedOrPlayedOver)
{
    AudioMgr& audio = AudioMgr::S();
    const int first = audio.PlaySoundSingleton("fall2");
    // While the first one plays, a plain call is refused with -1, PlaySoundShoot reuses its id,
    // and passing true replaces it under a higher id.
    EXPECT_EQ(audio.PlaySoundSingleton("fall2"), -1);
    EXPECT_EQ(audio.PlaySoundShoot("fall2"), first);
    const int second = audio.PlaySoundSingleton("fall2", true);
    EXPECT_GT(second, first);
    EXPECT_FALSE(audio.Stop(first));
    Run(LengthOf("fall2") + 0.3);
    EXPECT_GT(audio.PlaySoundSingleton("fall2"), second);
}

TEST_F(AudioMgrTest, EndCallbackMayStopSoundAndStartAnother)
{
    struct Player : Object {
        void OnEnd(int id)
        {
            // Stops the very sound whose end is being reported and starts another one, so the
            // manager's list of sounds changes in the middle of its own callback.
            AudioMgr::S().Stop(id);
            next = AudioMgr::S().PlaySound("fall3");
        }
        int next = 0;
    } player;
    AudioMgr::S().PlaySound("fall2", false, {&player, &Player::OnEnd});
    Run(LengthOf("fall2") + 0.25);
    EXPECT_TRUE(AudioMgr::S().Stop(player.next));
}

TEST_F(AudioMgrTest, MusicResumesWhenEnabledAgain)
{
    AudioMgr& audio = AudioMgr::S();
    audio.SetIsMusicEnable(false);
    // With music off, PlayBg still returns an id and sets up a source, which stays silent. Turning
    // music on starts that source, and asking for the same track again gives the same id.
    const int music = audio.PlayBg("bgm_happy");
    const auto source = audio.object().FindBelow<engine::AudioSource>();
    ASSERT_TRUE(source);
    EXPECT_FALSE(source->isPlaying());
    audio.SetIsMusicEnable(true);
    EXPECT_TRUE(source->isPlaying());
    EXPECT_EQ(audio.PlayBg("bgm_happy"), music);
    EXPECT_EQ(engine::Settings::Int("music_state_key_1088"), 1);
}

TEST_F(AudioMgrTest, SoundEndsEvenIfItsObjectIsDestroyed)
{
    SceneObject& boat = SceneObject::Create("boat");
    EXPECT_GT(AudioMgr::S().PlaySound3D("fall2", boat, false, Count()), 0);
    boat.Destroy();
    Run(LengthOf("fall2") + 0.3);
    EXPECT_EQ(ended, 1);
    EXPECT_GT(AudioMgr::S().PlaySound("fall2"), 0);
    EXPECT_EQ(AudioMgr::S().PlaySound("no such sound"), -1);

    SceneObject& mill = SceneObject::Create("mill");
    const int loop = AudioMgr::S().PlaySound3D("fall2", mill, true);
    // A loop has no natural end, so losing its object has to end it.
    mill.Destroy();
    Run(LengthOf("fall2") + 0.3);
    EXPECT_FALSE(AudioMgr::S().Stop(loop)) << "a looping sound should end as well";
}
} // namespace
} // namespace game
