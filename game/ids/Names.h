#pragma once
#include "engine/base/EnumNames.h"

// For what tables call by name. Who includes EventID.h or UIID.h instead compiles anew with each new member.
namespace game {
enum class EventID;
enum class UIID;
} // namespace game

extern template const engine::EnumTable& engine::EnumTableOf<game::EventID>();
extern template const engine::EnumTable& engine::EnumTableOf<game::UIID>();
