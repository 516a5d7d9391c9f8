#pragma once
#include <string>
#include <string_view>

#include "framework/data/Table.h"
#include "services/sdk/SDKAdapter.h"

namespace game {
// Texts for sharing the game, and a platform's names for its leaderboards.
struct TDSocialAdapter {
    static constexpr std::string_view FILE = "social_adapter";
    std::string id, param1, param2;
    ROW(TDSocialAdapter, id, param1, param2)
};
using TDSocialAdapterTable = Table<TDSocialAdapter>;

// Features of the platform outside the game: sharing it, and its page in the store.
class ISocialAdapter : public AbstractSDKAdapter {
public:
    virtual bool supportShare2Social() const { return false; }
    virtual std::string GetMarketDetailPageURL() const { return ""; }
    virtual void OpenMarketDownloadPage(std::string_view) {} // of the application with this identifier
    virtual void ShareTextWithURL(std::string_view, std::string_view, std::string_view) {} // title, message, address
    virtual void ShareTextWithURLByPackage(std::string_view title, std::string_view message, std::string_view address,
                                           std::string_view /*package*/) // with this application
    {
        ShareTextWithURL(title, message, address);
    }
    virtual void ShareImage(std::string_view, std::string_view) {} // title, file
};

class AndroidSocialAdapter : public ISocialAdapter {
public:
    bool supportShare2Social() const override { return true; }
    std::string GetMarketDetailPageURL() const override;
    void OpenMarketDownloadPage(std::string_view identifier) override;
    void ShareTextWithURL(std::string_view title, std::string_view message, std::string_view address) override;
    void ShareImage(std::string_view title, std::string_view file) override;
};
} // namespace game
