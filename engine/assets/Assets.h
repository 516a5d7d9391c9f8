#pragma once
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/assets/Pack.h"
#include "engine/base/ClassName.h"
#include "engine/base/Fields.h"
#include "engine/base/Log.h"

namespace engine {
// Defines how a type of asset is loaded. Specialise it next to the class:
//     template <> struct AssetKind<Font> {
//         static constexpr std::string_view ENDING = ".ttf";
//         static std::unique_ptr<Font> Load(const AssetFile& file); // null if it is broken, after logging it
//     };
// A type without its own files defines `static std::unique_ptr<T> Load(std::string_view name)` and no ENDING.
template <class T> struct AssetKind;

struct AssetFile {
    std::string name, path, bytes;
};

// A loaded asset. It is const, shared, and stays in memory as long as it is used.
template <class T> class Asset {
public:
    Asset(std::nullptr_t = nullptr) {}
    static Asset Own(std::string name, std::unique_ptr<const T> value) // created at run time, not in the pack
    {
        Asset asset;
        if (value)
            asset.m_entry = std::make_shared<const Entry>(Entry{std::move(name), std::move(value)});
        return asset;
    }

    explicit operator bool() const { return m_entry != nullptr; }
    const T* get() const { return m_entry ? m_entry->value.get() : nullptr; }
    const T& operator*() const
    {
        if (!m_entry)
            throw MissingObject(ClassName<T>());
        return *m_entry->value;
    }
    const T* operator->() const { return &**this; }
    const std::string& name() const
    {
        static const std::string none;
        return m_entry ? m_entry->name : none;
    }
    bool operator==(const Asset& other) const { return m_entry == other.m_entry; }
private:
    friend struct Assets;
    struct Entry {
        std::string name;
        std::unique_ptr<const T> value;
    };

    std::shared_ptr<const Entry> m_entry;
};

namespace detail {
// Logs an error and returns none if the file is missing.
std::optional<AssetFile> ReadAsset(std::string_view name, std::string_view ending, std::string_view kind);
std::string AssetKey(std::string_view name);
void LogMissingAsset(std::string_view name, std::string_view kind);

// Assets that threads have loaded in advance, by file path. Take() transfers ownership.
struct Preloaded {
    static void Put(const std::string& path, const std::type_info& type, std::shared_ptr<void> asset);
    static std::shared_ptr<void> Take(const std::string& path, const std::type_info& type);
    static void Forget(const std::string& path);

    using Make = void (*)(const AssetFile& file);
    static void AddKind(std::string_view ending, Make make);
    static Make KindOf(std::string_view path); // null if this type is only loaded on the main thread
};
} // namespace detail

struct Assets {
    // Loads an asset, or shares it if it is still in use. Unknown and broken ones are logged and give an empty asset.
    template <class T> static Asset<T> Load(std::string_view name)
    {
        static auto& known = *new std::map<std::string, std::weak_ptr<const typename Asset<T>::Entry>>;
        if (name.empty())
            return nullptr;
        Asset<T> asset;
        auto& entry = known[detail::AssetKey(name)];
        asset.m_entry = entry.lock();
        if (asset)
            return asset;
        std::unique_ptr<const T> value;
        if constexpr (requires { AssetKind<T>::ENDING; }) {
            if (const auto ahead = detail::Preloaded::Take(Pack::Find(name, AssetKind<T>::ENDING), typeid(T)))
                value = std::move(*static_cast<std::unique_ptr<T>*>(ahead.get()));
            else if (const auto file = detail::ReadAsset(name, AssetKind<T>::ENDING, ClassName<T>()))
                value = AssetKind<T>::Load(*file);
        } else if (value = AssetKind<T>::Load(name); !value) {
            detail::LogMissingAsset(name, ClassName<T>());
        }
        asset = Asset<T>::Own(std::string(name.substr(name.rfind('/') + 1)), std::move(value));
        known[detail::AssetKey(name)] = asset.m_entry; // loading may have added others
        return asset;
    }

    // For types whose Load only needs the file itself: allows threads to load them in advance.
    template <class... T> static void AllowPreloading()
    {
        (detail::Preloaded::AddKind(AssetKind<T>::ENDING,
                                    [](const AssetFile& file) {
                                        if (std::unique_ptr<T> made = AssetKind<T>::Load(file))
                                            detail::Preloaded::Put(
                                                file.path, typeid(T),
                                                std::make_shared<std::unique_ptr<T>>(std::move(made)));
                                    }),
         ...);
    }
};

template <class T> struct FieldTypeOf<Asset<T>> {
    static const FieldType& Get()
    {
        static const FieldType type = [] {
            FieldType made = detail::Plain<Asset<T>>(FieldKind::Asset);
            made.load = [](void* field, std::string_view name) {
                *static_cast<Asset<T>*>(field) = Assets::Load<T>(name);
                return bool(*static_cast<Asset<T>*>(field));
            };
            made.assetName = [](const void* field) { return static_cast<const Asset<T>*>(field)->name(); };
            return made;
        }();
        return type;
    }
};
} // namespace engine
