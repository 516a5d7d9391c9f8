#pragma once
#include <array>
#include <string_view>

#include "game/ids/UnusedConstants.h"

namespace game {
// Constants of the game. Values that designers may tune are in the tables.
struct Define : UnusedConstants {
    // Ids and keys of the settings
    static constexpr int KEY_GUIDE_INDEX = 9;
    static constexpr std::string_view KEY_SHOW_HOMETOWN = "key_hometown_canshow";
    static constexpr std::string_view KEY_SHOW_BATTLE_ENTRANCE = "key_battleentrance_canshow";
    static constexpr std::string_view KEY_SHOW_BATTLE_START = "key_battlestart_canshow";
    static constexpr std::string_view PLAYER_POS_SAVE_KEY = "pp_player_position";

    // Movement, world and layout
    static constexpr float MAX_PLAYER_MOVESPD = 6.8f;
    static constexpr float ROLE_STANDARD_WALK_SPD = 1.5f;
    static constexpr float PLAYER_JOYSTICK_RUN_THRESHOLD = 0.4f;
    static constexpr float WORLD_SCALE = 1.3f;
    static constexpr int LONG_SCREEN_OFFSET_TOP = 60;

    // Economy, limits and durations in seconds
    static constexpr int MAX_FREE_MGR_DAILY = 20;
    static constexpr int UPGRADE_AD_DURATION = 30;
    static constexpr int UPGRADE_AD_DURATION_MAX = 300;
    static constexpr int DAILY_EXTRA_BONUS_LIMIT = 15;
    static constexpr int DAILY_EXTRA_BONUS_DURATION_SEC = 120;
    static constexpr int OFFLINE_MIN_SEC = 300;
    static constexpr int OFFLINE_MAX_SEC = 10800;
    static constexpr float TREE_GROW_TIME = 45.0f;
    static constexpr float TREE_HP = 100; // each blow takes off the tool's strength
    static constexpr int TREE_PIECES = 4;
    static constexpr float BLOW_SECONDS = 0.8f; // between two blows
    static constexpr float SOIL_INTERACTIVE_HOLDTIME = 1.0f;
    static constexpr int BOOST_DURATION_SEC = 120;
    static constexpr int WAREHOUSE_DEFAULT_INIT_CAPACITY = 50;
    static constexpr int GAME_LEVEL_TIME = 90;

    // Map levels and map experience
    static constexpr int MAP_LEVL_MAX = 2;
    static constexpr int MAP_EXP_UNLOCK = 30;
    static constexpr int MAP_EXP_HIRE_MGR = 20;
    static constexpr int MAP_EXP_UP_MGR = 10;

    // Effects
    static constexpr std::string_view EFF_SMOKE = "Pre_Particles10";
    static constexpr std::string_view EFF_RAIN = "Eff_Rain";

    // Duel. Names and descriptions are keys of the language table.
    static constexpr int BATTLE_EQUIP_LVL_MIN = 1;
    static constexpr int BATTLE_EQUIP_LVL_MAX = 99;
    static constexpr int BATTLE_EQUIP_QUALITY_COUNT = 6;
    static constexpr int BATTLE_CHEST_SUPPLY_GEM_COST = 40;
    static constexpr int BATTLE_CHEST_SUPPLY_COUNT = 20;
    static constexpr int BATTLE_BOOST_CHEST_UP_GEM = 600;
    static constexpr int BATTLE_RANK_MAX_COUNT = 50;
    static constexpr std::string_view BATTLE_ATTR_EXTRA_CRIT_NAME = "Battle_crit";
    static constexpr std::string_view BATTLE_ATTR_EXTRA_CRIT_DESC = "Battle_crit_des";
    static constexpr std::string_view BATTLE_ATTR_EXTRA_REC_NAME = "Battle_rec";
    static constexpr std::string_view BATTLE_ATTR_EXTRA_REC_DESC = "Battle_rec_des";
    static constexpr std::string_view BATTLE_ATTR_EXTRA_BOOST_NAME = "Battle_boost";
    static constexpr std::string_view BATTLE_ATTR_EXTRA_BOOST_DESC = "Battle_boost_des";

