/*
 * Dresses a figure and makes it move as the options ask. Dress adds an outfit, fills it with the
 * named wear and can mark springs with coloured balls. Direct gives the figure's animator a single
 * clip, a timetable of parameter values, or both, and passes the clip's length and its controller
 * to the exhibit. A clip or parameter that the animator doesn't know throws an ArgumentError.
 * RegisterActingTypes has to run before Direct, which adds a component of the type registered
 * there, and after all other registrations, since it seals the registry.
 */
#include "tests/programs/gallery/acting.h"

#include "client/presentation/cloth/spring_bones.h"
#include "client/presentation/equipment/attachment_components.h"
#include "client/presentation/equipment/outfit.h"
#include "config/items/item_color_config.h"
#include "config/items/item_configs.h"
#include "engine/animation/animator.h"
#include "engine/base/nearest_names.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine/render/mesh_renderer.h"
#include "tests/programs/gallery/gallery_content.h"

#include <algorithm>

namespace Gallery
{

namespace
{

using namespace App::Client::Battle::Graphics::ClothSimulation;
using App::Client::Battle::Views::Equipment::Attachment::HeadAttachment;
using App::Client::Battle::Views::Equipment::Attachment::Outfit;
using Mechanic::Battle::Impl::Shared::Configs::HeadItemConfig;
using Mechanic::Battle::Impl::Shared::Configs::ItemColorConfig;

// Sets its animator's parameters, at most one moment's in a frame, so that no pulse is lost.
class Driver : public SceneBehaviour
{
public:
    std::vector<Cue> Cues; // in order of time

    static void Describe(TypeBuilder<Driver>& type) { type.Define<SceneBehaviour>({}); }

private:
    void OnUpdate() override
    {
        _time += Clock::Delta();
        // The tolerance makes up for rounding: 60 steps of 1/60 s may add up to slightly less than
        // 1, and a cue at 1 s shall still come in that frame.
        if (_next == Cues.size() || Cues[_next].Time > _time + 1e-6)
            return;
        // Cues at 1, 1 and 1.5 s are set as two and then one. Even if a long frame has passed both
        // moments, the later one waits for the next frame.
        for (const double moment = Cues[_next].Time; _next < Cues.size() && Cues[_next].Time == moment; ++_next)
            Node().FindComponent<Animator>()->SetFloat(AnimatorHash(Cues[_next].Parameter), Cues[_next].Value);
    }

    double _time = 0;
    std::size_t _next = 0;
};

// A name alone is looked for in the folder.
std::string AddressIn(const char* folder, const std::string& name) { return name.contains('/') ? name : folder + name; }

const char* FolderOfWear(const std::string& name)
{
    // Checked first, so a name with both a sex and "Wings" is taken for armor. What fits neither
    // test counts as a weapon.
    if (name.contains("_Male") || name.contains("_Female"))
        return "Wear/Armor/";
    return name.contains("Wings") ? "Wear/Wings/" : "Wear/Weapons/";
}

// "StuddedCap_Male" does as the item "StuddedCap" says.
bool HidesCollar(const std::string& name)
{
    // Only headwear given by its bare name can hide the collar, as a full address doesn't lead to
    // an item.
    if (name.contains('/') || !LoadNow<SceneNode>(AddressIn(FolderOfWear(name), name)).FindComponent<HeadAttachment>())
        return false;
    auto& item = LoadNow<HeadItemConfig>("Preloaded/Config/Items/" + name.substr(0, name.find('_')));
    return item.DefaultModel->HideCollar;
}

void ShowBall(Transform& centre, float radius, const Color& color)
{
    auto& ball = MakeNode("Ball", &centre.Node());
    // Scaled by the diameter, and a child of the centre, so the ball moves along with it.
    ball.GetTransform().SetLocalScale(Vector3(2 * radius));
    auto renderer = ball.AddComponent<MeshRenderer>();
    renderer->Mesh = &LoadNow<Mesh>("Meshes/Ball");
    renderer->CastsShadows = false;
    renderer->SetSharedMaterial(&LoadNow<Material>("Stages/Glass"));
    // The colour goes to the renderer's own material, so the shared glass keeps its colour for the
    // other balls.
    renderer->OwnMaterial()->SetMainColor(color);
}

// The tips of cape and hair in yellow, what they must stay out of in green.
void ShowSprings(SceneNode& figure)
{
    std::vector<SpringBone*> bones;
    std::vector<SpringCollider*> colliders;
    figure.FindComponentsBelow(bones);
    figure.FindComponentsBelow(colliders);
    for (auto* bone : bones)
        ShowBall(bone->Tip(), bone->Radius(), {1, 0.9f, 0, 0.9f});
    for (auto* collider : colliders)
        ShowBall(collider->GetTransform(), collider->Radius(), {0, 1, 0.2f, 0.4f});
}

AnimationClip& FindClip(const Animator& animator, const std::string& name)
{
    // With a controller, a bare name means one of its clips; otherwise it is loaded as an address.
    if (name.contains('/') || !animator.Controller())
        return LoadNow<AnimationClip>(name);
    std::vector<std::string> known;
    // Gathers the names on the way, so that the error can suggest a near one.
    for (auto& motion : animator.Controller()->Motions)
        if (motion.Clip && known.emplace_back(motion.Clip->Name()) == name)
            return *motion.Clip;
    throw ArgumentError(animator.Name() + " has no clip " + name + NearestHint(name, known));
}

void RequireParameter(const Animator& animator, const std::string& name)
{
    if (std::ranges::count(animator.Parameters(), name, &AnimatorParameter::Name) == 0)
        throw ArgumentError(animator.Name() + " has no parameter " + name);
}

}

void RegisterActingTypes()
{
    Types().Add<Driver>();
    Types().Seal();
}

void Dress(SceneNode& figure, const Options& options)
{
    if (options.Wear.empty())
        return;
    auto outfit = figure.AddComponent<Outfit>();
    if (!options.Dye.empty())
        outfit->Dye = &LoadNow<ItemColorConfig>(AddressIn("Preloaded/Config/Items/Colors/", options.Dye));
    // One piece that hides the collar is enough for the whole outfit.
    outfit->HidesCollar = std::ranges::any_of(options.Wear, HidesCollar);
    for (auto& name : options.Wear)
        outfit->PutOn(&LoadNow<SceneNode>(AddressIn(FolderOfWear(name), name)));
    // Comes after everything is put on, so that the springs of the wear are found too.
    if (options.ShowsSprings)
        ShowSprings(figure);
}

void Direct(SceneNode& figure, const Options& options, Exhibit& exhibit)
{
    if (options.Clips.empty() && options.Cues.empty())
        return;
    auto animator = figure.FindComponentBelow<Animator>();
    if (!animator)
        animator = figure.AddComponent<Animator>();
    if (!options.Clips.empty())
    {
        auto& clip = FindClip(*animator, options.Clips.front());
        std::shared_ptr controller = AnimatorController::Playing(&clip);
        animator->SetController(controller.get());
        // The animator gets a bare pointer, so the exhibit keeps the controller alive.
        exhibit.Made.push_back(controller);
        exhibit.Seconds = double(clip.Length);
    }
    // Checked after a clip has replaced the controller, so the names must fit the one that will
    // play.
    for (auto& cue : options.Cues)
        RequireParameter(*animator, cue.Parameter);
    // Placed on the animator's own node, because the driver looks for the animator there.
    animator->Node().AddComponent<Driver>()->Cues = options.Cues;
}

}
