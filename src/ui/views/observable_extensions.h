/*
 * Connects streams to views and labels. The Subscribe functions pass each value on as it arrives
 * and return the Disposable for that subscription, while WhereNotNull only filters a stream and
 * can be put in front of them.
 */
#pragma once

#include "engine/loop/streams/stream.h"
#include "engine/ui/text_label.h"
#include "engine_support/localization/localized_component_extension.h"
#include "ui/views/i_initializable.h"

// Lets views follow streams.

namespace Lib::Engine::UI::ObservableExtensions
{

// The subscription must end before the target does: it belongs into the collector of the target's owner.
template <class T>
std::shared_ptr<Disposable> SubscribeTo(const Stream<T>& stream, IInitializable<std::type_identity_t<T>>& target)
{
    return stream.Subscribe([&target](const T& value) { target.Init(value); });
}

template <class T>
Stream<T> WhereNotNull(const Stream<T>& stream)
{
    return stream.NotNull();
}

inline std::shared_ptr<Disposable> SubscribeToText(const Stream<std::string>& stream, Ref<TextLabel> label)
{
    // Unlike SubscribeTo, which keeps a plain reference, this captures a Ref and tests it at each
    // value, so an empty one just drops the text.
    return stream.Subscribe([label](const std::string& text) {
        if (label)
            label->SetCaption(text);
    });
}

inline std::shared_ptr<Disposable> SubscribeToLocalizedTextAsKey(const Stream<std::string>& stream,
                                                                 Ref<TextLabel> label)
{
    return stream.Subscribe([label](const std::string& key) {
        if (label)
            Localization::SetLocalizedKey(*label, key);
    });
}

}
