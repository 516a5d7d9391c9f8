#include "engine/assets/ObjectGraph.h"

#include <algorithm>
#include <span>
#include <stdexcept>

namespace engine::graph {
namespace {
struct MemberCode {
    std::uint8_t kind, number; // `number` is only used for numbers
};
constexpr MemberCode CODES[] = {{1, 0}, {6, 0}, {4, 0}, {0, 7}, {0, 8}, {0, 9}};
constexpr std::uint8_t CLASS_KIND = 4, NUMBER_KIND = 0;
} // namespace

void Writer::Text(std::string_view text)
{
    std::size_t length = text.size();
    for (; length > 127; length >>= 7)
        Byte(int(length & 127) | 128);
    Byte(int(length));
    bytes += text;
}

void Writer::TextRecord(std::string_view text)
{
    Byte(TEXT);
    Number(NewId());
    Text(text);
}

void Writer::Reference(std::int32_t id)
{
    Byte(REFERENCE);
    Number(id);
}

void Writer::Begin(std::size_t shape, std::int32_t id)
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

void Writer::BeginArray(std::int32_t id, std::size_t count, std::string_view of)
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

void Writer::TypeOf(const Shape::Part& part)
{
    const MemberCode code = CODES[int(part.kind)];
    if (code.kind == NUMBER_KIND)
        Byte(code.number);
    if (code.kind != CLASS_KIND)
        return;
    Text(part.of);
    Number(LIBRARY_ID);
}

void Refuse(const char* why) { throw std::runtime_error(why); }

Reader::Reader(std::string_view bytes) : m_rest(bytes), m_budget(std::int64_t(bytes.size()) * 16)
{
    if (Byte() != HEADER)
        Refuse("missing header");
    m_root = Int();
    Int(), Int(), Int();
    while (!m_rest.empty() && m_rest.front() != END)
        ReadRecord(0);
    if (m_rest.empty())
        Refuse("missing end");
}

const Thing& Reader::At(const Cell& cell, int shape) const
{
    const Link* const link = std::get_if<Link>(&cell);
    const auto found = link ? m_things.find(link->id) : m_things.end();
    if (found == m_things.end() || found->second.shape != shape)
        Refuse("missing object");
    return found->second;
}

std::string Reader::TextAt(const Cell& cell)
{
    std::string text;
    if (const auto* const own = std::get_if<std::string>(&cell))
        text = *own;
    else if (const Link* const link = std::get_if<Link>(&cell); link && m_texts.contains(link->id))
        text = m_texts.at(link->id);
    m_budget -= std::int64_t(text.size()) + 1;
    if (m_budget < 0)
        Refuse("too many references to the same texts");
    return text;
}

std::size_t Reader::Count()
{
    const std::int32_t count = Int();
    if (count < 0 || std::size_t(count) > m_rest.size()) // each one takes at least a byte
        Refuse("a count exceeds the file's size");
    return std::size_t(count);
}

std::string Reader::Text()
{
    std::size_t length = 0;
    for (int shift = 0;; shift += 7) {
        const int byte = Byte();
        length |= std::size_t(byte & 127) << shift;
        if (byte < 128)
            break;
        if (shift >= 28)
            Refuse("a text is too long");
    }
    if (length > m_rest.size())
        Refuse("unexpected end of file");
    std::string text(m_rest.substr(0, length));
    m_rest.remove_prefix(length);
    return text;
}

Cell Reader::ReadRecord(int depth)
{
    if (depth > 4)
        Refuse("nested too deeply");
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
            Refuse("unknown class");
        return ReadMembers(id, known->second.shape, depth);
    }
    case TEXT: {
        const std::int32_t id = Int();
        return m_texts[id] = Text();
    }
    case ARRAY: {
        const std::int32_t id = Int();
        if (Byte() != 0 || Int() != 1)
            Refuse("unknown type of list");
        const std::size_t count = Count();
        if (Byte() != CLASS_KIND)
            Refuse("unknown type of list");
        Text(), Int();
        return ReadList(id, count, depth);
    }
    case TEXTS: {
        const std::int32_t id = Int();
        return ReadList(id, Count(), depth);
    }
    case REFERENCE: return Link{Int()};
    case NONE: return {};
    default: Refuse("unknown record");
    }
}

int Reader::ReadShape()
{
    const auto shape = std::ranges::find(SHAPES, Text(), &Shape::name);
    if (shape == SHAPES.end() || Count() != shape->count)
        Refuse("unknown class");
    const std::span parts(shape->parts.data(), shape->count);
    for (const Shape::Part& part : parts)
        if (Text() != part.name)
            Refuse("a class has unknown members");
    for (const Shape::Part& part : parts)
        if (Byte() != CODES[int(part.kind)].kind)
            Refuse("a class has unknown members");
    for (const Shape::Part& part : parts)
        CheckType(part);
    Int(); // the library's id
    return int(shape - SHAPES.begin());
}

void Reader::CheckType(const Shape::Part& part)
{
    const MemberCode code = CODES[int(part.kind)];
    if (code.kind == NUMBER_KIND && Byte() != code.number)
        Refuse("a class has unknown members");
    if (code.kind == CLASS_KIND)
        Text(), Int();
}

Cell Reader::ReadMembers(std::int32_t id, int shape, int depth)
{
    m_things[id].shape = shape; // another object of its class may be nested in it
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
} // namespace engine::graph
