#pragma once
#include <memory>
#include <optional>
#include <string>

#include "engine/base/Value.h"
#include "framework/core/Singleton.h"
#include "services/sdk/SocialAdapter.h"

namespace game {
// The total playing time, when to ask the player to rate the game, and sharing it with others.
class SocialMgr : public TSingleton<SocialMgr> {
public:
    void Init(); // call at program start

    float GetGameTotalPlayingTime() const; // seconds
    bool NeedShowRatePanel() const;        // every 20 minutes of play, until the player has agreed
    void RecordOpenRatePanel();
    void RecordShowRatePanel(); // the player has agreed

    void OpenMarketRatePage();
    void OpenMarketDownloadPage(std::string_view identifier); // of another application
    std::string GetMarketDetailPageURL() const { return m_Adapter->GetMarketDetailPageURL(); }

    void ShareTextWithURL(std::string_view title, std::string_view message, std::string_view address);
    static constexpr std::string_view ANDROID_FACEBOOK_PACKAGE = "com.facebook.katana",
                                      ANDROID_INSTAGRAM_PACKAGE = "com.instagram.android",
                                      ANDROID_TWITTER_PACKAGE = "com.twitter.android";
    void ShareTextWithURLByPackage(std::string_view title, std::string_view message, std::string_view address,
                                   std::string_view package); // with this application, if there is a choice
    void ShareImage(std::string_view title, std::string_view file);
    static int GetShareTime(); // how many texts the player has shared
    // A random one of the texts "PREFIX_0", "PREFIX_1" … in social_adapter; "PREFIX_Count" is their number. Prefixes
    // that end with the player's language take precedence. Logs an error and returns nullopt if there are none.
    static std::optional<std::string> GetRandomLanguageConfig(const std::string& prefix);
private:
    void RecordPlayTime(bool isBack);
    void OnShared();

    std::unique_ptr<ISocialAdapter> m_Adapter = std::make_unique<AndroidSocialAdapter>();
    double m_StartRunningSecond = 0; // start of the current stretch of play, on the unscaled clock
};
} // namespace game
