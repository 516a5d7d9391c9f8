#pragma once
#include <string>

#include "engine/assets/Assets.h"

namespace game {
struct NetText {
    std::string text;
};

// Resources from outside the pack, for every ResLoader that loads asynchronously:
//     "NetImage:https://…"     an Asset<Picture>
//     "NetText:https://…"      an Asset<NetText>
//     "LocalMusic:FILE.ogg"    an Asset<AudioClip>, from the player's data folder
// Requests for the same name share one download, which is dropped with the last of them. Being offline is normal: the
// listeners receive a failure, and the log contains no warning.
struct NetRes {
    static constexpr const char *IMAGE = "NetImage:", *TEXT = "NetText:", *LOCAL_AUDIO = "LocalMusic:";
    static constexpr int MAX_PIXELS = 2048 * 2048;

    static void RegisterKinds();
};
} // namespace game

template <> struct engine::AssetKind<game::NetText> { // never in the pack
    static std::unique_ptr<game::NetText> Load(std::string_view) { return nullptr; }
};
