#pragma once
#include <string>
#include <string_view>

#include "engine/base/Fields.h"

namespace game {
// Two places that whoever writes a lesson notes for one of its templates.
struct GuideInfo {
    std::string Position1, Position2;
    RECORD(GuideInfo, Position1, Position2)
};

// Keeps them for the tools of those who write lessons: in a folder beside the content, from where they are copied into it. A
// template's name is one word without "/".
class GuideInfoHelper {
public:
    explicit GuideInfoHelper(std::string content) : m_content(std::move(content)) {} // its folder
    std::string GetEditorSavePath(std::string_view name) const;
    static std::string GetRuntimeSavePath(std::string_view name); // within the content
    bool SaveGuideInfo(std::string_view name, const GuideInfo& info) const;
    GuideInfo GetGuideInfo(std::string_view name) const; // empty when there is none
    bool ExportAllGuideInfos() const;                    // anew: what was copied before goes
private:
    std::string m_content;
};
} // namespace game
