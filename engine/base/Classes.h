#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/base/ClassName.h"
#include "engine/base/Fields.h"
#include "engine/base/Log.h"

namespace engine {
// Maps class names in data to classes. Only classes added here can be created from data. Each folder adds its own in
// one function (RegisterWorldTypes). A name may have a namespace: everything up to the last "." is ignored.
template <class Base> struct Classes {
    template <class... T> static void Add() { (AddAs<T>(ClassName<T>()), ...); }

    // A class may have several names. Each new object gets the arguments that were added with its name.
    template <class T, class... A> static void AddAs(std::string_view name, A... arguments)
    {
        static_assert(std::derived_from<T, Base>);
        makers()[std::string(name)] = [arguments...]() -> std::unique_ptr<Base> {
            return std::make_unique<T>(arguments...);
        };
    }

    static bool isKnown(std::string_view name) { return makers().contains(ShortName(name)); }

    static std::unique_ptr<Base> Create(std::string_view name) // logs an unknown name and returns null
    {
        const auto maker = makers().find(ShortName(name));
        if (maker != makers().end())
            return maker->second();
        WriteLog(LogKind::Error, "no " + std::string(ClassName<Base>()) + " is called \"" + std::string(name) + "\"");
        return nullptr;
    }
private:
    using Makers = std::map<std::string, std::function<std::unique_ptr<Base>()>, std::less<>>;

    static Makers& makers()
    {
        static Makers all;
        return all;
    }
    static std::string_view ShortName(std::string_view name) { return name.substr(name.rfind('.') + 1); }
};
} // namespace engine
