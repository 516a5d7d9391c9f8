#pragma once
#include <functional>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

#include "framework/Engine.h"

namespace game {
enum class AdKind { Interstitial = 1, RewardVideo }; // as the ad tables number them
enum class AdEvent { LoadFail, Loaded, ShowFail, ShowSuccess, Click, Close, CloseRewarded }; // ShowFail ends it, too

// What the publisher's library does for the game. It answers at the start of a later frame, one answer after the other,
// whatever thread they come from; the listener set last hears them.
class PublisherSdk : public Object {
public:
    static PublisherSdk& S(); // the one of this build

    Run<AdKind, AdEvent> onAdEvent;

    virtual void LoadAd(AdKind kind) = 0; // answers Loaded or LoadFail
    virtual bool isAdReady(AdKind kind) const = 0;
    virtual void ShowAd(AdKind kind,
                        std::string_view scene = {}) = 0; // answers ShowFail, or ShowSuccess and one of the two Closes
    virtual void ShowBanner(bool isShown) = 0;            // a strip along the lower edge
protected:
    void Answer(std::function<void()> answer); // from any thread
private:
    void DeliverAnswers();

    std::mutex m_lock;
    std::vector<std::function<void()>> m_answers;
};
} // namespace game
