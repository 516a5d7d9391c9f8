/*
 * Converts JSON text to XML or CBOR and back by way of a parsed json value. Write() and XmlReader
 * are both recursive and must change together, since the reader accepts just the layout that the
 * writer produces. Damaged input to the reading functions gives nullopt, while XmlOf() and
 * BinaryOf() throw if their text isn't valid JSON.
 */
#include "framework/extras/data/RecordFiles.h"

#include <stdexcept>

#include <nlohmann/json.hpp>

namespace game {
using nlohmann::json;

namespace {
// The reader ends a text at '<' and a name at the quote, so neither may appear raw. XML parsers
// replace raw line breaks and tabs in attributes with spaces, which would alter names.
constexpr std::pair<char, std::string_view> ENTITIES[] = {
    {'&', "&amp;"}, {'<', "&lt;"}, {'>', "&gt;"}, {'"', "&quot;"}, {'\n', "&#10;"}, {'\r', "&#13;"}, {'\t', "&#9;"}};

std::string EscapeXml(std::string_view text)
{
    std::string escaped;
    for (const char c : text) {
        const auto entity = std::ranges::find(ENTITIES, c, &std::pair<char, std::string_view>::first);
        entity == std::end(ENTITIES) ? void(escaped += c) : void(escaped += entity->second);
    }
    return escaped;
}

// Goes through the text once and never looks at its own result: "&amp;lt;" becomes "&lt;" and not
// "<". An unknown entity stays as it is.
std::string UnescapeXml(std::string_view text)
{
    std::string unescaped;
    while (!text.empty()) {
        const auto entity =
            std::ranges::find_if(ENTITIES, [text](const auto& entry) { return text.starts_with(entry.second); });
        unescaped += entity == std::end(ENTITIES) ? text.front() : entity->first;
        text.remove_prefix(entity == std::end(ENTITIES) ? 1 : entity->second.size());
    }
    return unescaped;
}

// Writes <value name="level" kind="number">5</value>. Members of a record and items of a list are nested inside; items
// have an empty name. Names are attributes instead of tags because map keys may contain anything.
void Write(std::string& xml, const json& value, std::string_view name, std::size_t depth)
{
    xml += std::string(2 * depth, ' ') + "<value name=\"" + EscapeXml(name) + "\" kind=\"" + value.type_name() + "\">";
    if (!value.is_structured()) {
        // Strings are written bare, since dump() would put quotes around them. Other values are
        // written as JSON, such as 5, true or null.
        xml += EscapeXml(value.is_string() ? value.get<std::string>() : value.dump()) + "</value>\n";
        return;
    }
    xml += '\n';
    // For an array, items() gives the indices as keys, so they are replaced by the empty name.
    for (const auto& [key, member] : value.items())
        Write(xml, member, value.is_array() ? "" : key, depth + 1);
    xml += std::string(2 * depth, ' ') + "</value>\n";
}

class XmlReader {
public:
    explicit XmlReader(std::string_view text) : m_rest(text) {}

    std::pair<std::string, json> Read(int depth = 0)
    {
        constexpr int DEEPEST = 100;
        // Limits the recursion, so that deeply nested input can't exhaust the stack. The outermost
        // value has depth 0.
        if (depth > DEEPEST)
            throw std::runtime_error("too many nested values");
        Expect("<value name=\"");
        std::string name = UnescapeXml(UpTo('"'));
        Expect("kind=\"");
        const std::string_view kind = UpTo('"');
        Expect(">");
        json value = kind == "object" ? json::object() : kind == "array" ? json::array() : json();
        if (!value.is_structured()) {
            // UpTo() also consumes the '<', so the rest of the closing tag starts with a slash.
            // For a kind other than string, the text alone decides the type, and json::parse()
            // throws if it is empty.
            const std::string text = UnescapeXml(UpTo('<'));
            value = kind == "string" ? json(text) : json::parse(text);
            Expect("/value>");
            return {std::move(name), std::move(value)};
        }
        // Each pass consumes a value or throws, so the loop also ends when the closing tag is
        // missing.
        for (SkipBlanks(); !m_rest.starts_with("</"); SkipBlanks()) {
            auto [key, member] = Read(depth + 1);
            // Names inside an array are ignored. If an object repeats a name, the last value wins.
            value.is_array() ? value.push_back(std::move(member)) : void(value[key] = std::move(member));
        }
        Expect("</value>");
        return {std::move(name), std::move(value)};
    }
private:
    // If only blanks are left, the search returns npos, and removing more than the size is
    // undefined; min() then removes just the rest.
    void SkipBlanks() { m_rest.remove_prefix(std::min(m_rest.find_first_not_of(" \t\r\n"), m_rest.size())); }
    void Expect(std::string_view text)
    {
        SkipBlanks();
        if (!m_rest.starts_with(text))
            throw std::runtime_error("expected " + std::string(text));
        m_rest.remove_prefix(text.size());
    }
    std::string_view UpTo(char end)
    {
        const std::size_t length = m_rest.find(end);
        if (length == m_rest.npos)
            throw std::runtime_error("unexpected end of the text");
        const std::string_view text = m_rest.substr(0, length);
        m_rest.remove_prefix(length + 1);
        return text;
    }

    std::string_view m_rest;
};
} // namespace

std::string RecordFiles::XmlOf(const std::string& text, std::string_view name)
{
    std::string xml;
    Write(xml, json::parse(text), name, 0);
    return xml;
}

std::optional<std::string> RecordFiles::JsonOfXml(std::string_view xml)
{
    try {
        // Reads the first value and ignores what follows it. dump() throws for invalid UTF-8,
        // which ends as nullopt too.
        return XmlReader(xml).Read().second.dump();
    } catch (const std::exception&) {
        return std::nullopt;
    }
}

std::string RecordFiles::BinaryOf(const std::string& text)
{
    std::string bytes;
    json::to_cbor(json::parse(text), bytes);
    return bytes;
}

std::optional<std::string> RecordFiles::JsonOfBinary(std::string_view bytes)
{
    // The flags demand that nothing follows the value, and ask for a discarded value instead of an
    // exception.
    const json value = json::from_cbor(bytes, true, false);
    // Without `replace`, dump() would throw for strings with invalid UTF-8, and nothing here
    // catches that.
    return value.is_discarded() ? std::nullopt
                                : std::optional(value.dump(-1, ' ', false, json::error_handler_t::replace));
}
} // namespace game
