#include "engine/assets/AssetIndex.h"

#include <algorithm>
#include <array>
#include <cstring>
#include <map>
#include <set>
#include <span>
#include <stdexcept>
#include <variant>

#include "engine/assets/Assets.h"
#include "engine/base/Log.h"

namespace engine {
namespace {
enum Record : std::uint8_t {
    HEADER = 0,
    KNOWN_CLASS = 1,
    CLASS = 5,
    TEXT = 6,
    ARRAY = 7,
    REFERENCE = 9,
    NONE = 10,
    END = 11,
    LIBRARY = 12,
    TEXTS = 17
};

enum class Member { Text, Texts, Things, Short, Int, Long };

struct MemberCode {
    std::uint8_t kind, number; // the second only of numbers
};
constexpr MemberCode CODES[] = {{1, 0}, {6, 0}, {4, 0}, {0, 7}, {0, 8}, {0, 9}};
constexpr std::uint8_t CLASS_KIND = 4, NUMBER_KIND = 0;

struct Shape {
    std::string_view name;
    struct Part {
        std::string_view name;
        Member kind;
        std::string_view of = {}; // the class of the things
    };
    std::array<Part, 5> parts;
    std::size_t count;
};
constexpr std::array<Shape, 3> SHAPES{{
    {"Tamsik.AssetDataPackage+SerializeData",
     {{{"m_Key", Member::Text},
       {"m_ABUnitArray", Member::Things, "Tamsik.ABUnit[]"},
       {"m_AssetDataArray", Member::Things, "Tamsik.AssetData[]"},
       {"m_BuildTime", Member::Long}}},
     4},
    {"Tamsik.ABUnit",
     {{{"abName", Member::Text},
       {"abDepends", Member::Texts},
       {"md5", Member::Text},
       {"buildTime", Member::Long},
       {"fileSize", Member::Int}}},
     5},
    {"Tamsik.AssetData",
     {{{"m_AssetName", Member::Text}, {"m_AbIndex", Member::Int}, {"m_AssetType", Member::Short}}},
     3},
}};
constexpr std::int32_t LIBRARY_ID = 1;

class Writer {
public:
    std::string bytes;

    template <class T> void Number(T value) // little end first, as all machines that we know keep it
    {
        char raw[sizeof value];
        std::memcpy(raw, &value, sizeof value);
        bytes.append(raw, sizeof value);
    }
    void Byte(int value) { bytes += char(value); }
    void Text(std::string_view text)
    {
        std::size_t length = text.size();
        for (; length > 127; length >>= 7)
            Byte(int(length & 127) | 128);
        Byte(int(length));
        bytes += text;
    }
    void TextRecord(std::string_view text)
    {
        Byte(TEXT);
        Number(NewId());
        Text(text);
    }
    void Reference(std::int32_t id)
    {
        Byte(REFERENCE);
        Number(id);
    }
    std::int32_t NewId() { return ++m_last; }

    void Begin(std::size_t shape, std::int32_t id) // of a class; its members follow
    {
        if (m_firstOf[shape]) {
            Byte(KNOWN_CLASS);
            Number(id);
            return Number(m_firstOf[shape]);
        }
        m_firstOf[shape] = id;
        Byte(CLASS);
        Number(id);
        const Shape& known = SHAPES[shape];
        const std::span parts(known.parts.data(), known.count);
        Text(known.name);
        Number(std::int32_t(parts.size()));
        for (const Shape::Part& part : parts)
            Text(part.name);
        for (const Shape::Part& part : parts)
            Byte(CODES[int(part.kind)].kind);
        for (const Shape::Part& part : parts)
            TypeOf(part);
        Number(LIBRARY_ID);
    }
    void BeginArray(std::int32_t id, std::size_t count, std::string_view of)
    {
        Byte(ARRAY);
        Number(id);
        Byte(0);
        Number(std::int32_t(1));
        Number(std::int32_t(count));
        Byte(CLASS_KIND);
        Text(of);
        Number(LIBRARY_ID);
    }
private:
    void TypeOf(const Shape::Part& part)
    {
        const MemberCode code = CODES[int(part.kind)];
        if (code.kind == NUMBER_KIND)
            Byte(code.number);
        if (code.kind != CLASS_KIND)
            return;
        Text(part.of);
        Number(LIBRARY_ID);
    }

