#include "services/standins/AdBoxPanel.h"

#include "framework/extras/ui/LayoutHelpers.h"

namespace game {
void AdBoxPanel::Place(AdKind kind, const AdBox& box)
{
    if (const Ref<AdBoxPanel> panel = s_open[kind])
        panel->Put(box);
}

void AdBoxPanel::Hide(AdKind kind)
{
    if (const Ref<AdBoxPanel> panel = s_open[kind])
        panel->CloseSelfPanel();
}

void AdBoxPanel::OnPanelOpen(AdKind kind, AdBox box)
{
    m_Kind = kind;
    s_open[m_Kind] = this;
    Put(box);
}

void AdBoxPanel::OnClose() { s_open.erase(m_Kind); }

void AdBoxPanel::Put(const AdBox& box)
{
    const auto [corner, opposite] = box.cornersIn(*m_Box->object().parent());
    RectTransformHelper::SetLocatingPoints(*m_Box, corner, opposite);
}
} // namespace game
