#include "game/ids/Names.h"

#include "game/ids/EventID.h"
#include "game/ids/UIID.h"

template const engine::EnumTable& engine::EnumTableOf<game::EventID>();
template const engine::EnumTable& engine::EnumTableOf<game::UIID>();
