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

void Writer::Begin(std::size_t classIndex, std::int32_t id)
{
    if (m_firstOf[classIndex]) {
        Byte(KNOWN_CLASS);
        Number(id);
        return Number(m_firstOf[classIndex]);
    }
    m_firstOf[classIndex] = id;
    Byte(CLASS);
    Number(id);
    const ClassLayout& known = CLASSES[classIndex];
    const std::span members(known.members.data(), known.count);
    Text(known.name);
    Number(std::int32_t(members.size()));
    for (const ClassLayout::Member& member : members)
        Text(member.name);
    for (const ClassLayout::Member& member : members)
        Byte(CODES[int(member.kind)].kind);
    for (const ClassLayout::Member& member : members)
        TypeOf(member);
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

void Writer::TypeOf(const ClassLayout::Member& member)
{
    const MemberCode code = CODES[int(member.kind)];
    if (code.kind == NUMBER_KIND)
        Byte(code.number);
    if (code.kind != CLASS_KIND)
        return;
    Text(member.of);
    Number(LIBRARY_ID);
}

void Fail(const char* why) { throw std::runtime_error(why); }

Reader::Reader(std::string_view bytes) : m_rest(bytes), m_budget(std::int64_t(bytes.size()) * 16)
{
    if (Byte() != HEADER)
        Fail("missing header");
    m_root = Int();
    Int(), Int(), Int();
    while (!m_rest.empty() && m_rest.front() != END)
        ReadRecord(0);
    if (m_rest.empty())
        Fail("missing end");
}

const Node& Reader::At(const Value& value, int classIndex) const
{
    const Link* const link = std::get_if<Link>(&value);
    const auto found = link ? m_nodes.find(link->id) : m_nodes.end();
    if (found == m_nodes.end() || found->second.classIndex != classIndex)
        Fail("missing object");
    return found->second;
}

std::string Reader::TextAt(const Value& value)
{
    std::string text;
    if (const auto* const own = std::get_if<std::string>(&value))
        text = *own;
    else if (const Link* const link = std::get_if<Link>(&value); link && m_texts.contains(link->id))
        text = m_texts.at(link->id);
    m_budget -= std::int64_t(text.size()) + 1;
    if (m_budget < 0)
        Fail("too many references to the same texts");
    return text;
}

std::size_t Reader::Count()
{
    const std::int32_t count = Int();
    if (count < 0 || std::size_t(count) > m_rest.size()) // each one takes at least a byte
        Fail("a count exceeds the file's size");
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
            Fail("a text is too long");
    }
    if (length > m_rest.size())
        Fail("unexpected end of file");
    std::string text(m_rest.substr(0, length));
    m_rest.remove_prefix(length);
    return text;
}

Value Reader::ReadRecord(int depth)
{
    if (depth > 4)
        Fail("nested too deeply");
    switch (Byte()) {
    case LIBRARY: Int(), Text(); return ReadRecord(depth + 1);
    case CLASS: {
        const std::int32_t id = Int();
        return ReadMembers(id, ReadClass(), depth);
    }
    case KNOWN_CLASS: {
        const std::int32_t id = Int();
        const auto known = m_nodes.find(Int());
        if (known == m_nodes.end() || known->second.classIndex < 0)
            Fail("unknown class");
        return ReadMembers(id, known->second.classIndex, depth);
    }
    case TEXT: {
        const std::int32_t id = Int();
        return m_texts[id] = Text();
    }
    case ARRAY: {
        const std::int32_t id = Int();
        if (Byte() != 0 || Int() != 1)
            Fail("unknown type of list");
        const std::size_t count = Count();
        if (Byte() != CLASS_KIND)
            Fail("unknown type of list");
        Text(), Int();
        return ReadList(id, count, depth);
    }
    case TEXTS: {
        const std::int32_t id = Int();
        return ReadList(id, Count(), depth);
    }
    case REFERENCE: return Link{Int()};
    case NONE: return {};
    default: Fail("unknown record");
    }
}

int Reader::ReadClass()
{
    const auto layout = std::ranges::find(CLASSES, Text(), &ClassLayout::name);
    if (layout == CLASSES.end() || Count() != layout->count)
        Fail("unknown class");
    const std::span members(layout->members.data(), layout->count);
    for (const ClassLayout::Member& member : members)
        if (Text() != member.name)
            Fail("a class has unknown members");
    for (const ClassLayout::Member& member : members)
        if (Byte() != CODES[int(member.kind)].kind)
            Fail("a class has unknown members");
    for (const ClassLayout::Member& member : members)
        CheckType(member);
    Int(); // the library's id
    return int(layout - CLASSES.begin());
}

void Reader::CheckType(const ClassLayout::Member& member)
{
    const MemberCode code = CODES[int(member.kind)];
    if (code.kind == NUMBER_KIND && Byte() != code.number)
        Fail("a class has unknown members");
    if (code.kind == CLASS_KIND)
        Text(), Int();
}

Value Reader::ReadMembers(std::int32_t id, int classIndex, int depth)
{
    m_nodes[id].classIndex = classIndex; // another object of its class may be nested in it
    std::vector<Value> values;
    for (std::size_t i = 0; i < CLASSES[std::size_t(classIndex)].count; ++i)
        switch (CLASSES[std::size_t(classIndex)].members[i].kind) {
        case MemberKind::Short: values.emplace_back(std::int64_t(Number<std::int16_t>())); break;
        case MemberKind::Int: values.emplace_back(std::int64_t(Int())); break;
        case MemberKind::Long: values.emplace_back(Number<std::int64_t>()); break;
        default: values.push_back(ReadRecord(depth + 1));
        }
    m_nodes[id] = {classIndex, std::move(values)};
    return Link{id};
}

Value Reader::ReadList(std::int32_t id, std::size_t count, int depth)
{
    std::vector<Value> values;
    for (std::size_t i = 0; i < count; ++i)
        values.push_back(ReadRecord(depth + 1));
    m_nodes[id] = {-1, std::move(values)};
    return Link{id};
}
} // namespace engine::graph
