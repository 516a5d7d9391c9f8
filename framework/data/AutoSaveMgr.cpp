#include "framework/data/AutoSaveMgr.h"

#include <algorithm>

#include "framework/core/Timer.h"

namespace game {
void AutoSaveMgr::OnSingletonInit() { Timer::S().Post2Really({this, &AutoSaveMgr::OnAutoSaveTimer}, SECONDS, -1); }

void AutoSaveMgr::Add(const Run<bool>& save)
{
    if (std::ranges::find(m_saves, save) == m_saves.end())
        m_saves.push_back(save);
}

void AutoSaveMgr::SaveAll(bool isUrgent)
{
    onSettle();
    for (const Run<bool>& save : std::vector(m_saves))
        Guard("saving", [&] { save(isUrgent); });
}

void AutoSaveMgr::OnPause(bool isPaused)
{
    if (isPaused)
        SaveAll(true);
}
} // namespace game
