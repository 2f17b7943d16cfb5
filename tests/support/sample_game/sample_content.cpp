/*
 * Starts the content from the build's folder with the samples laid over it. Paths under Sample/
 * are read from the samples' folder, the catalogue is put together from both, and other paths go
 * to the build alone.
 */
#include "tests/support/sample_game/sample_content.h"

#include "engine/base/error.h"
#include "engine/base/folders.h"
#include "engine/describe/type_table.h"
#include "engine/scene/start_content.h"
#include "start_up.h"
#include "tests/support/sample_game/sample_game.h"
#include "tests/support/sample_game/sample_screens.h"
#include "tests/support/sample_game/widget_screens.h"

namespace Sample
{

namespace
{

class BuildWithSamples final : public DiskFolder
{
public:
    BuildWithSamples() : DiskFolder(CurrentFolders().Content) {}

    std::string Read(const std::string& path) const override
    {
        if (path.starts_with("Sample/"))
            return _samples.Read(path);
        if (path != CatalogueFile)
            return DiskFolder::Read(path);

        auto list = ContentList::FromText(DiskFolder::Read(path));
        // A fault in the samples ends the read with a FormatError instead of leaving a file out of
        // the list.
        const auto samples = ListContent(_samples, [](const ContentFault& fault) { throw FormatError(fault.Text()); });
        for (auto& file : samples.Files())
            list.Add(file);
        return list.ToText();
    }

private:
    DiskFolder _samples{SAMPLE_CONTENT};
};

}

void StartContentWithSamples()
{
    // The samples' types must be in the table before it is sealed and the content starts.
    RegisterGameTypes(Types());
    RegisterScreenTypes(Types());
    RegisterWidgetScreenTypes(Types());
    Types().Seal();
    ContinueWithContent(StartContent(std::make_unique<BuildWithSamples>(), FileForm::Build));
}

}
