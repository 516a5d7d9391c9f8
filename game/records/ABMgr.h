#pragma once
#include "framework/data/Table.h"

namespace game {
enum class ABTestEnum { GameConf, GameWorld, MoveSpeed, WorldLayout, CamDiv };

// Puts each installation into one group of a test, by chance and for good.
struct ABMgr {
    static int GetGroup(ABTestEnum test); // from 0
    // The same table, or its other form "NAME_Test" when there is one and the player belongs to those who get it.
    static TDTableMetaData GetABMetaData(TDTableMetaData table);
};
} // namespace game
