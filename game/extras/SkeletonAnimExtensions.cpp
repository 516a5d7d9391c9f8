#include "game/extras/SkeletonAnimExtensions.h"

#include <string>

namespace game {
void SkeletonAnimExtensions::PlayAnim(engine::ClipPlayer& skeleton, std::string_view name, bool loop, Run<> over)
{
    PlayAnimWithKeyEvt(skeleton, name, loop, -1, {}, std::move(over));
}

void SkeletonAnimExtensions::PlayAnimWithKeyEvt(engine::ClipPlayer& skeleton, std::string_view name, bool loop,
                                                int mark, Run<> passed, Run<> over)
{
    skeleton.Play(name);
    const Ref<engine::PlayingClip> playing = skeleton.playing();
    if (mark >= 0 && mark < int(playing->events.size()))
        playing->events[std::size_t(mark)].call = passed;
    playing->events.push_back({1, over});
    if (loop && !(playing->clip() && playing->clip()->loops))
        playing->events.push_back(
            {1, {&skeleton, [name = std::string(name), mark, passed, over](engine::ClipPlayer* again) {
                     PlayAnimWithKeyEvt(*again, name, true, mark, passed, over);
                 }}});
}

bool SkeletonAnimExtensions::ChangeSkin(const SceneObject& skeleton, std::string_view skin)
{
    const Ref<SceneObject> skins = skeleton.FindChild("Skins");
    if (!skins || !skins->Child(skin))
        return false;
    for (const Ref<SceneObject>& part : skins->children())
        part->SetActive(part->name() == skin);
    return true;
}
} // namespace game
