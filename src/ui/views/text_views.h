#pragma once

#include "core/bus/unsubscriber.h"
#include "engine/base/date_time.h"
#include "engine/ui/text_label.h"
#include "engine_support/localization/helper.h"
#include "ui/views/a_single_component_view.h"
#include "ui/views/i_initializable.h"

// Binders that write into the label of their node.

namespace Lib::Engine::UI::View
{

class StringToGwvTextView : public ASingleComponentView<TextLabel>, public IInitializable<std::string>
{
public:
    enum class Mode
    {
        RawText = 0,
        LocalizedKey = 1,
        LocalizedString = 2,            // a text with keys in double braces
        ParameterForAFormatedString = 3 // stands in _format in the place of _parameter, as "[COUNT]"
    };

    void Init(const std::string& text) override;

    static void Describe(TypeBuilder<StringToGwvTextView>& type);

private:
    Mode _textSetMode = Mode::RawText;
    std::string _format;
    std::string _parameter;
};

void Describe(EnumBuilder<StringToGwvTextView::Mode>& values);

class BoolToGwvTextSelectorView final : public StringToGwvTextView, public IInitializable<bool>
{
public:
    using StringToGwvTextView::Init;
    void Init(const bool& value) override { Init(value ? _trueValue : _falseValue); }

    static void Describe(TypeBuilder<BoolToGwvTextSelectorView>& type);

private:
    std::string _falseValue;
    std::string _trueValue;
};

class IntToGwvTextView final : public ASingleComponentView<TextLabel>, public IInitializable<int>
{
public:
    void Init(const int& value) override;

    static void Describe(TypeBuilder<IntToGwvTextView>& type);

private:
    std::string _format = "{0}";
};

class FloatToGwvTextView final : public ASingleComponentView<TextLabel>, public IInitializable<float>
{
public:
    void Init(const float& value) override;

    static void Describe(TypeBuilder<FloatToGwvTextView>& type);

private:
    std::string _format = "{0:F2}";
};

class IntToLocalizedTextView final : public ASingleComponentView<TextLabel>, public IInitializable<int>
{
public:
    void Init(const int& value) override;

    static void Describe(TypeBuilder<IntToLocalizedTextView>& type);

private:
    std::string _format = "[COUNT]";
    std::string _parameterName = "[COUNT]";
};

// Shows the time until a moment, anew each second while it is on. After that moment it is negative.
class TimeLeftToStringView final : public ASingleComponentView<StringToGwvTextView>, public IInitializable<DateTime>
{
public:
    void Init(const DateTime& endTime) override;

    static void Describe(TypeBuilder<TimeLeftToStringView>& type);

private:
    void OnEnabled() override;
    void OnDisabled() override { _unsubscriber.UnsubscribeAll(); }
    void Redraw();

    Localization::Helper::TimeUnit _precision = Localization::Helper::TimeUnit::Seconds;
    DateTime _endTime;
    Basis::Unsubscriber _unsubscriber;
};

}

namespace Lib::Localization
{

void Describe(Engine::EnumBuilder<Helper::TimeUnit>& values);

}
