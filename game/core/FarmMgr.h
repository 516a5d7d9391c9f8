#pragma once
#include <deque>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Loading.h"
#include "framework/Engine.h"
#include "framework/core/ObjectPool.h"
#include "framework/core/Singleton.h"
#include "framework/data/ResLoader.h"
#include "game/core/BuildingRegistry.h"
#include "game/core/ForestRegistry.h"
#include "game/core/MapEconomy.h"

namespace game {
class PlayerCtrller;
class RoleFarmTriggerCtrller;
class WorldInfoMgr;

// Owns the world of the current map. It loads scene, map and player over several frames and ticks all entities from
// then on. Whoever needs a building, a tree, the player or a measure for rewards asks here.
class FarmMgr : public TMonoSingleton<FarmMgr>, public BuildingRegistry, public ForestRegistry, public MapEconomy {
    COMPONENT(FarmMgr, Component)
public:
    static constexpr std::string_view PATH = "[Game]/FarmMgr";

    FarmMgr();
    ~FarmMgr() override;

    static std::vector<std::string> ShownFirst(); // the templates that a start needs
    void Init();                                  // once, when the player's document is loaded
    bool IsWorldReady() const { return m_LoadPhase > 2; }
    Ref<PlayerCtrller> player() const { return m_Player; }
    Ref<SceneObject> TrsPlayer() const;
    Ref<SceneObject> TrsWolrd() const { return m_TrsWorldRoot; }

    // Of what has entered a trigger:
    bool IsTriggerPlayer(const SceneObject& object) const;
    bool IsTriggerIdlePlayer(const SceneObject& object) const;
    bool IsTriggerMovingPlayer(const SceneObject& object) const;
    bool IsTriggerWorker(const SceneObject& object) const; // the player works, too
    Vec3
    GetPlayerAroundCleanGround(float distance) const; // a random free place near the player; zero when there is none

    // The reach of a character's tools, found again by its object's name, which is the entity's id.
    void RegistRoleTrigger(int entityId, RoleFarmTriggerCtrller& trigger);
    Ref<RoleFarmTriggerCtrller> GetRoleTrigger(std::string_view entityId) const;

    // Shows new things one after the other, two seconds each. Returns the place in the queue, from 1.
    int CachGuidePos(Vec3 position);
protected:
    void OnFrame(float seconds) override;
    void OnPause(bool isPaused) override;
    void OnQuit() override;
private:
    void OnSceneIn();
    void LoadWorld();
    void LoadPlayer();
    void LoadBuildings();
    void BeginWorld();
    void BeginPlay();
    void OnMapBtnClick();
    void LoadNeworld();
    void LeaveWorld();
    void ShowGuidePos();
    void SavePlayerPos() const;
    void OnDateUpdate();
    void OnBoostStateChange(const Args& args) { ShowBoost(args.Bool(0)); }

    std::unique_ptr<WorldInfoMgr> m_InfoMgr;
    Pooled<ResLoader> m_Loader;
    engine::Loading m_nextMap;
    int m_LoadPhase = 0; // 0: no world yet, 1 and 2: it begins, 3: it runs, -1: another one comes
    Ref<SceneObject> m_TrsWorldRoot;
    Ref<PlayerCtrller> m_Player;
    std::map<std::string, Ref<RoleFarmTriggerCtrller>, std::less<>> m_DicSoilRoleTrigger;
    std::deque<Vec3> m_CachUnlockedPos;
    bool m_IsCamMove = false;
};
} // namespace game
