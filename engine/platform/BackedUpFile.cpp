#include "engine/platform/BackedUpFile.h"

#include <cstdio>
#include <ctime>
#include <filesystem>
#include <sstream>

#include <sys/stat.h>

#include "engine/base/Log.h"
#include "engine/platform/Files.h"

namespace engine {
static std::string backupOf(const std::string& path) { return path + ".last"; }

void BackedUpFile::RenameDamaged(const std::string& path)
{
    std::string newPath;
    for (int number = 1; newPath.empty() || !Files::isMissing(newPath); ++number)
        newPath = path + ".bad" + std::to_string(number);
    if (std::rename(path.c_str(), newPath.c_str()) == 0)
        WriteLog(LogKind::Warning, "\"" + path + "\" is damaged and was kept as \"" + newPath + "\"");
    else
        WriteLog(LogKind::Error, "\"" + path + "\" is damaged and can't be renamed");
}

static bool ReadFrom(const std::string& path, const BackedUpFile::Take& take)
{
    const std::optional<std::string> text = Files::Read(path);
    if (!text && !Files::isMissing(path))
        throw UnreadableFile(path);
    if (text && !text->empty() && take(*text))
        return true;
    if (text)
        BackedUpFile::RenameDamaged(path);
    return false;
}

BackedUpFile::ReadResult BackedUpFile::Read(const std::string& path, const Take& take)
{
    const bool isMissing = Files::isMissing(path), isNew = isMissing && Files::isMissing(backupOf(path));
    if (ReadFrom(path, take))
        return ReadResult::File;
    if (!ReadFrom(backupOf(path), take))
        return isNew ? ReadResult::Nothing : ReadResult::Lost;
    if (isMissing)
        WriteLog(LogKind::Warning, "\"" + path + "\" is missing; using its backup");
    return ReadResult::Backup;
}

DateTime BackedUpFile::lastBackupTime(const std::string& path)
{
    struct stat info;
    tm local;
    if (stat(backupOf(path).c_str(), &info) != 0 || !localtime_r(&info.st_mtime, &local))
        return {};
    return DateTime::Of(local.tm_year + 1900, local.tm_mon + 1, local.tm_mday, local.tm_hour, local.tm_min);
}

// The first text has no predecessor, so it is stored under both names.
static bool ReplaceWithTemporary(const std::string& path)
{
    const std::string last = backupOf(path);
    const bool isFirst = Files::isMissing(path) && Files::isMissing(last);
    if (!Files::ReplaceWithTemporary(path, last))
        return false;
    std::error_code error;
    if (isFirst)
        std::filesystem::copy_file(path, last, error);
    return true;
}

bool BackedUpFile::Write(const std::string& path, std::string_view text)
{
    if (Files::WriteTemporary(path, text) && ReplaceWithTemporary(path) && Files::SyncFolder(path))
        return true;
    Files::Delete(Files::TemporaryPath(path));
    return false;
}

// Lists the files that are being written together. Exists until all are renamed, if necessary by the next start.
static std::string journalIn(const std::string& folder) { return folder + "together"; }

static bool FinishJournal(const std::string& folder)
{
    bool isReplaced = true;
    std::istringstream names(Files::Read(journalIn(folder)).value_or(""));
    for (std::string name; std::getline(names, name);)
        if (const std::string path = folder + name; Files::Has(Files::TemporaryPath(path)))
            isReplaced = ReplaceWithTemporary(path) && isReplaced;
    return isReplaced && Files::SyncFolder(folder) && Files::Delete(journalIn(folder)) && Files::SyncFolder(folder);
}

// Once the list exists, only renames are left, which need no disk space and can also be done by the next start. A disk
// may apply renames in any order or lose them, so each step waits until those of the previous one are permanent.
bool BackedUpFile::WriteTogether(const std::string& folder, const std::map<std::string, std::string>& texts)
{
    FinishWriting(folder);
    if (!Files::isMissing(journalIn(folder))) // its files belong together and must be finished first
        return false;
    if (texts.size() == 1) // a single rename is enough
        return Write(folder + texts.begin()->first, texts.begin()->second);
    std::string names;
    bool isWritten = true;
    for (const auto& [name, text] : texts) {
        names += name + '\n';
        isWritten = isWritten && Files::WriteTemporary(folder + name, text);
    }
    if (isWritten && Files::SyncFolder(folder) && Files::Write(journalIn(folder), names))
        return FinishJournal(folder);
    Files::Delete(journalIn(folder)); // first, otherwise the next start would apply the remaining texts
    for (const auto& [name, text] : texts)
        Files::Delete(Files::TemporaryPath(folder + name));
    return false;
}

void BackedUpFile::FinishWriting(const std::string& folder)
{
    if (!Files::isMissing(journalIn(folder)))
        FinishJournal(folder);
}
} // namespace engine
