#include "engine/physics/TriggerEvents.h"

#include <algorithm>
#include <tuple>

#include "engine/physics/Shapes.h"
#include "engine/scene/SceneObject.h"

namespace engine {
namespace {
struct Overlap {
    ColliderState* older = nullptr;
    ColliderState* newer = nullptr;
    bool hasOlderEntered = false, hasNewerEntered = false;
    bool isEnding = false; // they no longer touch
    bool isOver = false;   // one of them is gone

    auto key() const { return std::tuple(older->number, newer->number); }
};
struct PendingExit {
    ColliderState* disabled = nullptr;
    ColliderState* receiver = nullptr;
};

std::vector<Overlap> s_overlaps;         // sorted, except for those that are over
std::vector<PendingExit> s_pendingExits; // pending exits from colliders that have been disabled

void CallHook(ColliderState& receiver, unsigned hook, ColliderState& other)
{
    const auto& components = receiver.collider->object().components();
    for (std::size_t i = 0; i < components.size(); ++i) // a hook may add some
        ComponentClass::SendTrigger(*components[i], hook, *other.collider);
}

void FindOverlaps(ColliderState& changed, std::vector<Overlap>& found)
{
    if (!changed.leaf)
        return;
    const unsigned kinds =
        (changed.isTrigger ? Space::All : Space::Trigger) & (changed.body ? Space::All : Space::Moving);
    Space::VisitNear(changed.low, changed.high, kinds, [&](ColliderState& near) {
        if (&near == &changed || (near.isChanged && near.number < changed.number)) // the other one adds this pair
            return;
        if (!Space::canCollide(changed, near) || !Touch(changed, near))
            return;
        const bool isOlder = changed.number < near.number;
        found.push_back({isOlder ? &changed : &near, isOlder ? &near : &changed});
    });
}

// Pairs are only checked again if one of their colliders has changed.
void UpdateOverlaps()
{
    std::erase_if(s_overlaps, [](const Overlap& pair) { return pair.isOver || pair.isEnding; });
    const std::vector<ColliderState*>& changed = Space::changed();
    if (changed.empty())
        return;
    std::vector<Overlap> found;
    for (ColliderState* state : changed)
        FindOverlaps(*state, found);
    std::ranges::sort(found, {}, &Overlap::key);

    auto fresh = found.begin();
    std::vector<Overlap> next;
    next.reserve(s_overlaps.size() + found.size());
    for (Overlap& old : s_overlaps) {
        for (; fresh != found.end() && fresh->key() < old.key(); ++fresh)
            next.push_back(*fresh);
        const bool isFound = fresh != found.end() && fresh->key() == old.key();
        fresh += isFound;
        old.isEnding = !isFound && (old.older->isChanged || old.newer->isChanged);
        next.push_back(old);
    }
    next.insert(next.end(), fresh, found.end());
    s_overlaps = std::move(next);
    Space::ForgetChanged();
}

void SendPendingExits()
{
    const std::size_t count = s_pendingExits.size(); // hooks may add some for the next step
    for (std::size_t i = 0; i < count; ++i)
        if (const PendingExit exit = s_pendingExits[i]; exit.receiver)
            CallHook(*exit.receiver, Hook::TriggerExit, *exit.disabled);
    s_pendingExits.erase(s_pendingExits.begin(), s_pendingExits.begin() + std::ptrdiff_t(count));
}

void SendOverlap(Overlap& pair, bool isEnding)
{
    const auto notify = [&pair, isEnding](ColliderState& receiver, bool& hasEntered, ColliderState& other) {
        if (pair.isOver)
            return; // an earlier hook has removed one of them
        const bool hadEntered = std::exchange(hasEntered, !isEnding);
        if (hadEntered || !isEnding)
            CallHook(receiver,
                     isEnding     ? Hook::TriggerExit
                     : hadEntered ? Hook::TriggerStay
                                  : Hook::TriggerEnter,
                     other);
    };
    notify(*pair.older, pair.hasOlderEntered, *pair.newer);
    notify(*pair.newer, pair.hasNewerEntered, *pair.older);
}
} // namespace

void TriggerEvents::Send(float)
{
    Space::SyncMovedColliders();
    UpdateOverlaps();
    SendPendingExits();
    for (const bool isEnding : {true, false})
        for (Overlap& pair : s_overlaps)
            if (pair.isEnding == isEnding)
                SendOverlap(pair, isEnding);
}

void TriggerEvents::EndOverlaps(ColliderState& hidden)
{
    for (PendingExit& exit : s_pendingExits)
        if (exit.receiver == &hidden)
            exit.receiver = nullptr;
    for (Overlap& pair : s_overlaps) {
        if (pair.isOver || (pair.older != &hidden && pair.newer != &hidden))
            continue;
        pair.isOver = true;
        const bool isOlder = pair.older == &hidden;
        if (isOlder ? pair.hasNewerEntered : pair.hasOlderEntered)
            s_pendingExits.push_back({&hidden, isOlder ? pair.newer : pair.older});
    }
}

void TriggerEvents::SendRemainingExits(ColliderState& dying)
{
    for (std::size_t i = 0; i < s_pendingExits.size(); ++i)
        if (s_pendingExits[i].disabled == &dying && s_pendingExits[i].receiver)
            CallHook(*std::exchange(s_pendingExits[i].receiver, nullptr), Hook::TriggerExit, dying);
}

void TriggerEvents::Forget(ColliderState& gone)
{
    if (gone.number == 0)
        return;
    std::erase_if(s_pendingExits,
                  [&gone](const PendingExit& exit) { return exit.disabled == &gone || exit.receiver == &gone; });
    std::erase_if(s_overlaps, [&gone](const Overlap& pair) { return pair.older == &gone || pair.newer == &gone; });
}
} // namespace engine
