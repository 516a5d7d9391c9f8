#pragma once
#include <string>

#include "engine/ui/Image.h"
#include "framework/data/ResLoader.h"
#include "framework/shelf/data/NetRes.h"

namespace game {
// Shows a picture from the network; nothing while it is on its way or doesn't come.
class NetImageView : public Component {
    COMPONENT(NetImageView, Component, m_Image, m_Url, m_HideWhenLoading)
public:
    std::string prefixKey = NetRes::IMAGE; // before the next address: who brings it (ResLoader.h)

    const std::string& imageUrl() const { return m_Url; }
    void SetImageUrl(std::string address); // https; "" shows nothing
    void RegisterShowCallback(Run<> call) { m_ShowCallback = std::move(call); }
protected:
    void OnCreate() override;
private:
    void RequestUpdateImage();
    void OnLoaded(bool isGood, IRes& res);

    Maybe<engine::RawImage> m_Image; // its own, unless another is named
    std::string m_Url;
    bool m_HideWhenLoading = true; // false: what was shown before stays until then
    Pooled<ResLoader> m_Loader;
    Run<> m_ShowCallback;
};
} // namespace game
