#include "framework/data/AutoSaveMgr.h"

#include <algorithm>

#include "engine/platform/Disk.h"
#include "engine/platform/Settings.h"
#include "framework/core/Timer.h"
#include "framework/data/SaveFile.h"

namespace game {
void AutoSaveMgr::OnSingletonInit() { Timer::S().Post2Really({this, &AutoSaveMgr::OnAutoSaveTimer}, SECONDS, -1); }

void AutoSaveMgr::Add(const Run<Documents&>& addTo)
{
    if (std::ranges::find(m_owners, addTo) == m_owners.end())
        m_owners.push_back(addTo);
}

void AutoSaveMgr::SaveAll()
{
    onBeforeSave();
    Documents documents;
    for (const Run<Documents&>& addTo : m_owners)
        addTo(documents);
    SaveDocument::Save(documents);
}

bool AutoSaveMgr::SaveNow()
{
    OnAutoSaveTimer();
    engine::Disk::Finish();
    return engine::Disk::persist() && engine::Settings::isSaved() && !SaveFile::isAnyUnsaved();
}

void AutoSaveMgr::OnPause(bool isPaused)
{
    if (isPaused)
        SaveNow();
}

// Settings first: they hold permanent purchases, and the documents record that those were delivered.
void AutoSaveMgr::OnAutoSaveTimer()
{
    engine::Settings::Save();
    SaveAll();
}
} // namespace game
