// Types of fields. Included by Fields.h only.
#pragma once

namespace engine {
template <class Type, class Self> void AddInherited(FieldList& list)
{
    if constexpr (requires { typename Type::Inherits; })
        if constexpr (!std::is_same_v<typename Type::Inherits, Type>)
            Type::Inherits::template AddFields<Self>(list);
}

namespace detail {
template <class T> FieldType Plain(FieldKind kind)
{
    FieldType made;
    made.kind = kind;
    made.type = &typeid(T);
    if constexpr (std::is_copy_assignable_v<T>)
        made.copy = [](void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); };
    return made;
}

template <class T, FieldKind KIND> struct PlainField {
    static const FieldType& Get()
    {
        static const FieldType type = Plain<T>(KIND);
        return type;
    }
};

template <class T> FieldType Number(FieldKind kind)
{
    FieldType made = Plain<T>(kind);
    made.number = [](const void* field) { return std::int64_t(*static_cast<const T*>(field)); };
    made.setNumber = [](void* field, std::int64_t value) {
        *static_cast<T*>(field) = static_cast<T>(value);
        return std::int64_t(*static_cast<T*>(field)) == value;
    };
    return made;
}

template <class T, class Element> FieldType Listed(FieldKind kind)
{
    FieldType made = Plain<T>(kind);
    made.element = &FieldTypeOf<Element>::Get();
    made.hasReferences = made.element->hasReferences;
    return made;
}

template <class K> std::optional<K> KeyFrom(std::string_view text)
{
    if constexpr (std::is_enum_v<K>) {
        return EnumValue<K>(text);
    } else if constexpr (std::is_integral_v<K>) {
        const auto number = ParseLong(text);
        return number ? std::optional(K(*number)) : std::nullopt;
    } else {
        return K(text);
    }
}

template <class K> std::string KeyText(const K& key)
{
    if constexpr (std::is_enum_v<K> || std::is_integral_v<K>)
        return std::to_string(std::int64_t(key));
    else
        return key;
}
} // namespace detail

// Records, enumerations and integers. Specialisations for all other types follow.
template <class T> struct FieldTypeOf {
    static const FieldType& Get()
    {
        static const FieldType type = [] {
            if constexpr (std::is_enum_v<T>) {
                FieldType made = detail::Number<T>(FieldKind::Enum);
                made.names = &EnumTableOf<T>;
                return made;
            } else if constexpr (std::is_integral_v<T>) {
                return detail::Number<T>(FieldKind::Integer);
            } else {
                static_assert(requires(FieldList& list) { T::template AddFields<T>(list); },
                              "this type needs a RECORD line to be a field");
                FieldType made = detail::Plain<T>(FieldKind::Record);
                made.fields = &FieldsOf<T>;
                made.hasReferences = FieldsOf<T>().hasReferences;
                return made;
            }
        }();
        return type;
    }
};

template <> struct FieldTypeOf<bool> : detail::PlainField<bool, FieldKind::Bool> {};
template <> struct FieldTypeOf<float> : detail::PlainField<float, FieldKind::Float> {};
template <> struct FieldTypeOf<double> : detail::PlainField<double, FieldKind::Double> {};
template <> struct FieldTypeOf<std::string> : detail::PlainField<std::string, FieldKind::Text> {};
template <> struct FieldTypeOf<Vec2> : detail::PlainField<Vec2, FieldKind::Vec2> {};
template <> struct FieldTypeOf<Vec3> : detail::PlainField<Vec3, FieldKind::Vec3> {};
template <> struct FieldTypeOf<Quat> : detail::PlainField<Quat, FieldKind::Quat> {};
template <> struct FieldTypeOf<Color> : detail::PlainField<Color, FieldKind::Color> {};
template <> struct FieldTypeOf<DateTime> : detail::PlainField<DateTime, FieldKind::Date> {};

