#include "services/standins/AdCardPanel.h"

#include <cmath>

#include "framework/data/LanguageTable.h"

namespace game {
void AdCardPanel::OnUIInit() { m_BtnDone->onClick.Add({this, &AdCardPanel::HideSelfWithAnim}); }

void AdCardPanel::OnPanelOpen(float seconds, Run<bool> closed)
{
    m_Seconds = seconds;
    m_End = Clock::unscaled() + double(m_Seconds);
    m_Closed = std::move(closed);
    m_IsEarned = false;
    OnFrame(0);
}

void AdCardPanel::OnFrame(float)
{
    const double left = secondsLeft();
    m_IsEarned = m_IsEarned || left <= 0;
    m_BtnDone->object().SetActive(m_IsEarned);
    m_Time->object().parent()->SetActive(!m_IsEarned);
    if (m_IsEarned)
        return;
    m_Time->SetFill(1 - float(left) / m_Seconds);
    m_TxtTime->SetText(TDLanguageTable::GetFormat("Advert_time", int(std::ceil(left))));
}

BackKeyCodeResult AdCardPanel::OnBackKeyDown()
{
    if (m_IsEarned)
        HideSelfWithAnim();
    return BackKeyCodeResult::PROCESS_AND_BLOCK;
}

void AdCardPanel::OnClose()
{
    if (const auto closed = std::exchange(m_Closed, {}))
        closed(m_IsEarned);
}
} // namespace game
