#include "engine/ui/Preview.h"

#include "engine/scene/Template.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/TextLayout.h"
#include "engine/ui/Ui.h"

namespace engine {
bool PreviewPanel(std::string_view name)
{
    StartUi();
    const Asset<Template> panel = Assets::Load<Template>(name), screen = Assets::Load<Template>("ui/Screen");
    if (!panel || !screen)
        return false;
    const Ref<SceneObject> canvas = Instantiate(screen).Child("canvas");
    SceneObject& ground = SceneObject::Create("ground", canvas); // instead of the world
    ground.Add<RectTransform>().SetAnchors({0, 0}, {1, 1});
    ground.Add<Image>().SetColor(ColorNamed("foam"));
    Instantiate(panel, canvas);
    return true;
}
} // namespace engine
