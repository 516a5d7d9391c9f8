#pragma once
#include <vector>

#include "framework/Engine.h"
#include "framework/core/Singleton.h"
#include "framework/data/SaveDocument.h"

namespace game {
// Saves everything twice a minute, when the game goes to the background, and on quit. All documents are saved at the
// same moment, so that they can't contradict each other about a payment. Listeners of onBeforeSave write their pending
// state into the records first.
class AutoSaveMgr : public TMonoSingleton<AutoSaveMgr> {
    COMPONENT(AutoSaveMgr, Component)
public:
    static constexpr std::string_view PATH = "[App]/AutoSaveMgr";
    static constexpr float SECONDS = 30; // the most that is lost when the battery dies

    Signal<> onBeforeSave;

    using Documents = std::vector<SaveDocument*>;
    void Add(const Run<Documents&>& addTo); // appends the owner's documents to the list
    void Remove(const Run<Documents&>& addTo) { std::erase(m_owners, addTo); }
    void SaveAll();
    bool SaveNow(); // blocks until everything is written, including settings; false if that failed
    void OnSingletonInit() override;
protected:
    void OnPause(bool isPaused) override;
    void OnQuit() override { SaveNow(); }
private:
    void OnAutoSaveTimer();

    std::vector<Run<Documents&>> m_owners;
};
} // namespace game
