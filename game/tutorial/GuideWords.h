#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Classes.h"
#include "game/tutorial/AbstractGuideCommand.h"
#include "game/tutorial/ITrigger.h"

namespace game {
// Whether a command ends its step. AtOnce: perhaps while it starts, so it stands last in its cell.
enum class Ends { Never, Later, AtOnce };

// A command or trigger as the tutorial's tables name it, with what it takes: "building whole number? flag?". Parameters with
// "?" may be missing. GuideWords.cpp knows all kinds; "goal place" may be followed by what the goal's trigger takes.
struct GuideWord {
    std::string_view name, takes;
    Ends ends = Ends::Never;

    static const GuideWord* Find(std::string_view name); // null when nothing is called so
    static void Add(const GuideWord& word);

    std::vector<std::string> FaultsOf(const Args& params) const; // what the game wouldn't understand
};

// A class becomes a command or trigger of the tables; it gets these arguments.
template <class T, class... A> void AddCommand(const GuideWord& word, A... arguments)
{
    engine::Classes<AbstractGuideCommand>::AddAs<T>(word.name, arguments...);
    GuideWord::Add(word);
}
template <class T, class... A> void AddTrigger(const GuideWord& word, A... arguments)
{
    engine::Classes<ITrigger>::AddAs<T>(word.name, arguments...);
    GuideWord::Add(word);
}
} // namespace game
