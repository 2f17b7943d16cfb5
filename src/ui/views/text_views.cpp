/*
 * Puts strings, numbers and remaining time into text components. StringToGwvTextView does so in
 * one of four modes, the int and float views format a number straight into the caption, and
 * IntToLocalizedTextView passes it as a named parameter of a localized text. TimeLeftToStringView
 * stores an end time and at each tick hands the time left, as a string, to the StringToGwvTextView
 * it needs, whose mode then decides how the string is used.
 */
#include "ui/views/text_views.h"

#include "engine/base/format.h"
#include "engine/loop/streams/timers.h"
#include "engine_support/localization/localized_component_extension.h"

void Lib::Localization::Describe(Engine::EnumBuilder<Helper::TimeUnit>& values)
{
    values.Define({VALUE(Day), VALUE(Hour), VALUE(Minute), VALUE(Seconds)});
}

namespace Lib::Engine::UI::View
{

using Localization::NamedParameters;
using Localization::SetLocalizedText;

void StringToGwvTextView::Init(const std::string& text)
{
    auto& label = GetComponent();
    switch (_textSetMode)
    {
    case Mode::RawText:
        return label.SetCaption(text);
    case Mode::LocalizedKey:
        return Localization::SetLocalizedKey(label, text);
    case Mode::LocalizedString:
        return SetLocalizedText(label, text);
    case Mode::ParameterForAFormatedString:
        // Here _format is the text to localize and the incoming string only fills its parameter:
        // with _parameter "count" and the string "5", the parameter count becomes 5.
        return SetLocalizedText(label, _format, NamedParameters{{_parameter, text}});
    }
    // Each named mode has returned by now, so this is reached only if the field holds a number
    // outside the enum.
    throw OutOfRangeError(Format("Unsupported {0} value: {1}.", "_textSetMode", _textSetMode));
}

void Describe(EnumBuilder<StringToGwvTextView::Mode>& values)
{
    values.Define({VALUE(RawText), VALUE(LocalizedKey), VALUE(LocalizedString), VALUE(ParameterForAFormatedString)});
}

void StringToGwvTextView::Describe(TypeBuilder<StringToGwvTextView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_textSetMode, .IsMain = true), FIELD(_format), FIELD(_parameter)});
    type.Needs<TextLabel>();
}

void BoolToGwvTextSelectorView::Describe(TypeBuilder<BoolToGwvTextSelectorView>& type)
{
    // The base is StringToGwvTextView, whose description has the mode, format and parameter, so
    // only the two strings are added.
    type.Define<StringToGwvTextView>({FIELD(_falseValue), FIELD(_trueValue)});
}

void IntToGwvTextView::Init(const int& value) { GetComponent().SetCaption(Format(_format, value)); }

void IntToGwvTextView::Describe(TypeBuilder<IntToGwvTextView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_format, .IsMain = true)});
    type.Needs<TextLabel>();
}

void FloatToGwvTextView::Init(const float& value) { GetComponent().SetCaption(Format(_format, value)); }

void FloatToGwvTextView::Describe(TypeBuilder<FloatToGwvTextView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_format, .IsMain = true)});
    type.Needs<TextLabel>();
}

void IntToLocalizedTextView::Init(const int& value)
{
    SetLocalizedText(GetComponent(), _format, NamedParameters{{_parameterName, std::to_string(value)}});
}

void IntToLocalizedTextView::Describe(TypeBuilder<IntToLocalizedTextView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_format, .IsMain = true), FIELD(_parameterName)});
    type.Needs<Localization::LocalizedGlyphweaveComponent>();
}

void TimeLeftToStringView::Init(const DateTime& endTime)
{
    _endTime = endTime;
    // Drawn at once, or the view would show the old time until the next tick.
    Redraw();
}

void TimeLeftToStringView::OnEnabled()
{
    _unsubscriber.Add(Ticker(1).Subscribe(Delegate<void()>(this, &TimeLeftToStringView::Redraw)));
    // not what was left when it was last seen
    Redraw();
}

void TimeLeftToStringView::Redraw()
{
    // A default DateTime means that no end time has been given, as when the view is enabled before
    // its first Init. The text is then left as it is.
    if (_endTime != DateTime())
        GetComponent().Init(Localization::Helper::ToLocalizedString(_endTime - DateTime::UtcNow(), _precision));
}

void TimeLeftToStringView::Describe(TypeBuilder<TimeLeftToStringView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_precision, .IsMain = true)});
    type.Needs<StringToGwvTextView>();
}

}
