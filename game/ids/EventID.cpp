#include "game/ids/EventID.h"

template const engine::EnumTable& engine::EnumTableOf<game::EventID>();
