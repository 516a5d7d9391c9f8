#include "tools/lint/Templates.h"

#include <algorithm>
#include <map>
#include <set>

#include "engine/assets/Pack.h"
#include "engine/base/Log.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/Template.h"
#include "framework/data/LanguageTable.h"
#include "game/debug/TranslationCheck.h"
#include "game/shop/IapItemSO.h"
#include "game/shop/IapRewardMgr.h"
#include "game/tables/ItemTables.h"
#include "tools/lint/Clips.h"
#include "tools/lint/ReadList.h"

using namespace game;
using engine::Field, engine::Pack, engine::SceneObject, engine::Template;

namespace {
// Configuration and lists have their own folders. Every other JSON file is a template.
bool isTemplate(std::string_view path)
{
    return !path.starts_with("config/") && !path.starts_with("models/") && !path.starts_with("pictures/");
}

class TemplateCheck {
public:
    void CheckNode(std::string_view path, const SceneObject& node)
    {
        for (const auto& component : node.components())
            for (const Field& field : *component->type().fields) {
                if (field.type != &engine::FieldTypeOf<std::string>::Get())
                    continue;
                const auto& value = *static_cast<const std::string*>(field.In(component->type().address(*component)));
                if (!value.empty() && !exists(field.name, value))
                    Log::e("{0}, {1}: {2} is \"{3}\", which doesn't exist", path, node.name(), field.name, value);
                if (field.name == "m_ProductId" && !value.empty() && !m_sold.emplace(path, value).second)
                    Log::e("{0}, {1}: the product {2} is offered twice", path, node.name(), value);
            }
        for (int i = 0; i < node.childCount(); ++i)
            CheckNode(path, node.child(i));
    }
private:
    bool exists(std::string_view field, const std::string& value) const
    {
        if (field == "m_Key")
            return TDLanguageTable::TryGet(value);
        if (field == "m_ProductId")
            return value == IapRewardMgr::SUBSCRIPTION || m_offers.GetProdConfById(value);
        return true;
    }

    const IapItemSO& m_offers = ReadList<IapItemSO>("IapItemConfig");
    std::set<std::pair<std::string, std::string>> m_sold; // by template
};

// Reads each template once, after those that it uses, so that faults are reported for the file that contains them.
class TemplateReading {
public:
    ~TemplateReading() { engine::RemoveLogListener(m_listener); }

    bool Read(const std::string& path); // false if it can't be read, or one that it uses
    bool areAllRead() const
    {
        return std::ranges::none_of(m_read, [](const auto& entry) { return !entry.second; });
    }
    void CheckWords() const;
private:
    static std::vector<std::string> UsedBy(std::string_view text);
    static std::string FileOf(const std::string& words, const std::string& path);

    static void OnLog(void* reading, const engine::LogEntry& entry)
    {
        auto& self = *static_cast<TemplateReading*>(reading);
        self.m_hasNewFaults |= entry.kind != engine::LogKind::Info && self.m_reported.insert(entry.text).second;
    }

    const int m_listener = engine::AddLogListener(&OnLog, this);
    std::set<std::string> m_reported; // reported faults; copies repeat them
    bool m_hasNewFaults = false;
    TemplateCheck m_check;
    std::set<std::string> m_pieces;                // used by others
    std::map<std::string, Asset<Template>> m_read; // kept, since the next user would read them again
};

std::vector<std::string> TemplateReading::UsedBy(std::string_view text)
{
    constexpr std::string_view KEY = "\"use\":";
    std::vector<std::string> paths;
    for (std::size_t at = text.find(KEY); at != text.npos; at = text.find(KEY, at + 1)) {
        const std::size_t begin = text.find('"', at + KEY.size()) + 1;
        const std::string_view name = text.substr(begin, text.find('"', begin) - begin);
        if (const std::string path = Pack::Find(name, ".json"); !path.empty())
            paths.push_back(path);
    }
    return paths;
}

// Finds the file that contains the text: a template, or one that it uses.
std::string TemplateReading::FileOf(const std::string& words, const std::string& path)
{
    const std::string text = Pack::Read(path).value_or("");
    if (text.find('"' + words + '"') != text.npos)
        return path;
    for (const std::string& piece : UsedBy(text))
        if (std::string file = FileOf(words, piece); !file.empty())
            return file;
    return "";
}

// Checks only complete templates, since a partial one may get other texts from its user. Each text is reported once.
void TemplateReading::CheckWords() const
{
    std::set<std::pair<std::string, std::string>> reported;
    for (const auto& [path, whole] : m_read)
        if (whole && !m_pieces.contains(path))
            for (const auto& [place, text] : FindUntranslatedTexts(whole->original())) {
                const std::string file = FileOf(text, path);
                if (reported.emplace(file, text).second)
                    Log::e("{0}, {1}: \"{2}\"{3} has no text key, so it stays English", path, place, text,
                           file.empty() || file == path ? "" : " from " + file);
            }
}

bool TemplateReading::Read(const std::string& path)
{
    if (const auto known = m_read.find(path); known != m_read.end())
        return bool(known->second);
    m_read[path] = nullptr; // in case it uses itself
    const std::vector<std::string> used = UsedBy(Pack::Read(path).value_or(""));
    m_pieces.insert(used.begin(), used.end());
    if (std::ranges::count_if(used, [this](const std::string& usedPath) { return !Read(usedPath); }) > 0)
        return false;
    m_hasNewFaults = false;
    const auto loaded = m_read[path] = engine::Assets::Load<Template>(path);
    if (m_hasNewFaults)
        engine::WriteLog(engine::LogKind::Info, "    found in " + path);
    if (!loaded)
        return false;
    m_check.CheckNode(path, loaded->original());
    CheckClips(path, loaded->original());
    return true;
}

std::set<std::string> FiguresOf(std::string_view person)
{
    const auto whole = engine::Assets::Load<Template>(person);
    std::set<std::string> figures;
    for (const auto& part : whole->original().FindAllBelow<engine::MeshRenderer>())
        if (part->shown())
            figures.insert(part->shown()->name);
    return figures;
}

// Players recognise managers by their figure, so it must be unique.
void CheckManagerFigures()
{
    std::map<std::string, int> wearers; // number of characters with each figure
    for (const std::string& person : Pack::List("characters/", ".json"))
        for (const std::string& figure : FiguresOf(person))
            ++wearers[figure];
    for (const TDManagerConf* manager : TDManagerConfTable::dataList())
        for (const std::string& figure : FiguresOf(manager->mgrModel))
            if (wearers[figure]++ != 1)
                Log::e("ManagerConf {0}: another character also has the figure {1}", manager->id, figure);
}
} // namespace

bool CheckTemplates()
{
    TemplateReading reading;
    for (const std::string& path : Pack::List("", ".json"))
        if (isTemplate(path))
            reading.Read(path);
    reading.CheckWords();
    if (!reading.areAllRead())
        return false;
    CheckManagerFigures();
    return true;
}
