#include "game/ids/EventID.h"

// This turns the declarations of all areas into definitions.
#define EVENT(name, ...)                                                                                               \
    extern const Event<__VA_ARGS__> name;                                                                              \
    constinit const Event<__VA_ARGS__> name { EventID::name }

#include "game/ids/events/Buildings.h"
#include "game/ids/events/Duel.h"
#include "game/ids/events/Game.h"
#include "game/ids/events/Gifts.h"
#include "game/ids/events/Goals.h"
#include "game/ids/events/Guide.h"
#include "game/ids/events/Hometown.h"
#include "game/ids/events/Packs.h"
#include "game/ids/events/People.h"
#include "game/ids/events/Shop.h"
#include "game/ids/events/Staff.h"
#include "game/ids/events/Stores.h"
#include "game/ids/events/Trade.h"
#include "game/ids/events/Travel.h"
#include "game/ids/events/Unhandled.h"
#include "game/ids/events/Upgrades.h"
#include "game/ids/events/World.h"
