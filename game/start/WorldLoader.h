#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Loading.h"
#include "framework/Engine.h"
#include "framework/core/ObjectPool.h"
#include "framework/core/Singleton.h"
#include "framework/data/ResLoader.h"

namespace game {
class WorldInfoMgr;

// Loads the current map over several frames, then ticks all its entities, and replaces it with the next one on request.
// FarmMgr gives access to what is on the map.
class WorldLoader : public TMonoSingleton<WorldLoader> {
    COMPONENT(WorldLoader, Component)
public:
    static constexpr std::string_view PATH = "[Game]/WorldLoader";

    WorldLoader();
    ~WorldLoader() override;

    static std::vector<std::string> startupTemplates(); // templates needed during start-up
    void Init();                                        // call once, after the player's save is loaded
protected:
    void OnFrame(float seconds) override;
private:
    engine::Routine LoadFirstWorld();
    engine::Routine LoadWorld();
    void LoadPlayer();
    void LoadBuildings();
    engine::Routine BeginWorld();
    engine::Routine BeginEntities();
    void BeginPlay();
    void OnMapBtnClick();
    void LoadNeworld();
    engine::Routine BuildNewWorld();
    void LeaveWorld();
    void SetTicking(bool isTicking);
    void SavePlayerPos() const;

    std::unique_ptr<WorldInfoMgr> m_InfoMgr;
    Pooled<ResLoader> m_Loader;
    engine::Loading m_nextMap;
    std::vector<engine::Loading> m_firstLesson; // its panels, preloaded
    bool m_isTicking = false;                   // the world is loaded and ticked
};
} // namespace game
