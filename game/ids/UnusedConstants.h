#pragma once
#include <array>
#include <string_view>

namespace game {
// Constants that aren't used yet, grouped by the feature they are for. Move them to Define once they are used.
struct UnusedConstants {
    // Tools that are bought one by one, and pets
    static constexpr int TOOL_AXE_ID = 3001;
    static constexpr int TOOL_Sickle_ID = 3002;
    static constexpr int TOOL_Pickaxe_ID = 3003;
    static constexpr int TOOL_FishPole_ID = 3004;
    static constexpr int PET_DOG = 4001;
    static constexpr int PET_CAT = 4002;
    static constexpr int PET_TIME = 180;

    // Land that opens square by square
    static constexpr int GRID_LAND_MAX_LEN = 10000;
    static constexpr int GRID_LAND_SIZE = 1;
    static constexpr std::string_view UNLOCK_SMALL_LAND = "Pre_Gizmos3";

    // Harvest games on a plot, against the clock
    static constexpr int ACT_PROGRESS_READY_TIME = 3;
    static constexpr int ACT_PROGRESS_GAMING_TIME = 30;
    static constexpr int ACT_ENTER_CD = 480;
    static constexpr int ACT_LAND_DAILY_LIMIT = 5;
    static constexpr std::array<int, 3> ACT_PROGRESS_GAMING_COUNT_NEEDS{300, 500, 600};

    // An order board, and people who bring orders
    static constexpr int ORDER_BOARD_COUNT_LIMIT = 7;
    static constexpr int ORDER_COUNT_LOW_LEVEL_LIMIT = 4;
    static constexpr int ORDER_COUNT_HIGH_LEVEL_LIMIT = 6;
    static constexpr int ORDER_COUNT_SP_LIMIT = 4;
    static constexpr int ORDER_CD_TIME_BOAT = 240;
    static constexpr int ORDER_BOAT_DAILY_LIMIT = 6;
    static constexpr int ORDER_MAN_AREA_LIMIT = 2;
    static constexpr int ORDER_MAN_DAILY_LIMIT = 15;
    static constexpr int ORDER_CD_TIME_MAN = 150;
    static constexpr std::array<int, 6> ORDER_BOARD_UNLOCK_LEVEL{1, 2, 3, 5, 6, 7};
    static constexpr std::string_view EVENT_ORDER_COMPLETE = "p_complate_order";

    // Animals, fields that are seeded and watered by hand, and books about all of them
    static constexpr int ZOO_GROW_TIME = 150;
    static constexpr std::string_view ZOO_EMP = "EmpZooFarmer";
    static constexpr float SOIL_SEED_EFF_TIME = 0.55f;
    static constexpr float SOIL_WATER_EFF_TIME = 0.2f;
    static constexpr std::string_view SOIL_EMP = "EmpFarmer";
    static constexpr std::string_view SOIL_EMP_SHOWBTN = "SoilEmpShowBtn";
    static constexpr std::string_view SOIL_SUROUND = "SoilMound";
    static constexpr std::string_view TAG_ROLE_Trigger = "FarmerRoleTrigger";
    static constexpr std::string_view EVENT_END_HARVEST = "p_harvest_crops";
    static constexpr int MAX_BOOKSOIL_NUM = 36;
    static constexpr int MAX_BOOKANIMAL_NUM = 12;
    static constexpr int MAX_BOOKFISH_NUM = 21;

    // Golden trees and rocks, and boosts that the shop gives away
    static constexpr int GOLDEN_WOOD_START = 4;
    static constexpr int GOLDEN_WOOD_INTERVAL = 30;
    static constexpr int GOLDEN_ROCK_START = 4;
    static constexpr int GOLDEN_ROCK_INTERVAL = 30;
    static constexpr int SHOPGIFT_RAIN_OEPN = 2;
    static constexpr int SHOPGIFT_DONKEY_OEPN = 1;
    static constexpr int SHOPGIFT_HIRE_OEPN = 1;
    static constexpr int PLAYER_EXTRA_BAG = 100;
    static constexpr std::string_view EVENT_BUFF_DROP = "p_drop_ad_buff";

