#include "framework/data/SaveParcel.h"

#include <algorithm>
#include <filesystem>

#include "engine/base/DateTime.h"
#include "engine/platform/Files.h"
#include "engine/platform/KeptFile.h"
#include "engine/platform/Settings.h"
#include "framework/core/Log.h"

namespace game {
using engine::Files, engine::Settings;

static std::string Arrived() { return Files::dataFolder() + "/arrived" + std::string(SaveParcel::ENDING); }
static std::string Before() { return Files::dataFolder() + "/before" + std::string(SaveParcel::ENDING); }

static std::string ProgressIn(const SaveParcel& parcel)
{
    std::string all = parcel.key;
    for (const auto& [name, text] : parcel.documents)
        all += name + text;
    return all;
}

static std::string PurchasesIn(const SaveParcel& parcel)
{
    std::string all;
    for (const auto& [setting, count] : parcel.purchases)
        all += setting + std::to_string(count);
    for (const auto& [setting, date] : parcel.until)
        all += setting + date;
    return all;
}

// The first versions know no purchases, and those after them had one sum for all.
static bool isWhole(const SaveParcel& parcel)
{
    if (parcel.purchaseSum == 0)
        return parcel.sum == SaveFile::NameHash(ProgressIn(parcel) + PurchasesIn(parcel));
    return parcel.sum == SaveFile::NameHash(ProgressIn(parcel)) &&
           parcel.purchaseSum == SaveFile::NameHash(PurchasesIn(parcel));
}

static bool isPurchase(const std::string& setting, const SaveParcel::Names& purchases)
{
    return std::ranges::any_of(purchases, [&](std::string_view begin) { return setting.starts_with(begin); });
}

static void AddPurchases(SaveParcel& parcel, const SaveParcel::Names& purchases)
{
    for (const std::string& setting : Settings::Keys())
        if (const std::string date = Settings::Text(setting); !isPurchase(setting, purchases))
            continue;
        else if (date.empty())
            parcel.purchases.emplace(setting, Settings::Int(setting));
        else
            parcel.until.emplace(setting, date);
}

// Whoever has bought something on both devices loses neither.
static void TakePurchases(const SaveParcel& parcel, const SaveParcel::Names& purchases)
{
    for (const auto& [setting, count] : parcel.purchases)
        if (isPurchase(setting, purchases) && count > Settings::Int(setting))
            Settings::Set(setting, count);
    for (const auto& [setting, date] : parcel.until)
        if (isPurchase(setting, purchases) &&
            engine::DateTime::Parse(Settings::Text(setting)) < engine::DateTime::Parse(date))
            Settings::Set(setting, date);
}

std::string SaveParcel::Pack(const Contents& contents)
{
    SaveParcel parcel{.key = SaveFile::KeyText()};
    for (const Kind& kind : contents.documents)
        if (std::optional<std::string> bytes = Files::Read(SaveFile::PathOf(kind.document)))
            parcel.documents.emplace(kind.document, std::move(*bytes));
    AddPurchases(parcel, contents.purchases);
    parcel.sum = SaveFile::NameHash(ProgressIn(parcel));
    parcel.purchaseSum = SaveFile::NameHash(PurchasesIn(parcel));
    return engine::WriteJson(parcel);
}

static std::optional<SaveParcel> Open(const std::string& text)
{
    SaveParcel parcel;
    const bool isSound =
        engine::CountMembers(text, engine::FieldsOf<SaveParcel>()).known >= 3 && // older ones hold no purchases
        engine::ReadJson(text, parcel) && isWhole(parcel);
    return isSound && !parcel.documents.empty() ? std::optional(std::move(parcel)) : std::nullopt;
}

static bool areReadable(const SaveParcel& parcel, const std::vector<SaveParcel::Kind>& kinds)
{
    return std::ranges::all_of(parcel.documents, [&](const auto& entry) {
        const auto& [name, bytes] = entry;
        const auto kind = std::ranges::find(kinds, name, &SaveParcel::Kind::document);
        const std::optional<std::string> text = SaveFile::Decipher(bytes, parcel.key);
        return kind != kinds.end() && text && kind->isReadable(*text);
    });
}

bool SaveParcel::Bring(const std::string& parcel, const Contents& contents)
{
    const std::optional<SaveParcel> opened = Open(parcel);
    return opened && areReadable(*opened, contents.documents) && Files::Write(Before(), Pack(contents)) &&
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
void SaveParcel::Unpack(const Names& purchases)
{
    if (!Files::Has(Arrived()))
        return;
    const std::optional<SaveParcel> parcel = Open(Files::Read(Arrived()).value_or(""));
    if (!parcel)
        return engine::KeptFile::SetAside(Arrived());
    Log::i("another progress takes the place of the old one");
    TakePurchases(*parcel, purchases);
    ClearSaves();
    bool isWritten = Settings::SaveNow() && SaveFile::SetKeyText(parcel->key);
    for (const auto& [name, bytes] : parcel->documents)
        isWritten = engine::KeptFile::Write(SaveFile::PathOf(name), bytes) && isWritten;
    if (isWritten)
        Files::Delete(Arrived());
}
} // namespace game
