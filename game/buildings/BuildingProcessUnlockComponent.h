#pragma once
#include "game/entities/EntityComponent.h"
#include "game/ids/Ids.h"
#include "game/records/BuildingData.h"

namespace game {
// Used instead of a pad: the building opens by itself when enough upgrades have been bought, and the camera shows it.
class BuildingProcessUnlockComponent : public EntityComponent {
public:
    BuildingProcessUnlockComponent(BuildingId buildingId, Ref<SceneObject> root);
private:
    void OnUnlockProcessItem();
    Routine Unlock();

    Ref<BuildingLockInfoRecorder> m_Data;
    Ref<SceneObject> m_TransRoot;
    bool m_Unlocked = false;
};
} // namespace game
