#pragma once
#include <vector>

#include "framework/Engine.h"
#include "framework/core/Singleton.h"

namespace game {
// Has everything saved every three minutes, when the game goes to the background, and at the end. It is younger than
// the application's manager, so by then the listeners of its events have settled their records.
class AutoSaveMgr : public TMonoSingleton<AutoSaveMgr> {
    COMPONENT(AutoSaveMgr, Component)
public:
    static constexpr std::string_view PATH = "[App]/AutoSaveMgr";
    static constexpr float SECONDS = 180;

    void Add(const Run<bool>& save); // is it urgent? Then it must be on the disk before the call ends
    void Remove(const Run<bool>& save) { std::erase(m_saves, save); }
    void OnSingletonInit() override;
protected:
    void OnPause(bool isPaused) override;
    void OnQuit() override { SaveAll(true); }
private:
    void OnAutoSaveTimer() { SaveAll(false); }
    void SaveAll(bool isUrgent);

    std::vector<Run<bool>> m_saves;
};
} // namespace game
