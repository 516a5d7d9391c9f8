#include "services/standins/AdBoxPanel.h"

#include "framework/shelf/ui/LayoutHelpers.h"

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

void AdBoxPanel::OnPanelOpen(const Args& args)
{
    m_Kind = args.Enum<AdKind>(0);
    s_open[m_Kind] = this;
    Put(args.Record<AdBox>(1));
}

void AdBoxPanel::OnClose() { s_open.erase(m_Kind); }

void AdBoxPanel::Put(const AdBox& box)
{
    const auto [corner, opposite] = box.cornersIn(*m_Box->object().parent());
    RectTransformHelper::SetLocatingPoints(*m_Box, corner, opposite);
}
} // namespace game
