#pragma once
#include "framework/data/Table.h"

namespace game {
enum class ABTestEnum { GameConf, GameWorld, MoveSpeed, WorldLayout, CamDiv };

// Assigns each installation a random, permanent group per A/B test.
struct ABMgr {
    static int GetGroup(ABTestEnum test); // zero-based
    // Returns the variant table "NAME_Test" if it exists and the player is in the test group, otherwise the table
    // itself.
    static TDTableMetaData GetABMetaData(TDTableMetaData table);
};
} // namespace game
