#include "engine/physics/Notices.h"

#include <algorithm>
#include <tuple>

#include "engine/physics/Shapes.h"
#include "engine/scene/SceneObject.h"

namespace engine {
namespace {
struct Touching {
    ColliderState* one = nullptr;
    ColliderState* other = nullptr; // the newer one
    bool isOneTold = false, isOtherTold = false;
    bool isEnding = false; // they no longer touch
    bool isOver = false;   // one of them is gone

    auto key() const { return std::tuple(one->number, other->number); }
};
struct Leaving {
    ColliderState* gone = nullptr;
    ColliderState* told = nullptr;
};

std::vector<Touching> s_touching; // sorted, except for those that are over
std::vector<Leaving> s_leaving;   // pending exits from colliders that have been disabled

void Tell(ColliderState& told, unsigned hook, ColliderState& other)
{
    const auto& components = told.collider->object().components();
    for (std::size_t i = 0; i < components.size(); ++i) // a hook may add some
        ComponentClass::SendTrigger(*components[i], hook, *other.collider);
}

void FindTouching(ColliderState& changed, std::vector<Touching>& found)
{
    if (!changed.leaf)
        return;
    const unsigned kinds =
        (changed.isTrigger ? Space::All : Space::Trigger) & (changed.body ? Space::All : Space::Moved);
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
void FollowChanges()
{
    std::erase_if(s_touching, [](const Touching& pair) { return pair.isOver || pair.isEnding; });
    const std::vector<ColliderState*>& changed = Space::changed();
    if (changed.empty())
        return;
    std::vector<Touching> found;
    for (ColliderState* presence : changed)
        FindTouching(*presence, found);
    std::ranges::sort(found, {}, &Touching::key);

    auto fresh = found.begin();
    std::vector<Touching> next;
    next.reserve(s_touching.size() + found.size());
    for (Touching& old : s_touching) {
        for (; fresh != found.end() && fresh->key() < old.key(); ++fresh)
            next.push_back(*fresh);
        const bool isFound = fresh != found.end() && fresh->key() == old.key();
        fresh += isFound;
        old.isEnding = !isFound && (old.one->isChanged || old.other->isChanged);
        next.push_back(old);
    }
    next.insert(next.end(), fresh, found.end());
    s_touching = std::move(next);
    Space::ForgetChanged();
}

void SendLeaving()
{
    const std::size_t count = s_leaving.size(); // hooks may add some for the next step
    for (std::size_t i = 0; i < count; ++i)
        if (const Leaving leaving = s_leaving[i]; leaving.told)
            Tell(*leaving.told, Hook::TriggerExit, *leaving.gone);
    s_leaving.erase(s_leaving.begin(), s_leaving.begin() + std::ptrdiff_t(count));
}

void SendTouching(Touching& pair, bool isEnding)
{
    const auto tell = [&pair, isEnding](ColliderState& told, bool& isTold, ColliderState& other) {
        if (pair.isOver)
            return; // an earlier hook has removed one of them
        const bool wasTold = std::exchange(isTold, !isEnding);
        if (wasTold || !isEnding)
            Tell(told, isEnding ? Hook::TriggerExit : wasTold ? Hook::TriggerStay : Hook::TriggerEnter, other);
    };
    tell(*pair.one, pair.isOneTold, *pair.other);
    tell(*pair.other, pair.isOtherTold, *pair.one);
}
} // namespace

void Notices::Send(float)
{
    Space::SyncMovedColliders();
    FollowChanges();
    SendLeaving();
    for (const bool isEnding : {true, false})
        for (Touching& pair : s_touching)
            if (pair.isEnding == isEnding)
                SendTouching(pair, isEnding);
}

void Notices::Part(ColliderState& hidden)
{
    for (Leaving& leaving : s_leaving)
        if (leaving.told == &hidden)
            leaving.told = nullptr;
    for (Touching& pair : s_touching) {
        if (pair.isOver || (pair.one != &hidden && pair.other != &hidden))
            continue;
        pair.isOver = true;
        const bool isOne = pair.one == &hidden;
        if (isOne ? pair.isOtherTold : pair.isOneTold)
            s_leaving.push_back({&hidden, isOne ? pair.other : pair.one});
    }
}

void Notices::SendLast(ColliderState& dying)
{
    for (std::size_t i = 0; i < s_leaving.size(); ++i)
        if (s_leaving[i].gone == &dying && s_leaving[i].told)
            Tell(*std::exchange(s_leaving[i].told, nullptr), Hook::TriggerExit, dying);
}

void Notices::Forget(ColliderState& gone)
{
    if (gone.number == 0)
        return;
    std::erase_if(s_leaving,
                  [&gone](const Leaving& leaving) { return leaving.gone == &gone || leaving.told == &gone; });
    std::erase_if(s_touching, [&gone](const Touching& pair) { return pair.one == &gone || pair.other == &gone; });
}
} // namespace engine
