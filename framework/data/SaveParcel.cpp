#include "framework/data/SaveParcel.h"

#include <algorithm>
#include <filesystem>

#include "engine/platform/Files.h"
#include "engine/platform/KeptFile.h"
#include "framework/core/Log.h"

namespace game {
using engine::Files;

static std::string Arrived() { return Files::dataFolder() + "/arrived" + std::string(SaveParcel::ENDING); }
static std::string Before() { return Files::dataFolder() + "/before" + std::string(SaveParcel::ENDING); }

static int SumOf(const SaveParcel& parcel)
{
    std::string all = parcel.key;
    for (const auto& [name, text] : parcel.documents)
        all += name + text;
    return SaveFile::NameHash(all);
}

std::string SaveParcel::Pack(const Kinds& kinds)
{
    SaveParcel parcel{.key = SaveFile::KeyText()};
    for (const Kind& kind : kinds)
        if (std::optional<std::string> bytes = Files::Read(SaveFile::PathOf(kind.document)))
            parcel.documents.emplace(kind.document, std::move(*bytes));
    parcel.sum = SumOf(parcel);
    return engine::WriteJson(parcel);
}

static std::optional<SaveParcel> Open(const std::string& text)
{
    SaveParcel parcel;
    const bool isWhole = engine::CountMembers(text, engine::FieldsOf<SaveParcel>()).known == 3 &&
                         engine::ReadJson(text, parcel) && parcel.sum == SumOf(parcel);
    return isWhole && !parcel.documents.empty() ? std::optional(std::move(parcel)) : std::nullopt;
}

static bool areReadable(const SaveParcel& parcel, const SaveParcel::Kinds& kinds)
{
    return std::ranges::all_of(parcel.documents, [&](const auto& entry) {
        const auto& [name, bytes] = entry;
        const auto kind = std::ranges::find(kinds, name, &SaveParcel::Kind::document);
        const std::optional<std::string> text = SaveFile::Decipher(bytes, parcel.key);
        return kind != kinds.end() && text && kind->isReadable(*text);
    });
}

bool SaveParcel::Bring(const std::string& parcel, const Kinds& kinds)
{
    const std::optional<SaveParcel> opened = Open(parcel);
    return opened && areReadable(*opened, kinds) && Files::Write(Before(), Pack(kinds)) &&
           Files::Write(Arrived(), parcel);
}

std::string SaveParcel::OneBefore() { return Files::Read(Before()).value_or(""); }

// But for damaged ones, which somebody may still mend.
static void ClearSaves()
{
    std::error_code error;
    for (const auto& entry : std::filesystem::directory_iterator(SaveFile::folder(), error))
        if (entry.path().string().find(".bad") == std::string::npos)
            Files::Delete(entry.path().string());
}

// Whatever interrupts this, the next start does it again.
void SaveParcel::Unpack()
{
    if (!Files::Has(Arrived()))
        return;
    const std::optional<SaveParcel> parcel = Open(Files::Read(Arrived()).value_or(""));
    if (!parcel)
        return engine::KeptFile::SetAside(Arrived());
    Log::i("another progress takes the place of the old one");
    ClearSaves();
    bool isWritten = SaveFile::SetKeyText(parcel->key);
    for (const auto& [name, bytes] : parcel->documents)
        isWritten = engine::KeptFile::Write(SaveFile::PathOf(name), bytes) && isWritten;
    if (isWritten)
        Files::Delete(Arrived());
}
} // namespace game
