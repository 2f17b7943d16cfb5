#include "engine/ui/text_label.h"

#include "engine/describe/type_builder.h"

namespace Lib::Engine
{

void TextLabel::Describe(TypeBuilder<TextLabel>& type)
{
    type.Define<Component>({
        FIELD(_caption, .Json = "text"),
        FIELD(_textColor, .Json = "color"),
        FIELD(_isRightToLeft, .Json = "rightToLeft"),
    });
}

}
