#pragma once
#include "framework/core/Event.h"

namespace game {
// A panel and the types of its values; optional ones at the end may be left out. The game's own panels are declared in
// game/ids/panels. Tables that name a panel pass Args or nothing; missing values then read as false, 0, "" or absent.
template <class... V> struct Panel {
    Key key;

    constexpr operator Key() const { return key; }
    constexpr explicit operator int() const { return key.value; }
    template <class... A> Args With(const A&... values) const
    {
        static_assert(ArgumentsFor<std::tuple<A...>, V...>, "this isn't what the panel opens with");
        return detail::Pack<std::tuple<V...>>(std::index_sequence_for<A...>(), values...);
    }
};

namespace detail {
template <class Kind, class Declared> class Opened;
template <class Kind, class... V> class Opened<Kind, const Panel<V...>> : public Kind {
protected:
    using Kind::OnPanelOpen;
    virtual void OnPanelOpen(V... values) = 0;
private:
    void OpenWith(const Args& args) override
    {
        const auto open = [this](V... values) { OnPanelOpen(std::move(values)...); };
        ListenerAdapter<0, decltype(open)>{open}(this, 0, args);
    }
};
} // namespace detail

// Base class of panels that open with values: OnPanelOpen receives all of them.
//     class TaskRewardPanel : public PanelOf<Panels::TaskRewardPanel, DialogPanel>
template <const auto& PANEL, class Kind> using PanelOf = detail::Opened<Kind, std::remove_reference_t<decltype(PANEL)>>;
} // namespace game
