#include "framework/data/AbstractTableModule.h"

#include <algorithm>

#include "framework/core/EventSystem.h"
#include "framework/core/Log.h"
#include "framework/data/LanguageTable.h"
#include "framework/data/TableMgr.h"

namespace game {
void AbstractTableModule::OnCreate()
{
    InitPreLoadTableMetaData();
    Listen(Events::OnLanguageChange, this, &AbstractTableModule::SwitchLanguage);
    TableMgr::S().PreReadAll({this, &AbstractTableModule::HandleTableLoadFinish});
}

void AbstractTableModule::HandleTableLoadFinish()
{
    OnTableLoadFinish();
    m_IsTableLoadFinish = true;
}

void AbstractTableModule::SwitchLanguage()
{
    m_IsTableLoadFinish = false;
    const TDTableMetaData texts = TDLanguageTable::GetLanguageMetaData();
    std::ranges::replace_if(
        TableConfig::preLoadTableArray,
        [&texts](const TDTableMetaData& table) { return table.onParse == texts.onParse; },
        texts); // a later reload of all tables must use this language
    TableMgr::S().ReadAll({texts}, {this, &AbstractTableModule::OnLanguageSwitchLoadFinish});
}

void AbstractTableModule::OnLanguageSwitchLoadFinish()
{
    m_IsTableLoadFinish = true;
    Log::i("OnLanguageSwitchLoadFinish.");
    Send(Events::OnLanguageTableSwitchFinish); // everything that shows texts refreshes on this event
}
} // namespace game