    std::int32_t m_last = LIBRARY_ID;
    std::array<std::int32_t, SHAPES.size()> m_firstOf{};
};

struct Link {
    std::int32_t id = 0;
};
using Cell = std::variant<std::monostate, std::int64_t, std::string, Link>;

struct Thing {
    int shape = -1; // of SHAPES; else a list
    std::vector<Cell> cells;
};

[[noreturn]] void Refuse(const char* why) { throw std::runtime_error(why); }

class Reader {
public:
    explicit Reader(std::string_view bytes) : m_rest(bytes), m_budget(std::int64_t(bytes.size()) * 16)
    {
        if (Byte() != HEADER)
            Refuse("it has no header");
        m_root = Int();
        Int(), Int(), Int();
        while (!m_rest.empty() && m_rest.front() != END)
            ReadRecord(0);
        if (m_rest.empty())
            Refuse("its end is missing");
    }
    const Thing& root() const { return At(Link{m_root}, 0); }
    const Thing& At(const Cell& cell, int shape) const
    {
        const Link* const link = std::get_if<Link>(&cell);
        const auto found = link ? m_things.find(link->id) : m_things.end();
        if (found == m_things.end() || found->second.shape != shape)
            Refuse("something is missing in it");
        return found->second;
    }
    std::string TextAt(const Cell& cell)
    {
        std::string text;
        if (const auto* const own = std::get_if<std::string>(&cell))
            text = *own;
        else if (const Link* const link = std::get_if<Link>(&cell); link && m_texts.contains(link->id))
            text = m_texts.at(link->id);
        m_budget -= std::int64_t(text.size()) + 1;
        if (m_budget < 0)
            Refuse("it repeats itself too often");
        return text;
    }
private:
    template <class T> T Number()
    {
        T value;
        if (m_rest.size() < sizeof value)
            Refuse("it is cut off");
        std::memcpy(&value, m_rest.data(), sizeof value);
        m_rest.remove_prefix(sizeof value);
        return value;
    }
    int Byte() { return Number<std::uint8_t>(); }
    std::int32_t Int() { return Number<std::int32_t>(); }
    std::size_t Count()
    {
        const std::int32_t count = Int();
        if (count < 0 || std::size_t(count) > m_rest.size()) // each takes a byte at least
            Refuse("it claims more than it holds");
        return std::size_t(count);
    }
    std::string Text()
    {
        std::size_t length = 0;
        for (int shift = 0;; shift += 7) {
            const int byte = Byte();
            length |= std::size_t(byte & 127) << shift;
            if (byte < 128)
                break;
            if (shift >= 28)
                Refuse("a text in it is too long");
        }
        if (length > m_rest.size())
            Refuse("it is cut off");
        std::string text(m_rest.substr(0, length));
        m_rest.remove_prefix(length);
        return text;
    }

    Cell ReadRecord(int depth);
    Cell ReadClass(int depth);
    int ReadShape();
    void CheckType(const Shape::Part& part);
    Cell ReadMembers(std::int32_t id, int shape, int depth);
    Cell ReadList(std::int32_t id, std::size_t count, int depth);

