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
struct WidgetFromCall;
struct UINodeFinder;

// ---- parameter types that only the tutorial's commands and triggers use
struct TextKey {
    std::string key; // of the language tables
};
struct NamedEvent {
    int key = -1; // from two parameters: "EventID,OnClickGuideBtn"
};
struct NamedPanel {
    int key = -1; // from two parameters: "SDKUI,LetterPanel"
};
struct WantedLevel {
    UpgradeId upgrade{};
    int level = 0;
};
enum class SpeakerId : int {}; // the speakers of GuideTalkPanel

// A place to lead to, and optionally a goal to reach there: "Havest,6,OreCoal,1". Reaching it ends the step; without a
// goal another command must end it.
struct GuideGoal {
    int place = 0;
    std::function<std::unique_ptr<ITrigger>()> reached;
};

// An optional parameter. The command ends its step only if it is given: true, a number above 0, or an event.
template <class T> struct EndsIfGiven : std::optional<T> {};
// The opposite: the command ends its step only if it is missing.
template <class T> struct EndsUnlessGiven : std::optional<T> {};

// Reads the parameters of a command or trigger, one after another, and records the unknown ones. A missing or unknown
// value stays empty. To support a new type, add an overload of Read.
class GuideParams {
public:
    GuideParams(std::string_view word, const Args& given) : m_word(word), m_given(given) {}

    template <class Values> Values Take() // Values: a tuple of them
    {
        Values values;
        std::apply([this](auto&... value) { (this->Read(value), ...); }, values); // clang needs the `this`
        return values;
    }
    std::vector<std::string> faults() const;
    bool mayEnd() const { return m_mayEnd; } // whether a command that can end its step does so with these parameters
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
    void Read(WidgetFromCall& value);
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
    template <class T> void Read(EndsIfGiven<T>& value)
    {
        Read(static_cast<std::optional<T>&>(value));
        m_mayEnd = (m_endsOnly && m_mayEnd) || (value && *value != T());
        m_endsOnly = true;
    }
    template <class T> void Read(EndsUnlessGiven<T>& value)
    {
        Read(static_cast<std::optional<T>&>(value));
        m_mayEnd = !value;
    }
    template <class E> void ReadMember(E& value, std::string_view kind);
    void ReadNamed(int& key, std::string_view kind, bool areEvents);

    const Value& Next(std::string_view kind); // kind: its name in messages
    bool Check(bool isKnown);                 // checks the last parameter read

    std::string m_word, m_takes;
    std::string_view m_kind;
    const Args& m_given;
    int m_place = 0;
    bool m_isOptional = false, m_isKnown = false, m_isIncomplete = false, m_mayEnd = true, m_endsOnly = false;
    std::vector<std::string> m_faults;
};
} // namespace game
