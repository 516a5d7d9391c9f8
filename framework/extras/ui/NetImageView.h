#pragma once
#include <string>

#include "engine/ui/Image.h"
#include "framework/data/ResLoader.h"
#include "framework/extras/data/NetRes.h"

namespace game {
// Shows an image from the web, and nothing while it is loading or after a failure.
class NetImageView : public Component {
    COMPONENT(NetImageView, Component, m_Image, m_Url, m_HideWhenLoading)
public:
    std::string prefixKey = NetRes::IMAGE; // selects the kind of resource (ResLoader.h); set it before the address

    const std::string& imageUrl() const { return m_Url; }
    void SetImageUrl(std::string address); // https; "" shows nothing
    void RegisterShowCallback(Run<> call) { m_ShowCallback = std::move(call); }
protected:
    void OnCreate() override;
private:
    void RequestUpdateImage();
    void OnLoaded(bool isGood, IRes& res);

    Maybe<engine::RawImage> m_Image; // by default the one on its object
    std::string m_Url;
    bool m_HideWhenLoading = true; // false: the previous image stays until then
    Pooled<ResLoader> m_Loader;
    Run<> m_ShowCallback;
};
} // namespace game
