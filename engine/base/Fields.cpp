#include "engine/base/Fields.h"

namespace engine {
const Field* FieldList::find(std::string_view fieldName) const
{
    for (const Field& field : m_fields)
        if (field.name == fieldName)
            return &field;
    for (const auto& [oldName, newName] : m_aliases)
        if (oldName == fieldName)
            return find(newName);
    return fieldName.starts_with("m_") ? nullptr : find("m_" + std::string(fieldName)); // files may omit the "m_"
}

void FieldList::Add(std::string_view fieldName, std::ptrdiff_t offset, const FieldType& type)
{
    if (fieldName.ends_with('_'))
        fieldName.remove_suffix(1);
    m_fields.push_back({fieldName, offset, &type});
    hasReferences |= type.hasReferences;
}

void FieldList::Copy(void* to, const void* from) const
{
    for (const Field& field : m_fields)
        if (field.type->copy)
            field.type->copy(field.In(to), field.In(from));
}
} // namespace engine
