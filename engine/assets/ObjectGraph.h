#pragma once
#include <array>
#include <cstdint>
#include <cstring>
#include <map>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

// The published binary format for object graphs (MS-NRBF), as far as an AssetIndex needs it: lists, and objects of
// three classes that refer to each other by number.
namespace engine::graph {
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

enum class MemberKind { Text, Texts, Objects, Short, Int, Long };

struct ClassLayout {
    std::string_view name;
    struct Member {
        std::string_view name;
        MemberKind kind;
        std::string_view of = {}; // class of the list's elements
    };
    std::array<Member, 5> members;
    std::size_t count;
};
inline constexpr std::array<ClassLayout, 3> CLASSES{{
    {"Tamsik.AssetDataPackage+SerializeData",
     {{{"m_Key", MemberKind::Text},
       {"m_ABUnitArray", MemberKind::Objects, "Tamsik.ABUnit[]"},
       {"m_AssetDataArray", MemberKind::Objects, "Tamsik.AssetData[]"},
       {"m_BuildTime", MemberKind::Long}}},
     4},
    {"Tamsik.ABUnit",
     {{{"abName", MemberKind::Text},
       {"abDepends", MemberKind::Texts},
       {"md5", MemberKind::Text},
       {"buildTime", MemberKind::Long},
       {"fileSize", MemberKind::Int}}},
     5},
    {"Tamsik.AssetData",
     {{{"m_AssetName", MemberKind::Text}, {"m_AbIndex", MemberKind::Int}, {"m_AssetType", MemberKind::Short}}},
     3},
}};
inline constexpr std::int32_t LIBRARY_ID = 1;

// Writes a file record by record.
class Writer {
public:
    std::string bytes;

    template <class T> void Number(T value) // little-endian, like all supported machines
    {
        char raw[sizeof value];
        std::memcpy(raw, &value, sizeof value);
        bytes.append(raw, sizeof value);
    }
    void Byte(int value) { bytes += char(value); }
    void Text(std::string_view text);
    void TextRecord(std::string_view text);
    void Reference(std::int32_t id);
    void Begin(std::size_t classIndex, std::int32_t id); // begins an object; its members follow
    void BeginArray(std::int32_t id, std::size_t count, std::string_view of);
    std::int32_t NewId() { return ++m_last; }
private:
    void TypeOf(const ClassLayout::Member& member);

    std::int32_t m_last = LIBRARY_ID;
    std::array<std::int32_t, CLASSES.size()> m_firstOf{};
};

struct Link {
    std::int32_t id = 0;
};
using Value = std::variant<std::monostate, std::int64_t, std::string, Link>;

struct Node {            // an object or a list
    int classIndex = -1; // index in CLASSES; -1 for a list
    std::vector<Value> values;
};

[[noreturn]] void Fail(const char* why);

// Reads a whole file at once. Throws on anything unknown.
class Reader {
public:
    explicit Reader(std::string_view bytes);
    const Node& root() const { return At(Link{m_root}, 0); }
    const Node& At(const Value& value, int classIndex) const;
    std::string TextAt(const Value& value);
private:
    template <class T> T Number()
    {
        T value;
        if (m_rest.size() < sizeof value)
            Fail("unexpected end of file");
        std::memcpy(&value, m_rest.data(), sizeof value);
        m_rest.remove_prefix(sizeof value);
        return value;
    }
    int Byte() { return Number<std::uint8_t>(); }
    std::int32_t Int() { return Number<std::int32_t>(); }
    std::size_t Count();
    std::string Text();
    Value ReadRecord(int depth);
    int ReadClass();
    void CheckType(const ClassLayout::Member& member);
    Value ReadMembers(std::int32_t id, int classIndex, int depth);
    Value ReadList(std::int32_t id, std::size_t count, int depth);

    std::string_view m_rest;
    std::int64_t m_budget; // limits the bytes of text, since a few links can refer to a lot of it
    std::int32_t m_root = 0;
    std::map<std::int32_t, Node> m_nodes;
    std::map<std::int32_t, std::string> m_texts;
};
} // namespace engine::graph
