#include "tests/programs/gallery/exhibit.h"

#include "engine/audio/audio_source.h"
#include "engine/device/screen.h"
#include "engine/render/mesh_renderer.h"
#include "engine/scene/copying.h"
#include "tests/programs/gallery/acting.h"
#include "tests/programs/gallery/effects.h"
#include "tests/programs/gallery/gallery_content.h"
#include "tests/programs/gallery/meadow.h"
#include "tests/programs/gallery/props.h"
#include "tests/programs/gallery/screens.h"
#include "tests/programs/gallery/stage.h"
#include "tests/programs/gallery/stills.h"

#include <algorithm>

namespace Gallery
{

namespace
{

Exhibit ShowScene(const ShownFile& file, const Options& options)
{
    UseTier(options.Tier);
    OpenScene(file.AddressToLoad);
    if (file.File.Address == MeadowAddress)
        BringMeadowToLife(options);
    return {};
}

Exhibit ShowBlueprint(const ShownFile& file, const Options& options)
{
    if (IsScreen(file))
        return ShowOnCanvas(file, options);
    auto& blueprint = LoadNow<SceneNode>(file.AddressToLoad);
    SceneNode* figure = nullptr;
    auto exhibit = ShowOnStage(options.Stage, options.Tier, [&](SceneNode& place) {
        figure = &Instantiate(blueprint, &place);
        Dress(*figure, options);
    });
    Direct(*figure, options, exhibit);
    return exhibit;
}

Exhibit ShowMaterial(const ShownFile& file, const Options& options)
{
    // at the game's scale a ball would be a speck
    const auto view = options.Stage == View::Battle ? View::Menu : options.Stage;
    return ShowOnStage(view, options.Tier, [&](SceneNode& place) {
        auto renderer = place.AddComponent<MeshRenderer>();
        renderer->Mesh = &LoadNow<Mesh>("Meshes/Ball");
        renderer->SetSharedMaterial(&LoadNow<Material>(file.AddressToLoad));
    });
}

Exhibit ShowTexture(const ShownFile& file, const Options&)
{
    return ShowStill(TexturePicture(LoadNow<Texture>(file.AddressToLoad), {Screen::Width, Screen::Height}));
}

Exhibit ShowSprite(const ShownFile& file, const Options&)
{
    return ShowStill(SpritePicture(LoadNow<Sprite>(file.AddressToLoad)));
}

Exhibit ShowFilm(const ShownFile& file, const Options& options)
{
    return ShowStill(FilmPicture(LoadNow<VideoClip>(file.AddressToLoad), options.At));
}

Exhibit ShowSound(const ShownFile& file, const Options&)
{
    auto& clip = LoadNow<AudioClip>(file.AddressToLoad);
    auto exhibit =
        ShowStill(SoundPicture(clip.Samples() ? *clip.Samples() : AudioSamples(), {Screen::Width, Screen::Height}));
    auto source = MakeNode("Sound").AddComponent<AudioSource>();
    source->Clip = &clip;
    source->Play();
    return exhibit;
}

template <class T>
bool IsA(const ContentFile& file)
{
    auto* type = Types().Find(file.Class);
    return type && type->Is(TypeOf<T>());
}

bool Always(const Options&) { return true; }
bool Never(const Options&) { return false; }
bool AtTheGamesScale(const Options& options) { return options.Stage == View::Battle; }

// The first that fits counts.
const ExhibitKind kinds[] = {
    {[](const ContentFile& file) { return file.Kind == ContentKind::Scene; }, ShowScene, Always},
    {IsProp, ShowProp, AtTheGamesScale},
    {IsEffect, ShowEffect, AtTheGamesScale},
    {[](const ContentFile& file) { return file.Kind == ContentKind::Blueprint; }, ShowBlueprint, AtTheGamesScale},
    {IsA<Material>, ShowMaterial, Never},
    {IsA<Texture>, ShowTexture, Never},
    {IsA<Sprite>, ShowSprite, Always},
    {IsA<VideoClip>, ShowFilm, Always},
    {IsA<AudioClip>, ShowSound, Never},
};

}

const ExhibitKind* KindOf(const ContentFile& file)
{
    auto* found = std::ranges::find_if(kinds, [&](auto& kind) { return kind.Fits(file); });
    return found != std::end(kinds) ? found : nullptr;
}

}
