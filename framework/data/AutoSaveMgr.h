#pragma once
#include <vector>

#include "framework/Engine.h"
#include "framework/core/Singleton.h"

namespace game {
// Has everything saved every three minutes, when the game goes to the background, and at the end: all documents at one
// moment, so that none of them says "paid" where another has no coins. Whoever holds what belongs into a record writes
// it there when onSettle calls.
class AutoSaveMgr : public TMonoSingleton<AutoSaveMgr> {
    COMPONENT(AutoSaveMgr, Component)
public:
    static constexpr std::string_view PATH = "[App]/AutoSaveMgr";
    static constexpr float SECONDS = 180;

    Signal<> onSettle;

    void Add(const Run<bool>& save); // is it urgent? Then it must be on the disk before the call ends
    void Remove(const Run<bool>& save) { std::erase(m_saves, save); }
    void SaveAll(bool isUrgent = false);
    void OnSingletonInit() override;
protected:
    void OnPause(bool isPaused) override;
    void OnQuit() override { SaveAll(true); }
private:
    void OnAutoSaveTimer() { SaveAll(); }

    std::vector<Run<bool>> m_saves;
};
} // namespace game
