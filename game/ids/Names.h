#pragma once
#include "engine/base/EnumNames.h"

// For enums that tables refer to by name. Files that include EventID.h or UIID.h instead recompile with each new
// member.
namespace game {
enum class EventID;
enum class UIID;
} // namespace game

extern template const engine::EnumTable& engine::EnumTableOf<game::EventID>();
extern template const engine::EnumTable& engine::EnumTableOf<game::UIID>();