template <class T> struct FieldTypeOf<std::vector<T>> {
    static_assert(!std::is_same_v<T, bool>, "a list of bool has no addresses: take std::vector<int>");
    static const FieldType& Get()
    {
        using L = std::vector<T>;
        static const FieldType type = [] {
            FieldType made = detail::Listed<L, T>(FieldKind::List);
            made.count = [](const void* list) { return int(static_cast<const L*>(list)->size()); };
            made.at = [](void* list, int i) -> void* { return &(*static_cast<L*>(list))[std::size_t(i)]; };
            made.append = [](void* list) -> void* { return &static_cast<L*>(list)->emplace_back(); };
            made.clear = [](void* list) { static_cast<L*>(list)->clear(); };
            return made;
        }();
        return type;
    }
};

template <class T, std::size_t N> struct FieldTypeOf<std::array<T, N>> {
    static const FieldType& Get()
    {
        using L = std::array<T, N>;
        static const FieldType type = [] {
            FieldType made = detail::Listed<L, T>(FieldKind::List);
            made.fixedCount = int(N);
            made.count = [](const void*) { return int(N); };
            made.at = [](void* list, int i) -> void* { return &(*static_cast<L*>(list))[std::size_t(i)]; };
            made.clear = [](void* list) { *static_cast<L*>(list) = {}; };
            return made;
        }();
        return type;
    }
};

template <class T> struct FieldTypeOf<std::optional<T>> {
    static const FieldType& Get()
    {
        using L = std::optional<T>;
        static const FieldType type = [] {
            FieldType made = detail::Listed<L, T>(FieldKind::Optional);
            made.count = [](const void* field) { return int(static_cast<const L*>(field)->has_value()); };
            made.at = [](void* field, int) -> void* { return &**static_cast<L*>(field); };
            made.append = [](void* field) -> void* { return &static_cast<L*>(field)->emplace(); };
            made.clear = [](void* field) { static_cast<L*>(field)->reset(); };
            return made;
        }();
        return type;
    }
};

template <class K, class T> struct FieldTypeOf<std::map<K, T>> {
    static const FieldType& Get()
    {
        using M = std::map<K, T>;
        static const FieldType type = [] {
            FieldType made = detail::Listed<M, T>(FieldKind::Map);
            made.count = [](const void* map) { return int(static_cast<const M*>(map)->size()); };
            made.clear = [](void* map) { static_cast<M*>(map)->clear(); };
            made.insert = [](void* map, std::string_view key) -> void* {
                const std::optional<K> parsed = detail::KeyFrom<K>(key);
                return parsed ? &(*static_cast<M*>(map))[*parsed] : nullptr;
            };
            made.visit = [](const void* map, void* context, void (*call)(void*, std::string_view, const void*)) {
                for (const auto& [key, value] : *static_cast<const M*>(map))
                    call(context, detail::KeyText(key), &value);
            };
            return made;
        }();
        return type;
    }
};

template <class T> struct FieldTypeOf<Ref<T>> {
    static const FieldType& Get()
    {
        static const FieldType type = [] {
            FieldType made = detail::Plain<Ref<T>>(FieldKind::Reference);
            made.hasReferences = true;
            made.target = [](const void* field) -> Object* { return static_cast<const Ref<T>*>(field)->get(); };
            made.refer = [](void* field, Object* object) {
                T* const fitting = dynamic_cast<T*>(object);
                *static_cast<Ref<T>*>(field) = fitting;
                return fitting != nullptr;
            };
            return made;
        }();
        return type;
    }
};

template <class T> struct FieldTypeOf<Maybe<T>> {
    static const FieldType& Get()
    {
        static const FieldType type = [] {
            FieldType made = FieldTypeOf<Ref<T>>::Get(); // a Maybe has the same layout as its Ref
            made.type = &typeid(Maybe<T>);
            made.mayBeAbsent = true;
            return made;
        }();
        return type;
    }
};
} // namespace engine
