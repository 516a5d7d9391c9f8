#pragma once
#include <functional>
#include <string>
#include <string_view>

#include <nlohmann/json_fwd.hpp>

#include "engine/base/Fields.h"

// Records as JSON text and back. Missing, null and mistyped members leave a field unchanged, unknown ones are ignored.
namespace engine {
struct JsonReader {
    std::function<void(const std::string& where, const std::string& what)> onProblem; // by default: written to the log
    std::function<void(const Field&, void* field, const nlohmann::json&)>
        onReference; // by default: references stay unchanged

    void ReadFields(const nlohmann::json& from, void* record, const FieldList& fields,
                    const std::string& where = {}) const;
    bool ReadValue(const nlohmann::json& from, void* field, const FieldType& type, const std::string& where) const;
private:
    bool ReportError(const std::string& where, const std::string& what) const; // always returns false
    bool ReadNumbers(const nlohmann::json& from, float* to, int count, const std::string& where) const;
    bool ReadList(const nlohmann::json& from, void* field, const FieldType& type, const std::string& where) const;
    bool ReadMap(const nlohmann::json& from, void* field, const FieldType& type, const std::string& where) const;
};

// Logs an error and returns false if the text isn't a JSON object. The record is unchanged then.
bool ReadJson(std::string_view text, void* record, const FieldList& fields, std::string_view name);
template <class T> bool ReadJson(std::string_view text, T& record)
{
    return ReadJson(text, &record, FieldsOf<T>(), ClassName<T>());
}

struct MemberCount { // members in a text: those that match a field, and all
    int known = 0, all = 0;
};
MemberCount CountMembers(std::string_view text, const FieldList& fields);

void WriteJson(std::string& to, const void* record, const FieldList& fields);
template <class T> std::string WriteJson(const T& record)
{
    std::string text;
    WriteJson(text, &record, FieldsOf<T>());
    return text;
}
} // namespace engine
