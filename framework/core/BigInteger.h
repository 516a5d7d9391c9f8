#pragma once
#include <compare>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace game {
// A whole number of any size.
class BigInteger {
public:
    BigInteger(std::int64_t value = 0);
    explicit BigInteger(std::string_view digits, int radix = 10); // a "-" and blanks around are fine, all else throws

    bool IsNegative() const { return m_IsNegative; }
    bool IsZero() const { return m_Data.empty(); }
    std::string ToString(int radix = 10) const; // 2 to 36, in small letters
    std::int64_t ToInt64() const;               // throws std::overflow_error when it doesn't fit

    BigInteger operator-() const;
    friend BigInteger operator+(const BigInteger& a, const BigInteger& b);
    friend BigInteger operator-(const BigInteger& a, const BigInteger& b) { return a + -b; }
    friend BigInteger operator*(const BigInteger& a, const BigInteger& b);
    friend BigInteger operator/(const BigInteger& a, const BigInteger& b); // towards zero
    friend BigInteger operator%(const BigInteger& a, const BigInteger& b); // signed like a
    bool operator==(const BigInteger&) const = default;
    std::strong_ordering operator<=>(const BigInteger& other) const;
private:
    using Digits = std::vector<std::uint32_t>; // the lowest first, and the highest isn't 0
    struct Division;

    BigInteger(Digits digits, bool isNegative);
    static Division Divide(const BigInteger& a, const BigInteger& b);

    Digits m_Data;
    bool m_IsNegative = false;
};
} // namespace game
