#include "tools/art/clip/clip.h"

#include "engine/assets/value_writer.h"
#include "engine/base/text.h"

using namespace Lib::Engine;

namespace Lib::Art
{

void GiveClip(SourceFile& source, const Clip& clip)
{
    JsonValue::Array events;
    for (auto& event : clip.Events)
    {
        const auto number = TryParseInt<int>(event.Argument);
        events.push_back(
            JsonValue::Object{{"Time", event.Time},
                              {"Operation", event.Operation},
                              {"Argument", number || event.Argument.empty() ? JsonValue() : event.Argument},
                              {"Number", number.value_or(0)}});
    }

    auto tracks = ValueWriter(Defaults::LeaveOut).Write(&clip.Tracks, *TypePointer<std::vector<ClipTrack>>);
    source.Give(source.Address() + "/" + clip.Name, ContentKind::Asset,
                JsonValue::Object{{"$type", "AnimationClip"},
                                  {"Length", clip.Length},
                                  {"Loops", clip.Loops},
                                  {"Tracks", std::move(tracks)},
                                  {"Events", std::move(events)}});
}

}
