#include "framework/shelf/core/PathHelper.h"

#include <filesystem>

namespace game {
std::string_view PathHelper::FileNameWithoutSuffix(std::string_view name)
{
    const std::size_t dot = name.rfind('.');
    return dot == 0 ? name : name.substr(0, dot);
}

std::string_view PathHelper::FullAssetPath2Name(std::string_view path)
{
    const std::string_view name = FileNameWithoutSuffix(path);
    const std::size_t slash = name.rfind('/');
    return slash == 0 ? name : name.substr(slash + 1);
}

std::string PathHelper::GetFolderPath(std::string_view file)
{
    return (std::filesystem::absolute(file).parent_path() / "").string();
}
} // namespace game