    // Decorations, a city that earns coins, and the house in it
    static constexpr int DECO_BUILDING_TIME = 480;
    static constexpr int CITY_COIN_INTVAL = 30;
    static constexpr std::string_view HOUSE_TRIGGER_POP = "HouseTriggerPop";
    static constexpr std::string_view EVENT_UP_HOUSE = "p_upgrade_house";
    static constexpr std::string_view EVENT_GETPROP_HOSUE = "p_getprop_house";

    // Mini-games, and their rewards in steps
    static constexpr std::string_view EVENT_ENTER_MINIGAME = "p_enter_mini_game";
    static constexpr std::string_view EVENT_EXIT_MINIGAME = "p_exit_mini_game";
    static constexpr std::array<int, 4> COIN_REWARD_THRESHOLD{0, 5, 9, 12};
    static constexpr std::array<int, 4> COIN_REWARD{400, 800, 1000, 1200};

    // Workers who get tired, and questions to the player
    static constexpr int EMP_RECOVER_TIME = 2;
    static constexpr int QUESTION_REWARDID = 1016;

    // Visuals that other templates have replaced
    static constexpr std::string_view TEMPLATE_DROPCOIN = "Pre_Money1";
    static constexpr std::string_view TEMPLATE_DROPGEM = "Pre_Money2";
    static constexpr std::string_view EFF_BUILDING = "BuildSmokeHammer";
    static constexpr std::string_view EFF_SMILE = "Pre_Particles9";
    static constexpr std::array<std::string_view, 6> UI_BG_CIRCLE{"PopBubble_qp-16", "PopBubble_qp-17",
                                                                  "PopBubble_qp-18", "PopBubble_qp-19",
                                                                  "PopBubble_qp-20", "PopBubble_qp-21"};

    // Analytics events that nobody evaluates yet
    static constexpr std::string_view EVENT_FUN_UNLOCK = "p_unlock_func";
    static constexpr std::string_view EVENT_PANEL_STATE = "s_ui_panel_state";
    static constexpr std::string_view EVENT_BUTTON_CLICK = "s_ui_button_click";
    static constexpr std::string_view EVENT_SELL_PROP = "p_sell";
    static constexpr std::string_view EVENT_PICKUP = "p_pick_up";
    static constexpr std::string_view EVENT_STOCKIN = "p_stock";
    static constexpr std::string_view ABTEST_GROUP_PROP = "p_abgroup_camdis";

    // Obsolete: tables, records and types define these now
    static constexpr int PLAYER_ROLE_ID = 1;
    static constexpr std::string_view KEY_IAP_GIFTBAG = "key_has_purchased_bag";
    static constexpr int LONG_SCREEN_OFFSET_BOTTOM = 15;
    static constexpr int MAX_SIGN_DAY = 8;
    static constexpr int OFFLINE_MIN_MINU = 5;
    static constexpr int OFFLINE_MAX_MINU = 30;
    static constexpr int OFFLINE_RATE_MUTI = 50;
    static constexpr float OFF_COIN_RATE = 15.0f;
    static constexpr float VEHICLE_DEFAULT_CD = 32.0f;
    static constexpr int VEHICLE_HOUSE_STORE_COUNT = 20;
    static constexpr float FACTORY_BASE_DURATION = 5.0f;
    static constexpr float FACTORY_BASE_SPD = 500.0f;
    static constexpr int INTER_AD_COMMON_CD = 30;
    static constexpr int REWARD_AD_FREE_CD = 30;
    static constexpr std::string_view RC_Inter_Open = "rc_inter_open";
    static constexpr std::string_view RC_Inter_CD = "rc_inter_cd";
    static constexpr int PLAYER_PACK_MAXNUM = -1; // no limit
    static constexpr int EMP_PACK_MAXNUM = 20;
    static constexpr int BOX_COIN_RATE = 1;
    static constexpr int MAP_EXP_UPGRADE_EFFICIENCY = 2;
    static constexpr int MAP_EXP_UPGRADE_COMMON = 10;
    static constexpr std::array<std::string_view, 2> BATTLE_UNLOCK_MAP_NAME{"Map_name1", "Map_name2"};
};
} // namespace game
