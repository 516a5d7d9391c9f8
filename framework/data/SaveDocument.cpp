#include "framework/data/SaveDocument.h"

#include <filesystem>

#include "engine/base/Json.h"
#include "engine/platform/Files.h"
#include "framework/core/Log.h"
#include "framework/data/SaveFile.h"

namespace game {
using engine::Files;

static constexpr const char* LAST = ".last"; // the document as the last start found it

std::string SaveDocument::filePath() const { return SaveFile::PathOf(m_fields.name); }

IDataClass& SaveDocument::data() const
{
    if (!m_Data)
        throw engine::MissingObject(m_fields.name);
    return *m_Data;
}

void SaveDocument::Load()
{
    if (!m_Data && !LoadFrom(filePath()) && !LoadFrom(filePath() + LAST))
        ResetAsNew();
}

bool SaveDocument::LoadFrom(const std::string& path)
{
    std::error_code error;
    if (!Files::Has(path) || std::filesystem::file_size(path, error) == 0)
        return false;
    const std::optional<std::string> text = SaveFile::Read(path);
    std::unique_ptr<IDataClass> read = m_make();
    if (text && engine::ReadJson(*text, dynamic_cast<void*>(read.get()), m_fields, m_fields.name)) {
        m_written = *text;
        Replace(std::move(read));
        if (Guard(m_fields.name, [this] { m_Data->OnDataLoadFinish(); })) // which may have begun anew
            return true;
        Replace(nullptr);
        m_written.clear();
    }
    SaveFile::SetAside(path);
    return false;
}

void SaveDocument::ResetAsNew()
{
    Log::i("InitWithEmptyData {0}", m_fields.name);
    Replace(m_make());
    m_Data->InitWithEmptyData();
    m_Data->OnDataLoadFinish();
}

// The old document may be running right now.
void SaveDocument::Replace(std::unique_ptr<IDataClass> document)
{
    std::swap(m_Data, document);
    if (document)
        engine::DestroyLater(std::move(document));
}

void SaveDocument::Save(bool force)
{
    if (!m_Data)
        return;
    std::string text;
    engine::WriteJson(text, dynamic_cast<const void*>(m_Data.get()), m_fields);
    if (text == m_written && !m_hasFailed && !force)
        return;
    Finish();
    m_written = std::move(text);
    m_writing.emplace([this, path = filePath(), isFirst = !std::exchange(m_isLastKept, true)] {
        std::error_code error;
        if (isFirst)
            std::filesystem::copy_file(path, path + LAST, std::filesystem::copy_options::overwrite_existing, error);
        m_hasFailed = true; // also when the next line throws
        m_hasFailed = !SaveFile::Write(path, m_written);
    });
}

bool SaveDocument::Finish()
{
    m_writing.reset();
    return !m_hasFailed;
}

void SaveDocument::Unload()
{
    Finish();
    Replace(nullptr);
    m_written.clear();
    m_isLastKept = m_hasFailed = false;
}
} // namespace game
