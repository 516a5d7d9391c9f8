// Parts of C++20 and its standard library that the game uses, but that the browser compiler of Debian 12 lacks. The
// compiler includes this file before all others. It can be deleted when Debian 13 is used.
#pragma once
#include <algorithm>
#include <charconv>
#include <cstdio>
#include <cstdlib>
#include <functional>
#include <ranges>
#include <string>

// NOLINTBEGIN: names and forms are the standard's
namespace std {
namespace ranges {
// The comparison holds references to less and part, so it must not outlive them; the callers below
// use it up within one call.
template <class Less, class Part> auto ByPart(Less& less, Part& part)
{
    return [&](auto&& a, auto&& b) -> bool { return invoke(less, invoke(part, a), invoke(part, b)); };
}
template <class Is, class Part> auto OfPart(Is& is, Part& part)
{
    return [&](auto&& a) -> bool { return invoke(is, invoke(part, a)); };
}

// Gives a plain iterator even for a temporary range, where the standard gives ranges::dangling, so
// the range must outlive the result. begin and end must be of one type, as std::find_if demands.
template <class Range, class Value, class Part = identity> auto find(Range&& range, const Value& value, Part part = {})
{
    return std::find_if(begin(range), end(range), [&](auto&& a) -> bool { return invoke(part, a) == value; });
}
template <class Range, class Value, class Part = identity> auto count(Range&& range, const Value& value, Part part = {})
{
    return std::count_if(begin(range), end(range), [&](auto&& a) -> bool { return invoke(part, a) == value; });
}
template <class Range, class Is, class Part = identity> auto find_if(Range&& range, Is is, Part part = {})
{
    return std::find_if(begin(range), end(range), OfPart(is, part));
}
template <class Range, class Is, class Part = identity> auto count_if(Range&& range, Is is, Part part = {})
{
    return std::count_if(begin(range), end(range), OfPart(is, part));
}
template <class Range, class Is, class Part = identity> bool any_of(Range&& range, Is is, Part part = {})
{
    return std::any_of(begin(range), end(range), OfPart(is, part));
}
template <class Range, class Is, class Part = identity> bool all_of(Range&& range, Is is, Part part = {})
{
    return std::all_of(begin(range), end(range), OfPart(is, part));
}
template <class Range, class Is, class Part = identity> bool none_of(Range&& range, Is is, Part part = {})
{
    return std::none_of(begin(range), end(range), OfPart(is, part));
}

template <class Range, class Other, class Is = equal_to, class Part = identity, class OtherPart = identity>
bool equal(Range&& range, Other&& other, Is is = {}, Part part = {}, OtherPart otherPart = {})
{
    // With both ends given, ranges of different length are unequal: 1, 2 against 1, 2, 3 gives
    // false without reading too far.
    return std::equal(begin(range), end(range), begin(other), end(other),
                      [&](auto&& a, auto&& b) -> bool { return invoke(is, invoke(part, a), invoke(otherPart, b)); });
}

template <class Range, class Less = less, class Part = identity>
void sort(Range&& range, Less less = {}, Part part = {})
{
    std::sort(begin(range), end(range), ByPart(less, part));
}
template <class Range, class Less = less, class Part = identity>
void stable_sort(Range&& range, Less less = {}, Part part = {})
{
    std::stable_sort(begin(range), end(range), ByPart(less, part));
}
template <class Range, class Less = less, class Part = identity>
auto min_element(Range&& range, Less less = {}, Part part = {})
{
    return std::min_element(begin(range), end(range), ByPart(less, part));
}
template <class Range, class Less = less, class Part = identity>
auto max_element(Range&& range, Less less = {}, Part part = {})
{
    return std::max_element(begin(range), end(range), ByPart(less, part));
}
template <class Range, class Less = less, class Part = identity>
auto minmax(Range&& range, Less less = {}, Part part = {})
{
    // Both iterators are dereferenced unchecked, so the range must not be empty.
    const auto [low, high] = std::minmax_element(begin(range), end(range), ByPart(less, part));
    // A pair of copies, which callers read as first and second, not as min and max.
    return pair(*low, *high);
}
template <class Range, class Value, class Less = less, class Part = identity>
auto lower_bound(Range&& range, const Value& value, Less less = {}, Part part = {})
{
    // Only the element goes through part; value is already what part would give. The range must be
    // sorted by it. In 1, 2, 2, 3 the value 2 leads to the first 2.
    return std::lower_bound(begin(range), end(range), value,
                            [&](auto&& a, const Value& limit) -> bool { return invoke(less, invoke(part, a), limit); });
}
template <class Range, class Value, class Less = less, class Part = identity>
auto upper_bound(Range&& range, const Value& value, Less less = {}, Part part = {})
{
    // std::upper_bound hands over the value before the element, the reverse of lower_bound. In 1,
    // 2, 2, 3 the value 2 leads to the 3.
    return std::upper_bound(begin(range), end(range), value,
                            [&](const Value& limit, auto&& a) -> bool { return invoke(less, limit, invoke(part, a)); });
}

template <class Range, class To, class Change> void transform(Range&& range, To to, Change change)
{
    std::transform(begin(range), end(range), to, [&](auto&& a) { return invoke(change, a); });
}
template <class Range, class Other, class To, class Join> void transform(Range&& range, Other&& other, To to, Join join)
{
    // other needs at least as many elements as range, because only the end of range is checked.
    std::transform(begin(range), end(range), begin(other), to, join);
}
template <class Range, class Do> void for_each(Range&& range, Do act)
{
    for (auto&& a : range)
        invoke(act, a);
}
template <class Range, class To> void copy(Range&& range, To to) { std::copy(begin(range), end(range), to); }
template <class Range> void reverse(Range&& range) { std::reverse(begin(range), end(range)); }
template <class Range, class Old, class New> void replace(Range&& range, const Old& old, const New& other)
{
    for (auto&& a : range)
        if (a == old)
            a = other;
}
template <class Range, class Is, class New> void replace_if(Range&& range, Is is, const New& other)
{
    std::replace_if(begin(range), end(range), is, other);
}
template <class Range, class Is> auto stable_partition(Range&& range, Is is)
{
    // Gives the second group, those that fail the test: 1, 2, 3, 4 split by even becomes 2, 4, 1,
    // 3, and the result covers 1, 3.
    return subrange(std::stable_partition(begin(range), end(range), is), end(range));
}
} // namespace ranges

namespace views {
// Only refers to the range, which must therefore outlive the view.
template <class Range> auto reverse(const Range& range) { return ranges::subrange(range.rbegin(), range.rend()); }
} // namespace views

template <class To, class From> constexpr To bit_cast(const From& from) { return __builtin_bit_cast(To, from); }

inline to_chars_result to_chars(char* from, char* end, double value, chars_format format, int digits)
{
    const char* const how = format == chars_format::fixed ? "%.*f" : format == chars_format::general ? "%.*g" : "%.*e";
    const int length = snprintf(from, size_t(end - from), how, digits, value);
    // snprintf also writes a closing zero, so the buffer needs one character more than the text:
    // 0.25 fits into 5 characters, not into 4.
    return length < end - from ? to_chars_result{from + length, {}} : to_chars_result{end, errc::value_too_large};
}
// Writes as few digits as are needed to read back the same number.
inline to_chars_result to_chars(char* from, char* end, float value)
{
    int digits = 1;
    to_chars_result result = to_chars(from, end, value, chars_format::general, digits);
    // Nine significant digits identify any float, so the search ends there. 0.25 gives 0.2 with
    // one digit, which reads back differently, then 0.25. A NaN never equals itself and goes on to
    // nine. Text that doesn't fit ends the loop with its error.
    while (result.ec == errc() && digits < 9 && strtof(string(from, result.ptr).c_str(), nullptr) != value)
        result = to_chars(from, end, value, chars_format::general, ++digits);
    return result;
}
inline to_chars_result to_chars(char* from, char* end, double value)
{
    int digits = 1;
    to_chars_result result = to_chars(from, end, value, chars_format::general, digits);
    // A double may need 17 digits. The float 0.1, widened, would become 0.10000000149011612 here,
    // so float has its own overload.
    while (result.ec == errc() && digits < 17 && strtod(string(from, result.ptr).c_str(), nullptr) != value)
        result = to_chars(from, end, value, chars_format::general, ++digits);
    return result;
}
inline from_chars_result from_chars(const char* from, const char* end, double& value)
{
    // strtod needs a closing zero, which the caller's characters needn't have.
    const string text(from, end);
    char* rest = nullptr;
    // strtod doesn't reset errno, so an older ERANGE would be taken for this number's.
    errno = 0;
    const double read = strtod(text.c_str(), &rest);
    if (rest == text.c_str())
        return {from, errc::invalid_argument};
    // As with invalid text, value stays untouched, but the position returned is past the number.
    if (errno == ERANGE)
        return {from + (rest - text.c_str()), errc::result_out_of_range};
    value = read;
    return {from + (rest - text.c_str()), {}};
}
} // namespace std
// NOLINTEND
