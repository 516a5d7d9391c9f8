#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/base/Json.h"
#include "framework/data/SaveFile.h"

namespace game {
// All progress in one file, for another device: the documents as they lie here, the key texts that open them, and those
// settings that hold purchases. One that has come from elsewhere waits in the data folder and takes the place of the old
// progress before the next start reads it. Purchases are added to those of the device.
struct SaveParcel {
    static constexpr std::string_view ENDING = ".tidewood";

    struct Kind {
        std::string_view document;
        bool (*isReadable)(const std::string& text);
    };
    using Names = std::vector<std::string_view>; // of settings, or their beginnings
    struct Contents {
        std::vector<Kind> documents;
        Names purchases;
    };
    template <class... T> static Contents Of(Names purchases = {})
    {
        return {{{engine::ClassName<T>(), &isReadable<T>}...}, std::move(purchases)};
    }

    std::string key;
    std::map<std::string, std::string> documents; // by name
    std::map<std::string, int> purchases;         // settings: how often, or whether
    std::map<std::string, std::string> until;     // when
    int sum = 0, purchaseSum = 0; // of key and documents, which is all that older versions know; the rest
    RECORD(SaveParcel, key, documents, purchases, until, sum, purchaseSum)
    // One version counts what it finds under its names into the one sum, so they aren't written any more.
    static constexpr std::pair<std::string_view, std::string_view> ALIASES[] = {
        {"bought", "purchases"}, {"lasts", "until"}, {"boughtSum", "purchaseSum"}};

    static std::string Pack(const Contents& contents); // what was saved last
    // The progress that it holds is going to replace this one, which becomes the one before. False when a document in it
    // can't be read.
    static bool Bring(const std::string& parcel, const Contents& contents);
    static std::string OneBefore();             // the parcel of what was replaced last; "" when there is none
    static void Unpack(const Names& purchases); // at a start: what has been brought, if anything
private:
    template <class T> static bool isReadable(const std::string& text)
    {
        T document;
        return SaveFile::isOwn(text, engine::FieldsOf<T>()) && engine::ReadJson(text, document);
    }
};
} // namespace game
