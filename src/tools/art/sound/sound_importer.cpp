#include "tools/art/sound/sound_importer.h"

#include "engine/assets/importer.h"
#include "engine/audio/audio_importers.h"
#include "tools/art/sound/sound_checks.h"
#include "tools/art/sound/sound_synthesis.h"

#include <memory>
#include <sound_makers.h>

using namespace Lib::Engine;

namespace Lib::Art
{

static void DescribeSound(SourceFile& source)
{
    const auto sound = std::make_shared<const SoundText>(ReadSoundText(source));
    for (int variant = 0; variant < sound->Variants; ++variant)
    {
        const auto address = source.Address() + (sound->Variants > 1 ? "_" + std::to_string(variant + 1) : "");
        GiveClip(source, address, FramesOf(*sound), [sound, variant, path = source.Path()](Bake& bake) {
            const auto samples = Synthesise(*sound, variant);
            for (auto& flaw : FindFlaws(samples, sound->IsLoop))
                bake.Report(FaultAtLine(path, 0, flaw.Expected, flaw.Found));
            return AudioSamples::FromFloats(1, samples);
        });
    }
}

void RegisterSoundImporter() { Importers::Add({".sound", soundMakers, &DescribeSound}); }

}
