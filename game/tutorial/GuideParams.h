#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <tuple>
#include <utility>
#include <vector>

#include "framework/Engine.h"
#include "game/ids/Ids.h"
#include "game/ids/ItemTypeEnum.h"
#include "game/ids/Names.h"

namespace game {
class ITrigger;
enum class MaskShape;
struct AskedWidget;
struct UINodeFinder;

// ---- what the tutorial's commands and triggers take, where no type of the game says it yet
struct TextKey {
    std::string key; // of the language tables
};
struct NamedEvent {
    int key = -1; // of two parameters: "EventID,OnClickGuideBtn"
};
struct NamedPanel {
    int key = -1; // the same: "SDKUI,LetterPanel"
};
struct WantedLevel {
    UpgradeId upgrade{};
    int level = 0;
};
enum class SpeakerId : int {}; // as GuideTalkPanel knows them

// A place to lead to, and perhaps what is to be reached there: "Havest,6,OreCoal,1". That ends the step; without it another
// command must.
struct GuideGoal {
    int place = 0;
    std::function<std::unique_ptr<ITrigger>()> reached;
};

// May be missing. Only with it the command ends its step: true, a number above 0, or an event.
template <class T> struct Until : std::optional<T> {};
// The opposite: only without it.
template <class T> struct Unless : std::optional<T> {};

// Reads what stands behind a word of the tables, one parameter after another, and notes what the game doesn't know. A value
// that is missing or unknown stays empty. A new kind of parameter is one more Read.
class GuideParams {
public:
    GuideParams(std::string_view word, const Args& given) : m_word(word), m_given(given) {}

    template <class Values> Values Take() // a tuple of them
    {
        Values values;
        std::apply([this](auto&... value) { (this->Read(value), ...); }, values); // clang looks for it by name
        return values;
    }
    std::vector<std::string> faults() const;
    bool mayEnd() const { return m_mayEnd; } // whether a command that ends its step does so with these, too
private:
    void Read(bool& value);
    void Read(int& value);
    void Read(std::int64_t& value);
    void Read(float& value);
    void Read(std::string& value);
    void Read(Vec3& value); // "0|-90|0"
    void Read(TextKey& value);
    void Read(BuildingId& value);
    void Read(UpgradeId& value);
    void Read(WantedLevel& value);
    void Read(ItemTypeEnum& value);
    void Read(EventID& value);
    void Read(UIID& value);
    void Read(NamedEvent& value);
    void Read(NamedPanel& value);
    void Read(SpeakerId& value);
    void Read(MaskShape& value);
    void Read(UINodeFinder& value);
    void Read(AskedWidget& value);
    void Read(GuideGoal& value);
    template <class T> void Read(std::optional<T>& value)
    {
        T given{};
        m_isOptional = true;
        Read(given);
        m_isOptional = false;
        if (m_isKnown)
            value = std::move(given);
    }
    template <class T> void Read(Until<T>& value)
    {
        Read(static_cast<std::optional<T>&>(value));
        m_mayEnd = (m_endsOnly && m_mayEnd) || (value && *value != T());
        m_endsOnly = true;
    }
    template <class T> void Read(Unless<T>& value)
    {
        Read(static_cast<std::optional<T>&>(value));
        m_mayEnd = !value;
    }
    template <class E> void ReadMember(E& value, std::string_view kind);
    void ReadNamed(int& key, std::string_view kind, bool areEvents);

    const Value& Next(std::string_view kind); // its name in messages
    bool Check(bool isKnown);                 // the last one

    std::string m_word, m_takes;
    std::string_view m_kind;
    const Args& m_given;
    int m_place = 0;
    bool m_isOptional = false, m_isKnown = false, m_isIncomplete = false, m_mayEnd = true, m_endsOnly = false;
    std::vector<std::string> m_faults;
};
} // namespace game
