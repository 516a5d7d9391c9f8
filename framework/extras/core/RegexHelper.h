#pragma once
#include <functional>
#include <map>
#include <string>
#include <string_view>

namespace game {
// Fills texts like "Hello <name>". Keys are registered with their brackets; unknown ones stay as they are.
class RegexHelper {
public:
    using KeyProcess = std::function<std::string()>;

    void RegisterKeyProcess(const std::string& key, KeyProcess process); // the first one for a key stays
    void UnRegisterKeyProcess(const std::string& key) { m_KeyProcess.erase(key); }
    void RemoveAllKeyProcess() { m_KeyProcess.clear(); }
    std::string ProcessString(std::string_view raw) const;
private:
    std::map<std::string, KeyProcess> m_KeyProcess;
};
} // namespace game
