#pragma once
#include <string>
#include <string_view>

namespace game {
// The live objects below the first one of that name with all their listed fields, or a saved document as it stands now,
// such as WorldData. Without a name: what there is, two levels deep. "" when nothing is called so.
std::string ObjectTree(std::string_view name);
} // namespace game
