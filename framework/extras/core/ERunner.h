#pragma once
#include <exception>

#include "framework/Engine.h"

namespace game {
// Runs callbacks that may fail or be missing.
struct ERunner {
    template <class... A> static bool Run(const engine::Callback<A...>& call, std::type_identity_t<A>... arguments)
    {
        return Guard("a callback", [&] { Call(call, std::forward<A>(arguments)...); });
    }
    // The same without a log line: `fault` receives the exception, or null on success.
    template <class... A>
    static bool Run(std::exception_ptr& fault, const engine::Callback<A...>& call, std::type_identity_t<A>... arguments)
    {
        fault = nullptr;
        try {
            Call(call, std::forward<A>(arguments)...);
        } catch (...) {
            fault = std::current_exception();
        }
        return !fault;
    }
private:
    template <class... A> static void Call(const engine::Callback<A...>& call, std::type_identity_t<A>... arguments)
    {
        if (!call)
            throw engine::MissingObject("callback");
        call(std::forward<A>(arguments)...);
    }
};
} // namespace game
