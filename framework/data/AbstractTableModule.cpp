#include "framework/data/AbstractTableModule.h"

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
    TableMgr::S().ReadAll({TDLanguageTable::GetLanguageMetaData()},
                          {this, &AbstractTableModule::OnLanguageSwitchLoadFinish});
}

void AbstractTableModule::OnLanguageSwitchLoadFinish()
{
    m_IsTableLoadFinish = true;
    Log::i("OnLanguageSwitchLoadFinish.");
    Send(Events::OnLanguageTableSwitchFinish); // on which everything that shows texts asks for them again
}
} // namespace game
