#pragma once

#include "engine/base/color.h"
#include "engine/scene/component.h"

#include <string>
#include <utility>

namespace Lib::Engine
{

// Shows a text in the rectangle of its node. The text may hold tags, as <b> and <color=red>.
class TextLabel : public Component
{
public:
    const std::string& Caption() const { return _caption; }
    void SetCaption(std::string caption) { _caption = std::move(caption); }

    const Color& TextColor() const { return _textColor; }
    void SetTextColor(const Color& color) { _textColor = color; }

    bool IsRightToLeft() const { return _isRightToLeft; }
    void SetRightToLeft(bool isRightToLeft) { _isRightToLeft = isRightToLeft; }

    static void Describe(TypeBuilder<TextLabel>& type);

private:
    std::string _caption;
    Color _textColor = Color::White();
    bool _isRightToLeft = false;
};

}
