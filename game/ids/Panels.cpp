#include "game/ids/UIID.h"

// This turns the declarations of all areas into definitions.
#define PANEL(name, ...)                                                                                               \
    extern const Panel<__VA_ARGS__> name;                                                                              \
    constinit const Panel<__VA_ARGS__> name { UIID::name }

#include "game/ids/panels/Duel.h"
#include "game/ids/panels/Gifts.h"
#include "game/ids/panels/Goals.h"
#include "game/ids/panels/Guide.h"
#include "game/ids/panels/Hometown.h"
#include "game/ids/panels/Loading.h"
#include "game/ids/panels/Menu.h"
#include "game/ids/panels/Shop.h"
#include "game/ids/panels/Upgrades.h"
#include "game/ids/panels/World.h"
