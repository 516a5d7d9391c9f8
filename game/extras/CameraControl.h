#pragma once
#include "engine/render/CameraRig.h"
#include "engine/scene/Template.h"
#include "game/entities/GameCamMgr.h"

namespace game {
// For scenes with their own camera rig. Of two rigs with the same priority, the one activated last is used.
struct CameraControl {
    static void SetAnotherCam() { GameCamMgr::S().SetCamMoveState(true); } // the player can't move meanwhile
    static void ChangeToMainCamera()                                       // back to the game's own camera
    {
        if (const auto rig = GameCamMgr::S().object().FindBelow<engine::CameraRig>())
            rig->TakeControl();
    }
    static void ResetCam() // restores the initial distance, field of view and rotation
    {
        const Asset<engine::Template> original = engine::Assets::Load<engine::Template>("GameCamMgr");
        const auto start = original->original().FindBelow<engine::CameraRig>();
        const auto rig = GameCamMgr::S().object().FindBelow<engine::CameraRig>();
        engine::KillTweens(rig->object());
        rig->offset = start->offset;
        rig->fieldOfView = start->fieldOfView;
        rig->object().SetLocalAngles(start->object().localAngles());
    }
    static void ManualTick() { engine::CameraRig::Run(0); } // updates immediately instead of after all movement
};
} // namespace game
