#pragma once
#include <vector>

#include "framework/Engine.h"
#include "framework/core/Singleton.h"
#include "framework/data/SaveDocument.h"

namespace game {
// Has everything saved twice a minute, when the game goes to the background, and at the end: all documents at one
// moment, so that none of them says "paid" where another has no coins. Whoever holds what belongs into a record writes
// it there when onSettle calls.
class AutoSaveMgr : public TMonoSingleton<AutoSaveMgr> {
    COMPONENT(AutoSaveMgr, Component)
public:
    static constexpr std::string_view PATH = "[App]/AutoSaveMgr";
    static constexpr float SECONDS = 30; // what a flat battery costs

    Signal<> onSettle;

    using Documents = std::vector<SaveDocument*>;
    void Add(const Run<Documents&>& addTo); // whose document is saved with the others
    void Remove(const Run<Documents&>& addTo) { std::erase(m_owners, addTo); }
    void SaveAll();
    bool SaveNow(); // before the call ends, with the settings. False when something couldn't be written
    void OnSingletonInit() override;
protected:
    void OnPause(bool isPaused) override;
    void OnQuit() override { SaveNow(); }
private:
    void OnAutoSaveTimer();

    std::vector<Run<Documents&>> m_owners;
};
} // namespace game
