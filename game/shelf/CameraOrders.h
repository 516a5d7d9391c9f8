#pragma once
#include "engine/render/CameraRig.h"
#include "engine/scene/Template.h"
#include "game/entities/GameCamMgr.h"

namespace game {
// For scenes that bring a camera's rig of their own: of two with one priority the picture is whose turn it is.
struct CameraOrders {
    static void SetAnotherCam() { GameCamMgr::S().SetCamMoveState(true); } // the player stands still meanwhile
    static void ChangeToMainCamera()                                       // the game's own leads again
    {
        if (const auto rig = GameCamMgr::S().object().FindBelow<engine::CameraRig>())
            rig->Lead();
    }
    static void ResetCam() // distance, lens and turn as at the start
    {
        const Asset<engine::Template> original = engine::Assets::Load<engine::Template>("GameCamMgr");
        const auto start = original->original().FindBelow<engine::CameraRig>();
        const auto rig = GameCamMgr::S().object().FindBelow<engine::CameraRig>();
        engine::KillTweens(rig->object());
        rig->offset = start->offset;
        rig->fieldOfView = start->fieldOfView;
        rig->object().SetLocalAngles(start->object().localAngles());
    }
    static void ManualTick() { engine::CameraRig::Run(0); } // now, and not only when all have moved
};
} // namespace game
