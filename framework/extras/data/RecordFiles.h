#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/Json.h"

namespace game {
// Records in formats other than JSON: XML for reading and editing, and CBOR for small files. As with JSON, only the
// record's own fields are read. If the text is damaged, reading returns false and changes nothing.
struct RecordFiles {
    template <class T> static std::string ToXml(const T& record)
    {
        return XmlOf(engine::WriteJson(record), engine::ClassName<T>());
    }
    template <class T> static bool FromXml(std::string_view xml, T& record) { return Take(JsonOfXml(xml), record); }
    template <class T> static std::string ToBinary(const T& record) { return BinaryOf(engine::WriteJson(record)); }
    template <class T> static bool FromBinary(std::string_view bytes, T& record)
    {
        return Take(JsonOfBinary(bytes), record);
    }
private:
    template <class T> static bool Take(const std::optional<std::string>& json, T& record)
    {
        return json && engine::ReadJson(*json, record);
    }
    static std::string XmlOf(const std::string& json, std::string_view name);
    static std::optional<std::string> JsonOfXml(std::string_view xml);
    static std::string BinaryOf(const std::string& json);
    static std::optional<std::string> JsonOfBinary(std::string_view bytes);
};
} // namespace game
