#pragma once

namespace game {
enum class ABTestEnum { GameConf, GameWorld, MoveSpeed, WorldLayout, CamDiv };

// Puts each installation into one group of a test, by chance and for good.
struct ABMgr {
    static int GetGroup(ABTestEnum test); // from 0
};
} // namespace game
