#pragma once
#include <memory>
#include <optional>
#include <string>

#include "engine/base/Value.h"
#include "framework/core/Singleton.h"
#include "services/sdk/SocialAdapter.h"

namespace game {
// How long the player has played in all, whether he was asked for his opinion of the game lately, and how he tells others
// of it.
class SocialMgr : public TSingleton<SocialMgr> {
public:
    void Init(); // with the program

    float GetGameTotalPlayingTime() const; // seconds
    bool NeedShowRatePanel() const;        // every 20 minutes of play, until he has said yes
    void RecordOpenRatePanel();
    void RecordShowRatePanel(); // he has said yes

    void OpenMarketRatePage();
    void OpenMarketDownloadPage(std::string_view identifier); // of another application
    std::string GetMarketDetailPageURL() const { return m_Adapter->GetMarketDetailPageURL(); }

    void ShareTextWithURL(std::string_view title, std::string_view message, std::string_view address);
    static constexpr std::string_view ANDROID_FACEBOOK_PACKAGE = "com.facebook.katana",
                                      ANDROID_INSTAGRAM_PACKAGE = "com.instagram.android",
                                      ANDROID_TWITTER_PACKAGE = "com.twitter.android";
    void ShareTextWithURLByPackage(std::string_view title, std::string_view message, std::string_view address,
                                   std::string_view package); // by this application, where there is a choice
    void ShareImage(std::string_view title, std::string_view file);
    static int GetShareTime(); // how many texts he has shared
    // One of the texts "PREFIX_0", "PREFIX_1" … in social_adapter; "PREFIX_Count" says how many. Those whose prefix ends
    // with the player's language come first. None, and an error, when there are none.
    static std::optional<std::string> GetRandomLanguageConfig(const std::string& prefix);
private:
    void NoteTime(bool isBack);
    void OnShared();

    std::unique_ptr<ISocialAdapter> m_Adapter = std::make_unique<AndroidSocialAdapter>();
    double m_StartRunningSecond = 0; // of the current stretch, by the real clock
};
} // namespace game
