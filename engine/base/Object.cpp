#include "engine/base/Object.h"

#include <string>
#include <utility>
#include <vector>

namespace engine {
MissingObject::MissingObject(std::string_view className)
    : std::runtime_error(std::string(className) + " is gone or was never set")
{}

namespace detail {
static Slot s_none{nullptr, 0, false, nullptr};
Slot* slots = &s_none;
void (*endRoutines)(SlotId owner) = nullptr;

// Never freed, since static objects are destroyed after everything else.
static std::vector<Slot>& AllSlots()
{
    static auto* const all = new std::vector<Slot>{s_none};
    return *all;
}

static std::vector<std::uint32_t>& FreeSlots()
{
    static auto* const free = new std::vector<std::uint32_t>;
    return *free;
}

static std::uint32_t NewSlot(Object* object)
{
    if (auto& free = FreeSlots(); !free.empty()) {
        const std::uint32_t slot = free.back();
        free.pop_back();
        slots[slot].object = object;
        return slot;
    }
    auto& all = AllSlots();
    all.push_back({object, 1, false, nullptr});
    slots = all.data();
    return std::uint32_t(all.size() - 1);
}

SlotId IdOf(const Object* object)
{
    if (!object)
        return {};
    if (!object->m_slot)
        object->m_slot = NewSlot(const_cast<Object*>(object));
    return {object->m_slot, slots[object->m_slot].generation};
}

void ThrowMissing(std::string_view className) { throw MissingObject(className); }
} // namespace detail

void Object::TakeSlot(Object& other) noexcept
{
    m_slot = std::exchange(other.m_slot, 0);
    if (m_slot)
        detail::slots[m_slot].object = this;
}

void Object::FreeSlot() noexcept
{
    const std::uint32_t number = std::exchange(m_slot, 0);
    detail::Slot& slot = detail::slots[number];
    const bool hadRoutines = std::exchange(slot.hasRoutines, false);
    const detail::SlotId id{number, slot.generation};
    slot.object = nullptr;
    if (++slot.generation != 0) // on overflow the slot is retired, as an old Ref could match a new object
        detail::FreeSlots().push_back(number);
    if (hadRoutines) // last, since their locals may destroy other objects
        detail::endRoutines(id);
}

Object& Object::operator=(Object&& other) noexcept
{
    if (this != &other) {
        ReleaseSlot();
        TakeSlot(other);
    }
    return *this;
}

void InvalidateRefs(Object& object) { object.ReleaseSlot(); }

static std::vector<std::unique_ptr<Object>>& Destroyed()
{
    static std::vector<std::unique_ptr<Object>> list;
    return list;
}

void DestroyLater(std::unique_ptr<Object> object)
{
    if (!object)
        return;
    InvalidateRefs(*object);
    Destroyed().push_back(std::move(object));
}

void FreeDestroyed()
{
    while (!Destroyed().empty()) // destructors may add to it
        std::exchange(Destroyed(), {});
}
} // namespace engine