    // Analytics events
    static constexpr std::string_view ABTEST_GROUP_EVT = "p_abtest_conf";
    static constexpr std::string_view EVT_ENTER_KORVIN_BATTLE = "p_enter_korvinbattle";
    static constexpr std::string_view EVENT_PROMOTION_OPEN = "p_promotion_show";
    static constexpr std::string_view EVENT_PROMOTION_CLICK = "p_promotion_click";
    static constexpr std::string_view EVENT_RECYCKE = "p_recycle_used";
    static constexpr std::string_view EVENT_SIGNIN = "p_signin";
    static constexpr std::string_view EVENT_BUY_IAP = "p_purchase_iap";
    static constexpr std::string_view EVENT_UNLOCK_BUILDING = "p_unlock_building";
    static constexpr std::string_view EVENT_CHOP = "p_cut_tree";
    static constexpr std::string_view EVENT_NOADS_PANEL = "p_noads_panel";
    static constexpr std::string_view EVENT_HIRE_MGR = "p_hire_mgr";
    static constexpr std::string_view EVENT_UPGRADE_MGR = "p_upgrade_mgr";
    static constexpr std::string_view EVENT_RATE_STATE = "p_rate_state";
    static constexpr std::string_view EVENT_TASK_REWARD = "p_task_reward";
    static constexpr std::string_view EVENT_MAP_OPEN = "p_panel_open_map";
    static constexpr std::string_view EVENT_STATS_OPEN = "p_panel_open_stats";
    static constexpr std::string_view EVENT_UPGRADE_OPEN = "p_panel_open_upgrade";
    static constexpr std::string_view EVENT_UPGRADE = "p_upgrade";
    static constexpr std::string_view EVENT_BONUS_RATE = "p_extra_bonus_rate";
    static constexpr std::string_view EVENT_GUIDEMISSION = "p_guideMission";
    static constexpr std::string_view EVENT_MISSION_NUM3 = "p_completeMission_3";
    static constexpr std::string_view EVENT_MISSION_NUM4 = "p_completeMission_4";
    static constexpr std::string_view EVENT_UNLOCK_BUILDING201 = "p_unlockBuilding_201";
    static constexpr std::string_view EVENT_FIRSTINTER = "p_firstInter";
    static constexpr std::string_view EVENT_LEVEL_REWARD = "p_level_reward";

    // Analytics user properties
    static constexpr std::string_view PROP_TOTAL_GET_COIN = "p_total_get_gold";
    static constexpr std::string_view PROP_TOTAL_COST_COIN = "p_total_cost_gold";
    static constexpr std::string_view PROP_TOTAL_GET_GEM = "p_total_get_gem";
    static constexpr std::string_view PROP_TOTAL_COST_GEM = "p_total_cost_gem";
    static constexpr std::string_view PROP_MACHINE_COUNT = "p_machine_count";
    static constexpr std::string_view PROP_CURRENT_COIN = "p_current_gold";
    static constexpr std::string_view PROP_CURRENT_GEM = "p_current_gem";
    static constexpr std::string_view PROP_ZOOM_LEVEL = "p_zoom_level";
    static constexpr std::string_view USER_PROGRESS = "p_user_progress";

    // By manager level: more income in per cent, seconds saved per product, tickets for the next level
    static constexpr std::array<int, 8> MGR_INCOME_ADDS{50, 100, 200, 400, 600, 800, 1000, 1200};
    static constexpr std::array<float, 8> MGR_INCOME_REDUCES{0.1f, 0.2f, 0.3f, 0.35f, 0.4f, 0.42f, 0.44f, 0.46f};
    static constexpr std::array<int, 8> MGR_TICKET_EXPS{1, 2, 4, 8, 16, 32, 64, 128};

    static constexpr std::array<int, 3> MAP_EXP_MAX{3700, 4000, 4300}; // by map
    static constexpr std::array<float, 3> BATTLE_EQUIP_LVL_WEIGHTS{20.0f, 90.0f, 100.0f};
};
} // namespace game
