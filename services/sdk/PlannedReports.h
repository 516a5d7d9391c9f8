#pragma once
#include <string_view>

namespace game {
// Names of reports that aren't sent yet, as analytics expects them. The comment on each group says what is missing.
// Names in use are defined where they are sent.
struct PlannedReports {
    // Stages that can be won and lost
    static constexpr std::string_view EVENTID_STARTLEVEL = "Event_StartLevel";
    static constexpr std::string_view EVENTID_OVERLEVEL = "Event_OverLevel";
    static constexpr std::string_view EVENTID_DYING = "Event_Dying";

    // More events from a store
    static constexpr std::string_view SUBSCRIBE_SUCCESS = "s_subscribe_success_pelvane";
    static constexpr std::string_view PURCHASE_FAKE = "s_purchase_fake_pelvane";
    static constexpr std::string_view PURCHASE_CANCEL = "PurchaseCancel_pelvane";
    static constexpr std::string_view PURCHASE_PRODUCT_FAILED = "ProductRequestFailed_pelvane";

    // Daily counts, which s_startapp and s_retention_day already include
    static constexpr std::string_view LOGIN_COUNT_INDAY = "Login_Count_InDay";
    static constexpr std::string_view LOGIN_OUTDAY = "Login_Count_OutDay";
    static constexpr std::string_view LOGIN_DAILY_COUNT = "Login_Daily_Count";
    static constexpr std::string_view LOGIN_DAILY_TIMES = "Login_Daily_Times";
    static constexpr std::string_view HAS_RETENTION = "retention_flag_day1";
    static constexpr std::string_view DAY1_RETENTION = "day1_retention";

    // Details of ads: the revenue of each kind, and results of mixed ones
    static constexpr std::string_view AD_DISPLAY = "ShowAD";
    static constexpr std::string_view S_AD_ERROR = "s_ad_error";
    static constexpr std::string_view S_AD_REVENUE = "s_ad_revenue";
    static constexpr std::string_view S_ADREWARD_CLICK = "s_adreward_click";
    static constexpr std::string_view S_REWARD_VIDEO_REVENUE = "s_rewardvideo_revenue";
    static constexpr std::string_view S_REWARD_INTER_REVENUE = "s_rewardinter_revenue";
    static constexpr std::string_view S_INTER_REVENUE = "s_inter_revenue";
    static constexpr std::string_view S_MIX_VIEW_REVENUE = "s_mix_view_revenue";
    static constexpr std::string_view S_MIX_FULL_SCREEN_REVENUE = "s_mix_full_screen_revenue";
    static constexpr std::string_view MIXVIEW_STATE = "MixViewState";
    static constexpr std::string_view MIXVIEW_VIDEO_IPU = "IPU_MixView";
    static constexpr std::string_view IMPRESSION_MIXVIEW = "Impression_MixView";

    // Ratings, sharing, a heartbeat
    static constexpr std::string_view SHARE_POSTCARD = "Share2Social";
    static constexpr std::string_view S_RATE_STAR = "s_rate_star";
    static constexpr std::string_view S_OPEN_MARKET_RATE = "s_open_market_rate_page";
    static constexpr std::string_view S_LOGGER_INFO = "s_logger_info";
    static constexpr std::string_view S_HEART_BEAT = "s_heart_beat";
    static constexpr std::string_view S_GAMEPLAY_GUIDE_COMPLATE = "s_gameplay_guide_complate";

    // For the attribution service: what players do with ads …
    static constexpr std::string_view TT_AD_SHOW = "ad_show";
    static constexpr std::string_view TT_AD_POSITION = "ad_position";
    static constexpr std::string_view TT_IS_AD_SUCCESS = "is_success";
    static constexpr std::string_view TT_AD_CLICK = "ad_button_click";
    static constexpr std::string_view TT_AD_VIEW = "ad_view";
    static constexpr std::string_view TT_AD_COMPLETE = "is_completed";

    // … and how they become customers.
    static constexpr std::string_view CONVERSIONS[] = {
        "START_APP",      "PAGE_VIEW",    "REGISTER", "VIEW_CONTENT",     "CONSULT",
        "ADD_TO_CART",    "PURCHASE",     "SEARCH",   "ADD_TO_WISHLIST",  "INITIATE_CHECKOUT",
        "COMPLETE_ORDER", "DOWNLOAD_APP", "RATE",     "RESERVATION",      "SHARE",
        "APPLY",          "CLAIM_OFFER",  "NAVIGATE", "PRODUCT_RECOMMEND"};
};

// Events of an ad, as labels for these reports.
struct ADLabelDefine {
    static constexpr std::string_view INIT = "init";
    static constexpr std::string_view LOADED_REQUEST = "load_request";
    static constexpr std::string_view LOADED_SUCCESS = "load_success";
    static constexpr std::string_view LOADED_FAILED = "load_failed";
    static constexpr std::string_view SHOW = "show";
    static constexpr std::string_view IMPRESSION = "impression";
    static constexpr std::string_view CLKICK = "click";
    static constexpr std::string_view REWARD = "reward";
    static constexpr std::string_view ABANDON = "abandon";
};
} // namespace game
