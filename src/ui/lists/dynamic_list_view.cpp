/*
 * Clears the list on tear-down, reports records of a second type and describes the stored fields.
 */
#include "ui/lists/dynamic_list_view.h"

#include "core/logging/debug_logger.h"

namespace Lib::Engine::UI::View
{

void DynamicListView::TearDown()
{
    // Empty before the first Init. It is kept after clearing, so the record type stays decided.
    if (_initializer)
        _initializer->Clear();
}

void DynamicListView::ReportOtherType() const
{
    Logging::ObjectExtensions::LogError(*this, "Using initializers of different types is not supported!");
}

void DynamicListView::Describe(TypeBuilder<DynamicListView>& type)
{
    type.Define<SceneBehaviour>(
        {FIELD(_blueprint, .Required = true), FIELD(_useExistingViews), FIELD(_countView), FIELD(_contentTransform)});
}

}
