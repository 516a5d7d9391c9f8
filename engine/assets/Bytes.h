#pragma once
#include <cstdint>
#include <cstring>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace engine {
// Binary format for files that the packer writes and only the same version reads. A class that can't be copied as bytes
// lists its members once, for both reading and writing:
//     template <class A> void Pass(A& archive, ModelNode& node) { archive(node.name, node.parent, node.pose); }
class ByteWriter {
public:
    template <class... T> void operator()(T&... values) { (Write(values), ...); }
    std::string bytes;
private:
    template <class T> void Write(T& value)
    {
        if constexpr (std::is_trivially_copyable_v<T>)
            bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
        else
            Pass(*this, value);
    }
    template <class T> void Write(std::vector<T>& list)
    {
        WriteCount(list.size());
        if constexpr (std::is_trivially_copyable_v<T>)
            bytes.append(reinterpret_cast<const char*>(list.data()), list.size() * sizeof(T));
        else
            for (T& value : list)
                Write(value);
    }
    void Write(std::string& text)
    {
        WriteCount(text.size());
        bytes += text;
    }
    void WriteCount(std::size_t count)
    {
        auto number = std::uint32_t(count);
        Write(number);
    }
};

class ByteReader {
public:
    explicit ByteReader(std::string_view bytes) : m_bytes(bytes) {}
    template <class... T> void operator()(T&... values) { (Read(values), ...); }
    bool isBroken() const { return !m_isValid; }                  // it tried to read past the end
    bool isValid() const { return m_isValid && m_bytes.empty(); } // everything has been read, and nothing past the end
private:
    template <class T> void Read(T& value)
    {
        if constexpr (std::is_trivially_copyable_v<T>)
            Take(&value, sizeof value);
        else
            Pass(*this, value);
    }
    template <class T> void Read(std::vector<T>& list)
    {
        constexpr std::size_t MINIMUM = std::is_trivially_copyable_v<T> ? sizeof(T) : 1;
        list.resize(ReadCount(MINIMUM));
        if constexpr (std::is_trivially_copyable_v<T>)
            Take(list.data(), list.size() * sizeof(T));
        else
            for (T& value : list)
                Read(value);
    }
    void Read(std::string& text)
    {
        text.resize(ReadCount(1));
        Take(text.data(), text.size());
    }
    std::size_t ReadCount(std::size_t leastSize) // limited to what the remaining bytes can hold
    {
        std::uint32_t count = 0;
        Read(count);
        m_isValid = m_isValid && count <= m_bytes.size() / leastSize;
        return m_isValid ? count : 0;
    }
    void Take(void* to, std::size_t size)
    {
        m_isValid = m_isValid && size <= m_bytes.size();
        if (!m_isValid || size == 0)
            return;
        std::memcpy(to, m_bytes.data(), size);
        m_bytes.remove_prefix(size);
    }

    std::string_view m_bytes;
    bool m_isValid = true;
};
} // namespace engine
