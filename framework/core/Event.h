#pragma once
#include <concepts>
#include <optional>
#include <tuple>
#include <utility>
#include <vector>

#include "framework/Engine.h"
#include "framework/core/Key.h"

namespace game {
using OnEvent = Run<int, const Args&>; // what the bus calls, with the event's number and values

// The part of an event that a listener gets: its values from index First on.
template <int First, class... V> struct Subscription {
    Key key;
    std::optional<int> receiver; // if set, only events for this receiver are delivered
};

// An event and the types of its values; optional ones at the end may be left out. All events are declared in `Events`,
// each with its number on the bus.
template <class... V> struct Event : Subscription<0, V...> {
    constexpr operator Key() const { return this->key; }

    // For listeners that only want events for one receiver. The receiver's number is the event's first value; the
    // listener gets the rest.
    auto For(auto receiver) const { return WithoutFirst(*this, receiver); }
private:
    template <class To, class... Rest>
    static Subscription<1, Rest...> WithoutFirst(const Event<To, Rest...>& event, To receiver)
    {
        return {event.key, int(receiver)};
    }
};

namespace detail {
template <class V> struct WithoutOptional { // the type of a value without its std::optional
    using type = V;
};
template <class V> struct WithoutOptional<std::optional<V>> {
    using type = V;
};

// ---- sending: each value converts to its declared type without narrowing
template <class From, class To>
concept ConvertsWithoutNarrowing = std::convertible_to<From, To> && requires(const From& from)
{
    std::type_identity_t<To[]>{from};
};

template <class Sent, class Carried> constexpr bool isComplete = false;
template <class... V>
constexpr bool isComplete<std::tuple<>, std::tuple<V...>> = (!std::is_same_v<V, typename WithoutOptional<V>::type> &&
                                                             ...);
template <class A, class... Sent, class V, class... Carried>
constexpr bool isComplete<std::tuple<A, Sent...>, std::tuple<V, Carried...>> =
    ConvertsWithoutNarrowing<A, typename WithoutOptional<V>::type>&&
        isComplete<std::tuple<Sent...>, std::tuple<Carried...>>;

template <class Carried, std::size_t... I, class... A> Args Pack(std::index_sequence<I...>, const A&... values)
{
    return {Value(static_cast<const typename WithoutOptional<std::tuple_element_t<I, Carried>>::type&>(values))...};
}

// ---- listening: the parameters are the event's first values, with exactly their types
template <class F> struct Parameters : Parameters<decltype(&F::operator())> {};
template <class R, class... P> struct Parameters<R (*)(P...)> {
    using type = std::tuple<std::decay_t<P>...>;
};
template <class R, class T, class... P> struct Parameters<R (T::*)(P...)> : Parameters<R (*)(P...)> {};
template <class R, class T, class... P> struct Parameters<R (T::*)(P...) const> : Parameters<R (*)(P...)> {};

template <class Taken, class Carried> constexpr bool isPrefixOf = false;
template <class... V> constexpr bool isPrefixOf<std::tuple<>, std::tuple<V...>> = true;
template <class First, class... Taken, class... Carried>
constexpr bool isPrefixOf<std::tuple<First, Taken...>, std::tuple<First, Carried...>> =
    isPrefixOf<std::tuple<Taken...>, std::tuple<Carried...>>;

template <class V> constexpr bool isList = false;
template <class T> constexpr bool isList<std::vector<T>> = true;

template <class V> decltype(auto) Read(const Args& args, int index);
template <class V> V ReadList(const Args& list)
{
    V values;
    for (int i = 0; i < list.size(); ++i)
        values.push_back(Read<typename V::value_type>(list, i));
    return values;
}

template <class V> decltype(auto) Read(const Args& args, int index)
{
    using Known = typename WithoutOptional<V>::type;
    if constexpr (!std::is_same_v<V, Known>)
        return args[index] ? V(Read<Known>(args, index)) : V();
    else if constexpr (std::is_same_v<V, bool>)
        return args.Bool(index);
    else if constexpr (std::is_enum_v<V>)
        return args.Enum<V>(index);
    else if constexpr (std::is_integral_v<V>)
        return V(args.Long(index));
    else if constexpr (std::is_floating_point_v<V>)
        return V(args.Double(index));
    else if constexpr (std::is_same_v<V, std::string>)
        return args.Text(index);
    else if constexpr (std::is_same_v<V, Vec3>)
        return args.Point(index);
    else if constexpr (!std::is_void_v<typename engine::detail::RefTarget<V>::type>)
        return args.Ref<typename engine::detail::RefTarget<V>::type>(index);
    else if constexpr (isList<V>)
        return args.Holds<V>(index) ? args.Record<V>(index) : ReadList<V>(args.List(index)); // data has untyped lists
    else
        return args.Record<V>(index);
}

// Adapts a listener to the bus.
template <int First, class F> struct ListenerAdapter {
    F function;
    std::optional<int> receiver; // one function may listen for several

    void operator()(auto* owner, int, const Args& args) const
    {
        const auto call = [&]<class... P, std::size_t... I>(std::tuple<P...>*, std::index_sequence<I...>) {
            if constexpr (std::is_member_function_pointer_v<F>)
                (owner->*function)(Read<P>(args, First + int(I))...);
            else
                function(Read<P>(args, First + int(I))...);
        };
        using Taken = typename Parameters<F>::type;
        call(static_cast<Taken*>(nullptr), std::make_index_sequence<std::tuple_size_v<Taken>>());
    }
    bool operator==(const ListenerAdapter& other) const requires std::is_member_function_pointer_v<F>
    = default;
};
} // namespace detail

// Which values can be sent with an event, and which functions can listen to it: their parameters are the event's
// values, of which the last ones may be left out.
template <class Sent, class... V>
concept ArgumentsFor = detail::isComplete<Sent, std::tuple<V...>>;
template <class F, class... V>
concept ListenerFor = detail::isPrefixOf<typename detail::Parameters<F>::type, std::tuple<V...>>;

template <int First, class... V, class T, ListenerFor<V...> F>
OnEvent ListenerOf(const Subscription<First, V...>& event, T* owner, F function)
{
    return {owner, detail::ListenerAdapter<First, F>{std::move(function), event.receiver}};
}
} // namespace game
