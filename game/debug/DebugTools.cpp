#include "game/debug/DebugTools.h"

#include "engine/base/Numbers.h"
#include "engine/host/Engine.h"
#include "engine/platform/Keys.h"
#include "framework/core/DebugLogger.h"
#include "framework/core/Helper.h"
#include "framework/core/Log.h"
#include "framework/ui/LogConsole.h"
#include "framework/ui/UIMgr.h"
#include "game/debug/Commands.h"
#include "game/debug/Film.h"
#include "game/debug/PathTests.h"
#include "game/debug/ProfileView.h"
#include "game/ids/panels/Gifts.h"
#include "game/ids/panels/Hometown.h"
#include "game/ids/panels/Loading.h"

namespace game {
using engine::Keys;

static std::string Try(std::string_view command)
{
    try {
        return RunCommand(command);
    } catch (const BadCommand& error) {
        return error.what();
    }
}

void DebugTools::RegisterTypes() { engine::Classes<Component>::Add<DebugTools, FindTest, ProfileView, TestPath>(); }

void DebugTools::Start()
{
    RegisterTypes();
    LogConsole::runCommand = &Try;
    S();
}

void DebugTools::Do(std::string_view commands)
{
    for (const std::string& command : Helper::String2ListString(commands, ';'))
        m_Waiting.emplace_back(engine::Trimmed(command));
}

bool DebugTools::isBusy() const { return Clock::unscaled() < m_Until || Film::isRunning(); }
bool DebugTools::isDone() const { return m_Waiting.empty() && !isBusy(); }

std::string DebugTools::next() const { return m_Waiting.empty() ? "" : m_Waiting.front(); }

static void ReadKeys()
{
    if (Keys::wentDown(Keys::F7))
        Log::i("{0}", Try("reload"));
    if (Keys::wentDown(Keys::F8)) {
        DebugLogger& log = DebugLogger::S();
        log.openSwitch = log.visible = !log.visible;
    }
    if (Keys::wentDown(Keys::F9))
        ProfileView::Toggle();
}

static bool isInTown()
{
    return UIMgr::S().FindPanel(Panels::HometownPanel) && !UIMgr::S().FindPanel(Panels::CrossPanel);
}

void DebugTools::OnFrame(float)
{
    ReadKeys();
    if (m_Waiting.empty() || isBusy())
        return;
    const std::string command = m_Waiting.front();
    const bool isWait = command.starts_with("wait "), isFilm = command.starts_with("film ");
    if (!isFilm && !(isWait && m_HasBegun) && !canWalk() && !isInTown()) // a film may start with the game
        return;
    m_Waiting.pop_front();
    if (!isFilm && !std::exchange(m_HasBegun, true))
        for (const Key greeting : {Key(Panels::OfflinePanel), Key(Panels::SignPanel)})
            UIMgr::S().ClosePanelAsUIID(greeting); // the second one opens when the first is closed
    if (isWait) {
        m_Until = Clock::unscaled() + engine::ParseNumber(command.substr(5)).value_or(1);
        return;
    }
    if (m_Waiting.empty())
        m_Until = Clock::unscaled() + OPENING_SECONDS;
    try {
        Log::i("{0}: {1}", command, RunCommand(command));
    } catch (const BadCommand& error) {
        Log::e("{0}: {1}", command, error.what());
        engine::Engine::SetFailed();
    }
}
} // namespace game
