#include "framework/core/ThreadMgr.h"
#include "services/sdk/Permissions.h"
#include "services/standins/PublisherStandIn.h"

// A desktop has no permission dialogs: the program has all its permissions from the start.
namespace game {
bool Permissions::IsPermissionGranted(std::string_view)
{
    return PublisherStandIn::behaviour() != StandInBehaviour::Refusing;
}

void Permissions::RequestPermission(const std::string& permission, const PermissionAnswers& answers)
{
    if (!IsPermissionGranted(permission))
        RequestPermissions({permission}, answers);
}

void Permissions::RequestPermissions(const std::vector<std::string>& permissions, const PermissionAnswers& answers)
{
    for (const std::string& permission : permissions)
        ThreadMgr::S().mainThread().PostAction([permission, answer = IsPermissionGranted(permission)
                                                                         ? answers.granted
                                                                         : answers.denied] { answer(permission); });
}
} // namespace game
