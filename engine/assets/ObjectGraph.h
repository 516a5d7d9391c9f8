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

enum class Member { Text, Texts, Things, Short, Int, Long };

struct Shape {
    std::string_view name;
    struct Part {
        std::string_view name;
        Member kind;
        std::string_view of = {}; // class of the list's elements
    };
    std::array<Part, 5> parts;
    std::size_t count;
};
inline constexpr std::array<Shape, 3> SHAPES{{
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
    void Begin(std::size_t shape, std::int32_t id); // begins an object; its members follow
    void BeginArray(std::int32_t id, std::size_t count, std::string_view of);
    std::int32_t NewId() { return ++m_last; }
private:
    void TypeOf(const Shape::Part& part);

    std::int32_t m_last = LIBRARY_ID;
    std::array<std::int32_t, SHAPES.size()> m_firstOf{};
};

struct Link {
    std::int32_t id = 0;
};
using Cell = std::variant<std::monostate, std::int64_t, std::string, Link>;

struct Thing {
    int shape = -1; // index in SHAPES; -1 for a list
    std::vector<Cell> cells;
};

[[noreturn]] void Refuse(const char* why);

// Reads a whole file at once. Throws on anything unknown.
class Reader {
public:
    explicit Reader(std::string_view bytes);
    const Thing& root() const { return At(Link{m_root}, 0); }
    const Thing& At(const Cell& cell, int shape) const;
    std::string TextAt(const Cell& cell);
private:
    template <class T> T Number()
    {
        T value;
        if (m_rest.size() < sizeof value)
            Refuse("unexpected end of file");
        std::memcpy(&value, m_rest.data(), sizeof value);
        m_rest.remove_prefix(sizeof value);
        return value;
    }
    int Byte() { return Number<std::uint8_t>(); }
    std::int32_t Int() { return Number<std::int32_t>(); }
    std::size_t Count();
    std::string Text();
    Cell ReadRecord(int depth);
    int ReadShape();
    void CheckType(const Shape::Part& part);
    Cell ReadMembers(std::int32_t id, int shape, int depth);
    Cell ReadList(std::int32_t id, std::size_t count, int depth);

    std::string_view m_rest;
    std::int64_t m_budget; // limits the bytes of text, since a few links can refer to a lot of it
    std::int32_t m_root = 0;
    std::map<std::int32_t, Thing> m_things;
    std::map<std::int32_t, std::string> m_texts;
};
} // namespace engine::graph
