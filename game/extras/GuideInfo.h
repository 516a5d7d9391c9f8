#pragma once
#include <string>
#include <string_view>

#include "engine/base/Fields.h"

namespace game {
// Two positions that lesson authors store for a template.
struct GuideInfo {
    std::string Position1, Position2;
    RECORD(GuideInfo, Position1, Position2)
};

// Stores them for authoring tools: in a folder next to the content, from which they are exported into it. Template
// names must not contain a slash or backslash.
class GuideInfoHelper {
public:
    explicit GuideInfoHelper(std::string content) : m_content(std::move(content)) {} // path of the content folder
    std::string GetEditorSavePath(std::string_view name) const;
    static std::string GetRuntimeSavePath(std::string_view name); // relative to the content folder
    bool SaveGuideInfo(std::string_view name, const GuideInfo& info) const;
    GuideInfo GetGuideInfo(std::string_view name) const; // empty if there is none
    bool ExportAllGuideInfos() const;                    // replaces all previously exported files
private:
    std::string m_content;
};
} // namespace game
