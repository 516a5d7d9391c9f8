#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/scene/Template.h"
#include "engine/ui/Text.h"
#include "engine/ui/Ui.h"
#include "framework/ui/FrameworkUi.h"
#include "game/debug/TranslationCheck.h"

namespace game {
namespace {
struct Sign : Component { // a panel whose code fills one of its texts
    COMPONENT(Sign, Component, m_Filled)
public:
    Ref<engine::Text> m_Filled;
};
} // namespace

TEST(TranslationCheck, FindsTextsWithoutTranslation)
{
    engine::StartUi();
    RegisterFrameworkUiTypes();
    engine::Classes<Component>::Add<Sign>();
    const struct {
        std::string_view node, found;
    } cases[] = {
        {R"("text": "Sell logs")", "sign/it"},
        {R"("text": "Sell logs", "components": [ { "class": "AutoTranslation" } ])", "sign/it"},
        {R"("text": "Sell logs", "components": [ { "class": "AutoTranslation", "m_Key": "Any" } ])", ""},
        {R"("text": "(coin) 12K <size=20>x2</size>")", ""},
        {R"("text": "Sell logs", "active": false)", ""},
        {R"("text": "Sell logs", "tag": "Untranslated")", ""},
        {R"("components": [ { "class": "LanguageSwitch" } ], "children": [ { "name": "en", "text": "Sell logs" } ])",
         ""},
    };
    for (const auto& [node, found] : cases) {
        const std::string text = R"({ "name": "sign", "components": [ { "class": "Sign" } ], "children": [
            { "name": "m_Filled", "text": "Sample" }, { "name": "it", )" +
                                 std::string(node) + " } ] }";
        std::string places;
        for (const UntranslatedText& words : FindUntranslatedTexts(engine::ReadTemplate(text, "sign")->original()))
            places += words.place;
        EXPECT_EQ(places, found) << node;
    }
}
} // namespace game
