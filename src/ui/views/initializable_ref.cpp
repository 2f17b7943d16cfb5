/*
 * Describes the list of targets that InitializableRef inherits, whatever its data type.
 */
#include "ui/views/initializable_ref.h"

#include "engine/describe/type_builder.h"

namespace Lib::Engine::UI
{

void AInitializableRef::Describe(TypeBuilder<AInitializableRef>& type)
{
    type.Define({FIELD(_targets, .Former = "Objects")});
}

}
