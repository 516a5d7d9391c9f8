#pragma once
#include <algorithm>
#include <cstddef>
#include <span>
#include <stdexcept>
#include <utility>
#include <vector>

namespace game {
enum class eBinaryHeapSortMode { kMin, kMax };     // which score is at the top
enum class eBinaryHeapBuildMode { kNLog = 1, kN }; // many elements: insert one by one, or append all and rebuild once

// Priority queue that doesn't own its elements. They provide sortScore() and SetHeapIndex(int), which receives their
// slot; pass that slot to RebuildAtIndex after a score has changed. Slots start at 1.
template <class T> class BinaryHeap {
public:
    explicit BinaryHeap(eBinaryHeapSortMode mode = eBinaryHeapSortMode::kMin) : m_SortMode(mode) {}

    int size() const { return int(m_Array.size()) - 1; }
    bool HasValue() const { return size() > 0; }
    T* GetElement(int slot) const { return isSlot(slot) ? m_Array[std::size_t(slot)] : nullptr; }
    T* Top() const { return GetElement(1); }

    void Insert(T* element) { Insert(std::span<T* const>(&element, 1), eBinaryHeapBuildMode::kNLog); }
    void Insert(std::span<T* const> elements, eBinaryHeapBuildMode mode)
    {
        const bool isOneByOne = mode == eBinaryHeapBuildMode::kNLog;
        if (std::ranges::find(elements, nullptr) != elements.end())
            throw std::invalid_argument("BinaryHeap Not Support Insert Null Object");
        for (T* const element : elements) {
            m_Array.push_back(element);
            isOneByOne ? SiftUp(size()) : Put(element, size());
        }
        if (!isOneByOne)
            Rebuild();
    }

    T* Pop() // null when it is empty
    {
        T* const top = Top();
        RemoveAt(1);
        return top;
    }

    void RemoveAt(int slot)
    {
        if (!isSlot(slot))
            return;
        m_Array[std::size_t(slot)] = m_Array.back();
        m_Array.pop_back();
        RebuildAtIndex(slot);
    }

    void RebuildAtIndex(int slot) // call this after the element's score has changed
    {
        if (isSlot(slot))
            SiftDown(SiftUp(slot));
    }

    void Sort(eBinaryHeapSortMode mode)
    {
        if (std::exchange(m_SortMode, mode) != mode)
            Rebuild();
    }

    void Clear() { m_Array.resize(1); }
private:
    bool isSlot(int slot) const { return slot > 0 && slot <= size(); }
    bool isBetter(const T* one, const T* other) const
    {
        return m_SortMode == eBinaryHeapSortMode::kMin ? one->sortScore() < other->sortScore()
                                                       : one->sortScore() > other->sortScore();
    }
    void Rebuild()
    {
        for (int slot = size() / 2; slot > 0; --slot)
            SiftDown(slot);
    }
    int Put(T* element, int slot)
    {
        m_Array[std::size_t(slot)] = element;
        element->SetHeapIndex(slot);
        return slot;
    }

    int SiftUp(int slot) // both return the element's new slot
    {
        T* const element = m_Array[std::size_t(slot)];
        for (; slot > 1 && isBetter(element, m_Array[std::size_t(slot / 2)]); slot /= 2)
            Put(m_Array[std::size_t(slot / 2)], slot);
        return Put(element, slot);
    }

    int SiftDown(int slot)
    {
        T* const element = m_Array[std::size_t(slot)];
        for (int child = 2 * slot; isSlot(child); child = 2 * slot) {
            if (isSlot(child + 1) && isBetter(GetElement(child + 1), GetElement(child)))
                ++child;
            if (!isBetter(GetElement(child), element))
                break;
            Put(GetElement(child), slot);
            slot = child;
        }
        return Put(element, slot);
    }

    std::vector<T*> m_Array{nullptr};
    eBinaryHeapSortMode m_SortMode;
};
} // namespace game
