#include "framework/extras/core/RegexHelper.h"

#include "framework/core/Log.h"

namespace game {
void RegexHelper::RegisterKeyProcess(const std::string& key, KeyProcess process)
{
    if (!m_KeyProcess.try_emplace(key, std::move(process)).second)
        Log::w("Already Register Key Process:{0}", key);
}

std::string RegexHelper::ProcessString(std::string_view raw) const
{
    std::string text;
    while (!raw.empty()) {
        const std::size_t end = raw.find('>'), begin = raw.substr(0, end).rfind('<');
        if (end == raw.npos || begin == raw.npos) { // no key up to here
            const std::size_t count = end == raw.npos ? raw.size() : end + 1;
            text += raw.substr(0, count);
            raw.remove_prefix(count);
            continue;
        }
        const std::string key(raw.substr(begin, end + 1 - begin));
        const auto known = m_KeyProcess.find(key);
        text += raw.substr(0, begin);
        text += known == m_KeyProcess.end() ? key : known->second();
        raw.remove_prefix(end + 1);
    }
    return text;
}
} // namespace game
