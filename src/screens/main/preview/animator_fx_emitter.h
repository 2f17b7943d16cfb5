#pragma once

#include "screens/names.h"

#include <map>

namespace App::Client::Meta::Views
{

// Beside an animator: shows the effects that its clips ask for, each at the bone that its template names.
class AnimatorFxEmitter final : public SceneBehaviour
{
public:
    void OnShowFxAnimationEvent(Ref<SceneNode> blueprint);
    void ClearAllFXes();

    static void Describe(TypeBuilder<AnimatorFxEmitter>& type);

private:
    void OnCreated() override;
    void NoteBones(SceneNode& bone);

    std::map<std::string, Ref<SceneNode>> _bones;
    std::vector<Ref<SceneNode>> _effects;
};

}
