#pragma once
#include <cstdint>
#include <initializer_list>
#include <memory>
#include <string>
#include <type_traits>
#include <typeinfo>
#include <variant>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/base/Math.h"
#include "engine/base/Object.h"

namespace engine {
class Args;

template <class T>
concept Storable = !std::is_pointer_v<std::decay_t<T>> && !std::same_as<T, Args>;

namespace detail {
template <class T> struct RefTarget {
    using type = void;
};
template <class T> struct RefTarget<Ref<T>> {
    using type = T;
};
template <class T> struct RefTarget<Maybe<T>> {
    using type = T;
};
template <class T, class Variant> constexpr bool isOneOf = false;
template <class T, class... Kinds>
constexpr bool isOneOf<T, std::variant<Kinds...>> = (std::is_same_v<T, Kinds> || ...);

struct BoxedRecord {
    std::shared_ptr<const void> record;
    const std::type_info* type = nullptr;
};
} // namespace detail

// A value in events, panels and analytics: empty, bool, int32, int64, float, double, text, Vec3, a Ref, a copy of a
// record or callback, or a list. Enumerations are stored as int32; raw pointers don't compile.
class Value {
public:
    using Kind = std::variant<std::monostate, bool, std::int32_t, std::int64_t, float, double, std::string, Vec3,
                              engine::Ref<Object>, detail::BoxedRecord, std::shared_ptr<const Args>>;

    Value() = default;
    Value(std::nullptr_t) {}
    Value(const char* text) : m_kind(std::string(text)) {}
    template <Storable T> Value(const T& value) : m_kind(KindOf(value)) {}
    Value(const Value& other); // defined in the .cpp file, since they are expensive to compile
    Value(Value&& other) noexcept;
    Value& operator=(const Value& other);
    Value& operator=(Value&& other) noexcept;
    ~Value();
    static Value List(const Args& values);

    const Kind& kind() const { return m_kind; }
    explicit operator bool() const { return m_kind.index() != 0; }

    // These return the fallback for other kinds. Numbers are converted, also from text.
    double Number(double fallback = 0) const;
    std::int64_t Long(std::int64_t fallback = 0) const;
    bool Bool(bool fallback = false) const;
    const std::string& Text() const; // "" for anything but a text
    std::string AsText() const;      // any kind as text, for log lines and analytics
    template <class T> engine::Ref<T> Ref() const
    {
        const auto* object = std::get_if<engine::Ref<Object>>(&m_kind);
        return object ? object->As<T>() : nullptr;
    }
    template <class T> const T* Record() const
    {
        const auto* box = std::get_if<detail::BoxedRecord>(&m_kind);
        return box && *box->type == typeid(T) ? static_cast<const T*>(box->record.get()) : nullptr;
    }
private:
    template <class T> static Kind KindOf(const T& value)
    {
        if constexpr (std::is_enum_v<T>)
            return std::int32_t(value);
        else if constexpr (std::is_same_v<T, bool> || std::is_floating_point_v<T> || std::is_same_v<T, Vec3>)
            return value;
        else if constexpr (std::is_integral_v<T>)
            return Kind(std::conditional_t<(sizeof(T) < 8), std::int32_t, std::int64_t>(value));
        else if constexpr (std::is_convertible_v<const T&, std::string_view>)
            return std::string(std::string_view(value));
        else if constexpr (!std::is_void_v<typename detail::RefTarget<T>::type>)
            return engine::Ref<Object>(value);
        else if constexpr (std::is_same_v<T, std::shared_ptr<const Args>>)
            return value;
        else
            return detail::BoxedRecord{std::make_shared<const T>(value), &typeid(T)};
    }

    Kind m_kind;
};

// A list of values. A missing value or one of another kind reads as the fallback, "", null or an empty record.
class Args {
public:
    Args() = default;
    Args(std::initializer_list<Value> values) : m_values(values) {}
    void Add(Value value);

    int size() const { return int(m_values.size()); }
    const Value& operator[](int i) const;
    template <class T> bool Holds(int i) const
    {
        if constexpr (std::is_enum_v<T>)
            return std::holds_alternative<std::int32_t>((*this)[i].kind());
        else if constexpr (detail::isOneOf<T, Value::Kind>)
            return std::holds_alternative<T>((*this)[i].kind());
        else
            return (*this)[i].template Record<T>() != nullptr;
    }

    int Int(int i, int fallback = 0) const;
    std::int64_t Long(int i) const { return (*this)[i].Long(); }
    float Float(int i, float fallback = 0) const { return float((*this)[i].Number(double(fallback))); }
    double Double(int i) const { return (*this)[i].Number(); }
    bool Bool(int i, bool fallback = false) const { return (*this)[i].Bool(fallback); }
    const std::string& Text(int i) const { return (*this)[i].Text(); }
    Vec3 Point(int i) const;
    template <class E> E Enum(int i, E fallback = {}) const { return static_cast<E>(Int(i, int(fallback))); }
    template <class T> engine::Ref<T> Ref(int i) const { return (*this)[i].template Ref<T>(); }
    template <class T> const T& Record(int i) const
    {
        static const T empty{};
        const T* record = (*this)[i].template Record<T>();
        return record ? *record : empty;
    }
    const Args& List(int i) const;
private:
    std::vector<Value> m_values;
};
} // namespace engine