    std::string_view m_rest;
    std::int64_t m_budget; // bytes of text: few links can stand for very many
    std::int32_t m_root = 0;
    std::map<std::int32_t, Thing> m_things;
    std::map<std::int32_t, std::string> m_texts;
};

Cell Reader::ReadRecord(int depth)
{
    if (depth > 4)
        Refuse("it is nested too deeply");
    switch (Byte()) {
    case LIBRARY: Int(), Text(); return ReadRecord(depth + 1);
    case CLASS: {
        const std::int32_t id = Int();
        return ReadMembers(id, ReadShape(), depth);
    }
    case KNOWN_CLASS: {
        const std::int32_t id = Int();
        const auto known = m_things.find(Int());
        if (known == m_things.end() || known->second.shape < 0)
            Refuse("it names an unknown class");
        return ReadMembers(id, known->second.shape, depth);
    }
    case TEXT: {
        const std::int32_t id = Int();
        return m_texts[id] = Text();
    }
    case ARRAY: {
        const std::int32_t id = Int();
        if (Byte() != 0 || Int() != 1)
            Refuse("it holds an unknown kind of list");
        const std::size_t count = Count();
        if (Byte() != CLASS_KIND)
            Refuse("it holds an unknown kind of list");
        Text(), Int();
        return ReadList(id, count, depth);
    }
    case TEXTS: {
        const std::int32_t id = Int();
        return ReadList(id, Count(), depth);
    }
    case REFERENCE: return Link{Int()};
    case NONE: return {};
    default: Refuse("it holds an unknown record");
    }
}

int Reader::ReadShape()
{
    const auto shape = std::ranges::find(SHAPES, Text(), &Shape::name);
    if (shape == SHAPES.end() || Count() != shape->count)
        Refuse("it holds an unknown class");
    const std::span parts(shape->parts.data(), shape->count);
    for (const Shape::Part& part : parts)
        if (Text() != part.name)
            Refuse("a class in it has unknown members");
    for (const Shape::Part& part : parts)
        if (Byte() != CODES[int(part.kind)].kind)
            Refuse("a class in it has unknown members");
    for (const Shape::Part& part : parts)
        CheckType(part);
    Int(); // the library
    return int(shape - SHAPES.begin());
}

void Reader::CheckType(const Shape::Part& part)
{
    const MemberCode code = CODES[int(part.kind)];
    if (code.kind == NUMBER_KIND && Byte() != code.number)
        Refuse("a class in it has unknown members");
    if (code.kind == CLASS_KIND)
        Text(), Int();
}

Cell Reader::ReadMembers(std::int32_t id, int shape, int depth)
{
    m_things[id].shape = shape; // the next of its class may lie within it
    std::vector<Cell> cells;
    for (std::size_t i = 0; i < SHAPES[std::size_t(shape)].count; ++i)
        switch (SHAPES[std::size_t(shape)].parts[i].kind) {
        case Member::Short: cells.emplace_back(std::int64_t(Number<std::int16_t>())); break;
        case Member::Int: cells.emplace_back(std::int64_t(Int())); break;
        case Member::Long: cells.emplace_back(Number<std::int64_t>()); break;
        default: cells.push_back(ReadRecord(depth + 1));
        }
    m_things[id] = {shape, std::move(cells)};
    return Link{id};
}

Cell Reader::ReadList(std::int32_t id, std::size_t count, int depth)
{
    std::vector<Cell> cells;
    for (std::size_t i = 0; i < count; ++i)
        cells.push_back(ReadRecord(depth + 1));
    m_things[id] = {-1, std::move(cells)};
    return Link{id};
}

bool isNone(const Cell& cell) { return std::holds_alternative<std::monostate>(cell); }
std::int64_t NumberAt(const Thing& thing, std::size_t i) { return std::get<std::int64_t>(thing.cells.at(i)); }

AssetIndex::Bundle BundleFrom(Reader& reader, const Thing& thing)
{
    AssetIndex::Bundle bundle{reader.TextAt(thing.cells.at(0)),
                              {},
                              reader.TextAt(thing.cells.at(2)),
                              NumberAt(thing, 3),
                              std::int32_t(NumberAt(thing, 4))};
    if (!isNone(thing.cells.at(1)))
        for (const Cell& name : reader.At(thing.cells.at(1), -1).cells)
            bundle.needs.push_back(reader.TextAt(name));
    return bundle;
}
} // namespace

std::string AssetIndex::Write() const
{
    Writer to;
    const std::int32_t root = to.NewId(), bundleList = to.NewId(), entryList = to.NewId();
    to.Byte(HEADER);
    for (const std::int32_t number : {root, -1, 1, 0})
        to.Number(number);
    to.Byte(LIBRARY);
    to.Number(LIBRARY_ID);
    to.Text("Tidewood");
    to.Begin(0, root);
    to.TextRecord(key);
    to.Reference(bundleList);
    to.Reference(entryList);
    to.Number(buildTime);

    // They may only stand outside of others.
    std::vector<std::pair<std::int32_t, const std::vector<std::string>*>> lists;
    to.BeginArray(bundleList, bundles.size(), SHAPES[0].parts[1].of);
    for (const Bundle& bundle : bundles) {
        to.Begin(1, to.NewId());
        to.TextRecord(bundle.name);
        if (bundle.needs.empty())
            to.Byte(NONE);
        else
            to.Reference(lists.emplace_back(to.NewId(), &bundle.needs).first);
        to.TextRecord(bundle.digest);
        to.Number(bundle.buildTime);
        to.Number(bundle.size);
    }
    to.BeginArray(entryList, entries.size(), SHAPES[0].parts[2].of);
    for (const Entry& entry : entries) {
        to.Begin(2, to.NewId());
        to.TextRecord(entry.name);
        to.Number(entry.bundle);
        to.Number(entry.kind);
    }
    for (const auto& [id, names] : lists) {
        to.Byte(TEXTS);
        to.Number(id);
        to.Number(std::int32_t(names->size()));
        for (const std::string& name : *names)
            to.TextRecord(name);
    }
    to.Byte(END);
    return std::move(to.bytes);
}

std::optional<AssetIndex> AssetIndex::Read(std::string_view bytes, std::string_view path)
{
    try {
        Reader reader(bytes);
        const Thing& root = reader.root();
        AssetIndex index{reader.TextAt(root.cells.at(0)), {}, {}, NumberAt(root, 3)};
        if (!isNone(root.cells.at(1)))
            for (const Cell& bundle : reader.At(root.cells.at(1), -1).cells)
                index.bundles.push_back(BundleFrom(reader, reader.At(bundle, 1)));
        if (!isNone(root.cells.at(2)))
            for (const Cell& cell : reader.At(root.cells.at(2), -1).cells) {
                const Thing& entry = reader.At(cell, 2);
                index.entries.push_back({reader.TextAt(entry.cells.at(0)), std::int32_t(NumberAt(entry, 1)),
                                         std::int16_t(NumberAt(entry, 2))});
                if (index.entries.back().bundle < 0 || std::size_t(index.entries.back().bundle) >= index.bundles.size())
                    Refuse("it names a bundle that it doesn't hold");
            }
        return index;
    } catch (const std::exception& error) {
        WriteLog(LogKind::Error, "Failed Deserialize AssetDataTable:" + std::string(path) + ": " + error.what());
        return std::nullopt;
    }
}

std::pair<std::string, std::string> AssetIndex::GroupOf(std::string_view bundle)
{
    for (const std::string_view special : {"i18res/", "subres/"}) {
        const std::size_t start = bundle.find(special);
        if (start == std::string_view::npos)
            continue;
        const std::string outer(bundle.substr(0, start + special.size()));
        const std::string inner(bundle.substr(outer.size(), bundle.find('/', outer.size()) - outer.size()));
        if (!inner.empty())
            return {outer + "[" + inner + "]", outer + inner};
    }
    const std::string first(bundle.substr(0, bundle.find('/')));
    return {first, first};
}

static std::string DigestOf(const std::vector<const PackEntry*>& files) // of names and bytes
{
    std::uint64_t sum = 14695981039346656037u;
    for (const PackEntry* file : files)
        for (const std::string* text : {&file->path, &file->bytes})
            for (const char c : *text)
                sum = (sum ^ std::uint8_t(c)) * 1099511628211u;
    char hex[17];
    std::snprintf(hex, sizeof hex, "%016llx", static_cast<unsigned long long>(sum));
    return hex;
}

static void AddBundle(AssetIndex& index, const std::string& name, const std::vector<const PackEntry*>& files,
                      std::set<std::string>& known)
{
    const auto place = std::int32_t(index.bundles.size());
    AssetIndex::Bundle& bundle =
        index.bundles.emplace_back(AssetIndex::Bundle{name, {}, DigestOf(files), index.buildTime});
    for (const PackEntry* file : files) {
        bundle.size += std::int32_t(file->bytes.size());
        std::string asset = file->path.substr(name.size() + 1);
        asset.resize(std::min(asset.find('.'), asset.size()));
        asset = detail::AssetKey(asset);
        const bool isScene = name == "world" && file->path.ends_with(".json");
        if (known.insert(asset).second) // a model and its picture may share a name: the first one counts
            index.entries.push_back({asset, place, isScene ? AssetIndex::SCENE : AssetIndex::ASSET});
    }
    index.entries.push_back({name, place, AssetIndex::BUNDLE});
}

std::vector<PackEntry> IndexAll(const std::vector<PackEntry>& entries, std::int64_t buildTime)
{
    std::map<std::string, std::vector<const PackEntry*>> bundles;
    for (const PackEntry& entry : entries)
        if (const std::size_t slash = entry.path.rfind('/'); slash != std::string::npos)
            bundles[entry.path.substr(0, slash)].push_back(&entry);
    std::map<std::string, AssetIndex> groups; // by folder
    std::set<std::string> known;
    for (const auto& [name, files] : bundles) {
        const auto [key, folder] = AssetIndex::GroupOf(name);
        AssetIndex& index = groups[folder];
        index.key = key;
        index.buildTime = buildTime;
        AddBundle(index, name, files, known);
    }
    std::vector<PackEntry> files;
    for (const auto& [folder, index] : groups)
        files.push_back({folder + "/" + std::string(AssetIndex::FILE), index.Write()});
    return files;
}
} // namespace engine
