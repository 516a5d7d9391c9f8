#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "framework/core/Event.h"
#include "framework/core/Log.h"
#include "game/tutorial/AbstractGuideCommand.h"
#include "game/tutorial/GuideParams.h"
#include "game/tutorial/ITrigger.h"

namespace game {
// The commands or triggers that the tutorial's tables can name.
template <class T> class GuideRegistry {
public:
    using Maker = std::function<std::unique_ptr<T>(GuideParams& params)>;
    static void Add(std::string_view word, Maker make) // the first one with a name wins
    {
        if (!all().emplace(word, std::move(make)).second)
            Log::w("Already Add Creator for :{0}", word);
    }
    static std::unique_ptr<T> Make(std::string_view word, GuideParams& params) // null for an unknown word
    {
        const auto found = all().find(word);
        return found == all().end() ? nullptr : found->second(params);
    }
private:
    static std::map<std::string, Maker, std::less<>>& all()
    {
        static std::map<std::string, Maker, std::less<>> words;
        return words;
    }
};

namespace detail {
template <class Taken> struct TupleTail;
template <class First, class... P> struct TupleTail<std::tuple<First, P...>> {
    using type = std::tuple<P...>;
};
template <class Values, class T, class F>
std::unique_ptr<T> Prepared(std::unique_ptr<T> command, std::string_view word, StepEnds ends, F start,
                            GuideParams& params)
{
    const Values values = params.Take<Values>();
    const StepEnds end = params.mayEnd() ? ends : StepEnds::Never;
    command->Prepare(word, end, [self = command.get(), start, values] {
        std::apply(start, std::tuple_cat(std::tie(*self), values));
    });
    return command;
}
} // namespace detail

// Registers a class as a command for the tables. The parameters of its start function are read from there:
//     AddCommand("PlayAudioCommand", StepEnds::Later, &PlayAudioCommand::OnStart);
// The class is constructed with `arguments`, so several words can share it.
template <class T, class... P, class... A>
void AddCommand(std::string_view word, StepEnds ends, void (T::*start)(P...), A... arguments)
{
    GuideRegistry<AbstractGuideCommand>::Add(word, [word, ends, start, arguments...](GuideParams& params) {
        return detail::Prepared<std::tuple<std::decay_t<P>...>>(std::make_unique<T>(arguments...), word, ends, start,
                                                                params);
    });
}

// Registers a function for the start, and optionally one for the end. `start` gets the command as its first argument.
template <class F>
    requires(!std::is_member_function_pointer_v<F>)
void AddCommand(std::string_view word, StepEnds ends, F start, void (*finish)() = nullptr)
{
    using Values = typename detail::TupleTail<typename detail::Parameters<F>::type>::type;
    GuideRegistry<AbstractGuideCommand>::Add(word, [word, ends, start, finish](GuideParams& params) {
        return detail::Prepared<Values>(std::make_unique<SimpleCommand>(finish), word, ends, start, params);
    });
}
} // namespace game
