#include "game/screens/Progress.h"

#include "engine/host/Engine.h"
#include "engine/platform/Device.h"
#include "engine/platform/TransferFile.h"
#include "engine/scene/Routine.h"
#include "framework/data/AutoSaveMgr.h"
#include "framework/data/LanguageTable.h"
#include "framework/data/SaveExport.h"
#include "framework/extras/ui/MsgBox.h"
#include "framework/ui/UIMgr.h"
#include "game/records/BattleData.h"
#include "game/records/GameData.h"
#include "game/records/HometownData.h"
#include "game/records/WorldData.h"

namespace game {
using engine::TransferFile;

static const SaveExport::Contents CONTENTS = SaveExport::Of<GameData, WorldData, HometownData, BattleData>();

static void ShowMessage(std::string_view key, const std::string& value)
{
    MsgBox{.m_Title = TDLanguageTable::Get("Progress_title"),
           .m_Context = TDLanguageTable::GetFormat(key, value),
           .m_UIStyle = MsgBoxUIStyle::S_Title_Context_OK}
        .Show();
}

void Progress::Export()
{
    AutoSaveMgr::S().SaveNow();
    const std::string name = std::string(engine::Device::APP_NAME) + " " + Clock::now().Text("yyyy-MM-dd HH.mm.ss");
    const std::string place = TransferFile::folder();
    if (!TransferFile::Export({name + std::string(SaveExport::ENDING), SaveExport::Create(CONTENTS)}))
        ShowMessage("Progress_failed", place);
    else if (!TransferFile::asksForPlace())
        ShowMessage(place.empty() ? "Progress_given" : "Progress_lies", place);
}

// Saves the current progress first, so that the player can return to it.
static void Replace(const std::string& exported)
{
    AutoSaveMgr::S().SaveNow();
    if (SaveExport::ScheduleImport(exported, CONTENTS))
        engine::Engine::Restart();
    else
        ShowMessage("Progress_broken", "");
}

// Attached to UIMgr, so it keeps waiting for the player's choice even if panels are closed meanwhile.
static engine::Routine AskForFile(UIMgr&)
{
    std::optional<TransferFile> file;
    TransferFile::RequestImport(std::string(SaveExport::ENDING));
    const std::function<bool()> isChosen = [&file] { return (file = TransferFile::TakeImported()).has_value(); };
    co_await engine::Until(isChosen);
    if (file->name.empty())
        ShowMessage("Progress_none", TransferFile::folder());
    else
        MsgBox{.m_Title = TDLanguageTable::Get("Progress_title"),
               .m_Context = TDLanguageTable::GetFormat("Progress_ask", file->name),
               .m_OkListener = Run<>::Always([bytes = file->bytes] { Replace(bytes); })}
            .Show();
}

void Progress::ApplyImport() { SaveExport::ApplyImport(CONTENTS); }

void Progress::OfferRestore()
{
    const std::string before = SaveExport::Previous();
    if (before.empty())
        return;
    MsgBox{.m_Title = TDLanguageTable::Get("Progress_title"),
           .m_Context = TDLanguageTable::Get("Progress_old"),
           .m_OkListener = Run<>::Always([before] { Replace(before); })}
        .Show();
}

void Progress::Open()
{
    if (SaveExport::Previous().empty())
        return (void)AskForFile(UIMgr::S());
    MsgBox{.m_Title = TDLanguageTable::Get("Progress_title"),
           .m_Context = TDLanguageTable::Get("Progress_which"),
           .m_OKButtonTitle = TDLanguageTable::Get("Progress_open"),
           .m_CancelButtonTitle = TDLanguageTable::Get("Progress_back"),
           .m_OkListener = [] { AskForFile(UIMgr::S()); },
           .m_CancelListener = Run<>::Always(&Progress::OfferRestore),
           .m_BackKeyCancels = false}
        .Show();
}
} // namespace game
