#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "framework/core/Singleton.h"

namespace game {
// Small persistent values that belong to no save document. They share one setting, "|key:value|key:value", so a key
// can't contain "|" or ":", and a value can't contain "|".
class DataRecord : public TSingleton<DataRecord> {
public:
    static DataRecord& S() { return s_instance ? *s_instance : TSingleton<DataRecord>::S(); }
    static void SetInstance(std::unique_ptr<DataRecord> store) // a store that keeps them elsewhere; null is ignored
    {
        if (store)
            s_instance = std::move(store);
    }
    ~DataRecord() override = default;

    // A custom store overrides these two; the other getters and setters use them.
    virtual std::string GetString(std::string_view key, std::string_view fallback = "") const;
    virtual void SetString(std::string_view key, std::string_view value);

    bool GetBool(std::string_view key, bool fallback = false) const;
    int GetInt(std::string_view key, int fallback = 0) const;
    float GetFloat(std::string_view key, float fallback = 0) const;
    void SetBool(std::string_view key, bool value) { SetString(key, value ? "1" : "0"); }
    void SetInt(std::string_view key, int value) { SetString(key, std::to_string(value)); }
    void SetFloat(std::string_view key, float value);
    void AddInt(std::string_view key, int offset) { SetInt(key, GetInt(key) + offset); }

    virtual void Save(); // never called automatically
    virtual void Reset();
    void OnSingletonInit() override { LoadFromFile(); }
    void LoadFromFile();
private:
    static inline std::unique_ptr<DataRecord> s_instance;

    const std::string* Find(std::string_view key) const;

    std::vector<std::pair<std::string, std::string>> m_DataMap; // in the order of insertion
    bool m_IsMapDirty = false;
};
} // namespace game
