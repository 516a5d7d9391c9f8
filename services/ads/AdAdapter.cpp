#include "services/ads/AdAdapter.h"

#include "engine/base/Numbers.h"

namespace game {
bool AdAdapter::hasSeriousError(const TDAdConfig& unit) const
{
    const std::string error = engine::LowerCase(lastError(unit));
    return !error.empty() && error.find("fill") == error.npos && error.find("net") == error.npos;
}

void AdAdapter::Pause(AdKind kind)
{
    constexpr double SECONDS = 35;
    if (isEnabled(kind))
        m_PauseEnds[kind] = Clock::unscaled() + SECONDS;
}

bool AdAdapter::isEnabled(AdKind kind) const
{
    const auto end = m_PauseEnds.find(kind);
    return end == m_PauseEnds.end() || Clock::unscaled() >= end->second;
}
} // namespace game
