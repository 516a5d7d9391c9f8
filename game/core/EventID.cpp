#include "game/core/EventID.h"

template const engine::EnumTable& engine::EnumTableOf<game::EventID>();
