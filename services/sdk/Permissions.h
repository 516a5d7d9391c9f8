#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "framework/Engine.h"

namespace game {
struct AndroidPermissionDefine {
    static constexpr const char* STORAGE_PERMISSION = "android.permission.ACCESS_NETWORK_STATE";
    static constexpr const char* INTERNET = "android.permission.INTERNET";
    static constexpr const char* ACCESS_WIFI_STATE = "android.permission.ACCESS_WIFI_STATE";
    static constexpr const char* READ_PHONE_STATE = "android.permission.READ_PHONE_STATE";
    static constexpr const char* READ_EXTERNAL_STORAGE = "android.permission.READ_EXTERNAL_STORAGE";
    static constexpr const char* WRITE_EXTERNAL_STORAGE = "android.permission.WRITE_EXTERNAL_STORAGE";
    static constexpr const char* ACCESS_COARSE_LOCATION = "android.permission.ACCESS_COARSE_LOCATION";
    static constexpr const char* WAKE_LOCK = "android.permission.WAKE_LOCK";
    static constexpr const char* REQUEST_INSTALL_PACKAGES = "android.permission.REQUEST_INSTALL_PACKAGES";
};

// Callbacks for the player's answer to the system's dialog. Each gets the name of the permission.
struct PermissionAnswers {
    Run<std::string> granted, denied, deniedForGood;
};

// Permissions that the player has to grant in a system dialog.
struct Permissions {
    static bool IsPermissionGranted(std::string_view permission);
    static void RequestPermission(const std::string& permission, const PermissionAnswers& answers); // unless granted
    static void RequestPermissions(const std::vector<std::string>& permissions, const PermissionAnswers& answers);
};
} // namespace game
