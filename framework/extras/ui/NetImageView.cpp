#include "framework/extras/ui/NetImageView.h"

namespace game {
void NetImageView::OnCreate()
{
    if (!m_Image)
        m_Image = object().Find<engine::RawImage>();
    if (m_Image)
        m_Image->SetEnabled(false);
    RequestUpdateImage();
}

void NetImageView::SetImageUrl(std::string address)
{
    if (address == m_Url)
        return;
    m_Url = std::move(address);
    RequestUpdateImage();
}

void NetImageView::RequestUpdateImage()
{
    m_Loader = ResLoader::Allocate("NetImageView"); // cancels the previous request
    if (m_Image && (m_HideWhenLoading || m_Url.empty()))
        m_Image->SetEnabled(false);
    if (m_Url.empty())
        return;
    m_Loader->Add2Load(prefixKey + m_Url, {this, &NetImageView::OnLoaded});
    m_Loader->LoadAsync();
}

void NetImageView::OnLoaded(bool isGood, IRes& res)
{
    if (!m_Image)
        return;
    m_Image->SetEnabled(isGood);
    if (!isGood)
        return;
    m_Image->SetPicture(res.asset<engine::Picture>());
    m_ShowCallback();
}
} // namespace game
