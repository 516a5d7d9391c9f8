#include "services/sdk/SDKMgr.h"

#include "framework/core/EventSystem.h"
#include "framework/core/Log.h"
#include "framework/core/ThreadMgr.h"
#include "framework/data/AudioMgr.h"
#include "services/ads/AdValueEvtMgr.h"
#include "services/sdk/DataAnalysisMgr.h"
#include "services/sdk/Permissions.h"
#include "services/sdk/RemoteConfigMgr.h"
#include "services/sdk/SDKEventID.h"
#include "services/sdk/SocialMgr.h"

namespace game {
void SDKMgr::Init()
{
    Log::i("Init[SDKMgr]");
    AudioMgr::S().onStateChange.Add({&DataAnalysisMgr::S(), &DataAnalysisMgr::PushSoundStateChange});
    Listen(Events::OnApplicationFocusChange, this, &SDKMgr::OnFocus);
    SocialMgr::S().Init();
    RemoteConfigMgr::S().StartChecker();
    InitSDKAfterRequestPermission();
}

void SDKMgr::InitSDKAfterRequestPermission()
{
    if (std::exchange(m_PermissionChecked, true))
        return;
    ThreadMgr::S().mainThread().PostAction([] {
        DataAnalysisMgr::S().InitSupplement();
        AdValueEvtMgr::Init();
        Send(Events::OnPemissionCallBack);
        Log::i("Init[SDKMgr] After Permission");
    });
}

void SDKMgr::CheckPermission()
{
    const Run<std::string> goOn(this, &SDKMgr::InitSDKAfterRequestPermission);
    Permissions::RequestPermissions(
        {AndroidPermissionDefine::WRITE_EXTERNAL_STORAGE, AndroidPermissionDefine::ACCESS_COARSE_LOCATION},
        {goOn, goOn, goOn});
    Log::i("Init[SDKMgr] Permissions");
}

void SDKMgr::OnFocus(bool hasFocus)
{
    if (hasFocus && DataAnalysisMgr::S().isAdapterInited())
        DataAnalysisMgr::S().CheckRetention();
}
} // namespace game
