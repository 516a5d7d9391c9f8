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

// Brings the current map to life over several frames, ticks all its entities from then on, and changes it for the next
// one. What stands on it is found through FarmMgr.
class WorldLoader : public TMonoSingleton<WorldLoader> {
    COMPONENT(WorldLoader, Component)
public:
    static constexpr std::string_view PATH = "[Game]/WorldLoader";

    WorldLoader();
    ~WorldLoader() override;

    static std::vector<std::string> ShownFirst(); // the templates that a start needs
    void Init();                                  // once, when the player's document is loaded
protected:
    void OnFrame(float seconds) override;
private:
    engine::Routine Arrive();
    engine::Routine LoadWorld();
    void LoadPlayer();
    void LoadBuildings();
    engine::Routine BeginWorld();
    engine::Routine BeginEntities();
    void BeginPlay();
    void OnMapBtnClick();
    void LoadNeworld();
    engine::Routine FillNeworld();
    void LeaveWorld();
    void SetMoving(bool isMoving);
    void SavePlayerPos() const;

    std::unique_ptr<WorldInfoMgr> m_InfoMgr;
    Pooled<ResLoader> m_Loader;
    engine::Loading m_nextMap;
    std::vector<engine::Loading> m_firstLesson; // what it shows
    bool m_isMoving = false;                    // all stands, and is ticked
};
} // namespace game
