#pragma once
#include <string>

#include "engine/assets/Assets.h"

namespace game {
struct NetText {
    std::string text;
};

// What comes from outside the pack, for every ResLoader that loads asynchronously:
//     "NetImage:https://…"     an Asset<Picture>
//     "NetText:https://…"      an Asset<NetText>
//     "LocalMusic:FILE.ogg"    an Asset<AudioClip>, from the player's data folder
// All who ask for one name share one download, which is forgotten with the last of them. To be offline is normal: then
// the listeners hear of a failure, and the log has a line of information.
struct NetRes {
    static constexpr const char *IMAGE = "NetImage:", *TEXT = "NetText:", *LOCAL_AUDIO = "LocalMusic:";
    static constexpr int MOST_PIXELS = 2048 * 2048;

    static void RegisterKinds();
};
} // namespace game

template <> struct engine::AssetKind<game::NetText> { // never in the pack
    static std::unique_ptr<game::NetText> Load(std::string_view) { return nullptr; }
};
