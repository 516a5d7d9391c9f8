#include "framework/data/AudioMgr.h"

#include "engine/platform/Settings.h"
#include "framework/core/EventSystem.h"
#include "framework/core/Timer.h"

namespace game {
using engine::Asset, engine::AudioClip, engine::AudioSource, engine::Settings;

static constexpr const char* SOUND_STATE_RECORD_KEY = "sound_state_key_1087";
static constexpr const char* MUSIC_STATE_RECORD_KEY = "music_state_key_1088";
static constexpr double RING_OUT = 0.2; // seconds that a sound has to ring out

void AudioMgr::OnSingletonInit()
{
    m_IsSoundEnable = Settings::Int(SOUND_STATE_RECORD_KEY, 1) > 0;
    m_IsMusicEnable = Settings::Int(MUSIC_STATE_RECORD_KEY, 1) > 0;
}

int AudioMgr::PlayBg(std::string_view name, bool loop, Run<int> ended, Key event)
{
    AudioUnit* const music = Find(m_MainID);
    if (name.empty())
        return m_MainID;
    if (music && music->name == name) {
        music->ended = std::move(ended);
        music->event = event.value;
        return m_MainID;
    }
    Stop(m_MainID);
    return m_MainID = Start({name, loop, std::move(ended), event.value}, object(), m_IsMusicEnable);
}

int AudioMgr::PlaySound(std::string_view name, bool loop, Run<int> ended, Key event)
{
    return Start({name, loop, std::move(ended), event.value}, object(), m_IsSoundEnable);
}

int AudioMgr::PlaySound3D(std::string_view name, const Ref<SceneObject>& at, float min, float max, bool loop,
                          Run<int> ended, Key event)
{
    const int id = at ? Start({name, loop, std::move(ended), event.value}, *at, m_IsSoundEnable) : -1;
    if (const AudioUnit* const unit = Find(id))
        unit->source->SetRange(min, max);
    return id;
}

int AudioMgr::PlaySoundSingleton(std::string_view name, bool replace)
{
    const int playing = FindSingleton(name);
    if (playing > 0 && !replace)
        return -1;
    Stop(playing);
    const int id = PlaySound(name);
    m_SingletonSoundMap.insert_or_assign(std::string(name), id);
    return id;
}

int AudioMgr::PlaySoundShoot(std::string_view name)
{
    const int playing = FindSingleton(name);
    AudioUnit* const unit = Find(playing);
    if (!unit)
        return PlaySoundSingleton(name);
    if (unit->source)
        unit->source->PlayOneShot(unit->clip);
    if (unit->isPaused)
        unit->due = LengthOf(*unit);
    else
        PostEnd(playing, *unit, LengthOf(*unit));
    return playing;
}

int AudioMgr::PlaySoundWithFrequencyControl(std::string_view name, double leastSeconds, bool loop, Run<int> ended,
                                            Key event)
{
    const auto [last, isFirst] = m_FrequencyControlTimeMap.try_emplace(std::string(name), Clock::unscaled());
    if (!isFirst && Clock::unscaled() - last->second < leastSeconds)
        return -1;
    last->second = Clock::unscaled();
    return PlaySound(name, loop, std::move(ended), event);
}

bool AudioMgr::isAvailable(std::string_view name)
{
    return !engine::Pack::isDownloading || engine::Pack::isDownloaded(engine::Pack::Find(name, ".ogg"));
}

int AudioMgr::Start(Request request, SceneObject& at, bool isAudible)
{
    const bool isFull = maxPlaySoundCount > 0 && int(m_units.size()) >= maxPlaySoundCount;
    const Asset<AudioClip> clip =
        isFull || !isAvailable(request.name) ? nullptr : engine::Assets::Load<AudioClip>(request.name);
    if (!clip)
        return -1;
    const int id = ++m_NextID;
    AudioUnit& unit = m_units[id];
    unit = {.name = std::string(request.name),
            .clip = clip,
            .source = TakeSource(at),
            .ended = std::move(request.ended),
            .event = request.event,
            .isLoop = request.loop};
    unit.source->SetLoop(unit.isLoop);
    unit.source->SetClip(clip);
    unit.source->SetEnabled(isAudible);
    unit.source->Play();
    PostEnd(id, unit, LengthOf(unit));
    return id;
}

double AudioMgr::LengthOf(const AudioUnit& unit) { return double(unit.clip->seconds()) + RING_OUT; }

void AudioMgr::PostEnd(int id, AudioUnit& unit, double seconds)
{
    Timer::S().Cancel(unit.timer);
    unit.due = Clock::unscaled() + seconds;
    unit.timer = Timer::S().Post2Really({this, [this, id] { OnSoundPlayFinish(id); }}, float(seconds));
}

// The listeners may stop this sound or start others. A loop whose source is gone ends after this round.
void AudioMgr::OnSoundPlayFinish(int id)
{
    ++m_units.at(id).playCount;
    const Run<int> ended = m_units.at(id).ended;
    const int event = m_units.at(id).event;
    Guard("the end of a sound", [&] { ended(id); });
    if (event > 0)
        EventSystem::S().Send(event, {id});
    AudioUnit* const unit = Find(id);
    if (unit && unit->isLoop && unit->source)
        PostEnd(id, *unit, LengthOf(*unit));
    else
        Stop(id);
}

bool AudioMgr::Stop(int id)
{
    const auto unit = m_units.extract(id);
    if (!unit)
        return false;
    Timer::S().Cancel(unit.mapped().timer);
    if (const Ref<AudioSource> source = unit.mapped().source)
        ReturnSource(*source);
    unit.mapped().stopped(id);
    return true;
}

Ref<AudioSource> AudioMgr::TakeSource(SceneObject& at)
{
    std::erase_if(m_idle, [](const Ref<AudioSource>& source) { return !source; });
    if (m_idle.empty())
        return SceneObject::Create("audio_unit", at).Add<AudioSource>();
    const Ref<AudioSource> source = m_idle.back();
    m_idle.pop_back();
    source->object().SetParent(at, engine::Keep::Local);
    return source;
}

void AudioMgr::ReturnSource(AudioSource& source)
{
    if (int(m_idle.size()) >= m_MaxCacheCount)
        return source.object().Destroy();
    source.SetClip(nullptr);
    source.SetVolume(1);
    source.SetPitch(1);
    source.SetRange(0, 0);
    source.object().SetParent(object(), engine::Keep::Local);
    m_idle.push_back(source);
}

AudioMgr::AudioUnit* AudioMgr::Find(int id)
{
    const auto found = m_units.find(id);
    return found == m_units.end() ? nullptr : &found->second;
}

int AudioMgr::FindSingleton(std::string_view name)
{
    const auto known = m_SingletonSoundMap.find(name);
    return known != m_SingletonSoundMap.end() && Find(known->second) ? known->second : -1;
}

bool AudioMgr::Pause(int id)
{
    AudioUnit* const unit = Find(id);
    if (!unit || std::exchange(unit->isPaused, true))
        return unit;
    unit->due -= Clock::unscaled();
    Timer::S().Cancel(unit->timer);
    if (unit->source)
        unit->source->Pause();
    return true;
}

bool AudioMgr::Resume(int id)
{
    AudioUnit* const unit = Find(id);
    if (!unit || !std::exchange(unit->isPaused, false))
        return unit;
    PostEnd(id, *unit, unit->due);
    if (unit->source)
        unit->source->Play();
    return true;
}

bool AudioMgr::SetVolume(int id, float volume)
{
    const AudioUnit* const unit = Find(id);
    if (unit && unit->source)
        unit->source->SetVolume(volume);
    return unit;
}

bool AudioMgr::SetPitch(int id, float pitch)
{
    const AudioUnit* const unit = Find(id);
    if (unit && unit->source)
        unit->source->SetPitch(pitch);
    return unit;
}

bool AudioMgr::SetOnFinishListener(int id, Run<int> ended)
{
    AudioUnit* const unit = Find(id);
    if (unit)
        unit->ended = std::move(ended);
    return unit;
}

bool AudioMgr::SetOnStopListener(int id, Run<int> stopped)
{
    AudioUnit* const unit = Find(id);
    if (unit)
        unit->stopped = std::move(stopped);
    return unit;
}

std::string AudioMgr::audioName(int id)
{
    const AudioUnit* const unit = Find(id);
    return unit ? unit->name : "";
}

int AudioMgr::playCount(int id)
{
    const AudioUnit* const unit = Find(id);
    return unit ? unit->playCount : 0;
}

void AudioMgr::SetSound3dDistance(float min, float max)
{
    m_MinDistance = min;
    m_MaxDistance = max;
}

void AudioMgr::SetIsSoundEnable(bool isEnabled)
{
    if (std::exchange(m_IsSoundEnable, isEnabled) == isEnabled)
        return;
    Settings::Set(SOUND_STATE_RECORD_KEY, int(isEnabled));
    Settings::Save();
    for (auto& [id, unit] : m_units)
        if (id != m_MainID)
            Switch(unit, isEnabled);
    onStateChange(m_IsMusicEnable, m_IsSoundEnable);
}

void AudioMgr::SetIsMusicEnable(bool isEnabled)
{
    if (std::exchange(m_IsMusicEnable, isEnabled) == isEnabled)
        return;
    Settings::Set(MUSIC_STATE_RECORD_KEY, int(isEnabled));
    Settings::Save();
    if (AudioUnit* const music = Find(m_MainID))
        Switch(*music, isEnabled);
    onStateChange(m_IsMusicEnable, m_IsSoundEnable);
}

void AudioMgr::Switch(AudioUnit& unit, bool isAudible)
{
    if (!unit.source)
        return;
    unit.source->SetEnabled(isAudible); // enabling also starts it
    if (unit.isPaused)
        unit.source->Pause();
}
} // namespace game
