#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/base/Json.h"
#include "framework/data/SaveFile.h"

namespace game {
// All progress in one file, for another device: the documents as they lie here, and the key texts that open them. One that
// has come from elsewhere waits in the data folder and takes the place of the old progress before the next start reads it.
struct SaveParcel {
    static constexpr std::string_view ENDING = ".tidewood";

    struct Kind {
        std::string_view document;
        bool (*isReadable)(const std::string& text);
    };
    using Kinds = std::vector<Kind>;
    template <class... T> static Kinds Of() { return {{engine::ClassName<T>(), &isReadable<T>}...}; }

    std::string key;
    std::map<std::string, std::string> documents; // by name
    int sum = 0;
    RECORD(SaveParcel, key, documents, sum)

    static std::string Pack(const Kinds& kinds); // what was saved last
    // The progress that it holds is going to replace this one, which becomes the one before. False when a document in it
    // can't be read.
    static bool Bring(const std::string& parcel, const Kinds& kinds);
    static std::string OneBefore(); // the parcel of what was replaced last; "" when there is none
    static void Unpack();           // at a start: what has been brought, if anything
private:
    template <class T> static bool isReadable(const std::string& text)
    {
        T document;
        return SaveFile::isOwn(text, engine::FieldsOf<T>()) && engine::ReadJson(text, document);
    }
};
} // namespace game
