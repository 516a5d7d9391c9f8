#include "engine/platform/TransferFile.h"

#include <cstdlib>
#include <filesystem>
#include <sstream>
#include <utility>

#include "engine/platform/Files.h"

namespace engine {
namespace fs = std::filesystem;

static std::optional<TransferFile> s_imported;

// Desktops configure this folder in a file, as XDG_DOWNLOAD_DIR="$HOME/Downloads" or "/media/disk/Downloads".
std::string TransferFile::folder()
{
    const char* const variable = std::getenv("HOME");
    const std::string home = variable ? variable : ".", key = "XDG_DOWNLOAD_DIR=\"", own = "$HOME";
    const std::string list = home + "/.config/user-dirs.dirs";
    std::istringstream lines(Files::isMissing(list) ? "" : Files::Read(list).value_or(""));
    for (std::string line; std::getline(lines, line);)
        if (line.starts_with(key)) {
            const std::string path = line.substr(key.size(), line.rfind('"') - key.size());
            return path.starts_with(own) ? home + path.substr(own.size()) : path;
        }
    return home + "/Downloads";
}

bool TransferFile::Export(const TransferFile& file) { return Files::Write(folder() + "/" + file.name, file.bytes); }
bool TransferFile::asksForPlace() { return false; }

void TransferFile::RequestImport(const std::string& ending)
{
    std::error_code error;
    fs::file_time_type latest = fs::file_time_type::min();
    std::string path;
    for (const auto& entry : fs::directory_iterator(folder(), error))
        if (entry.path().extension() == ending && entry.last_write_time(error) > latest) {
            latest = entry.last_write_time(error);
            path = entry.path().string();
        }
    s_imported.emplace();
    if (std::optional<std::string> bytes = path.empty() ? std::nullopt : Files::Read(path))
        s_imported = {fs::path(path).filename().string(), std::move(*bytes)};
}

std::optional<TransferFile> TransferFile::TakeImported() { return std::exchange(s_imported, std::nullopt); }
} // namespace engine
