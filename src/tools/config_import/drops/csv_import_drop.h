#pragma once

#include "tools/config_import/drops/drop_table_writer.h"
#include "tools/config_import/import_run.h"

namespace App::ConfigImport
{

// The job that writes drop tables anew, of a row for each of their items.
class CSVImportDrop final : public Lib::Engine::SceneBehaviour, public IImportJob
{
public:
    // where owners are looked for, by their kind
    std::string MonsterConfigPath = "Assets/Preloaded/Config/Actors/Monsters";
    std::string ChestConfigPath = "Assets/Preloaded/Config/Actors/Chests";
    std::string InteriorConfigPath = "Assets/Preloaded/Config/Actors/Interrior";
    std::string AirDropConfigPath = "Assets/Preloaded/Config/DropTables/AirDrop";
    std::string DropTableConfigPath = "Assets/Preloaded/Config/DropTables";

    // letters
    std::string OwnerColumn;
    std::string OwnerTypeColumn;
    std::string ItemColumn;
    std::string ChanceColumn;
    std::string GroupColumn;

    void Import(ImportRun& run) override;

    static void Describe(TypeBuilder<CSVImportDrop>& type);

private:
    struct ImportedDropTable
    {
        std::string Owner;
        std::string Place; // of its first row
        LootDropTable* Target;
        std::vector<DropTableWriterEntry> Entries{};
    };

    // by owner and kind
    using Tables = Lib::Engine::Map<std::string, ImportedDropTable>;

    // false at the end of what is to be read
    bool ReadRow(ImportRun& run, const Sheet& sheet, std::size_t index, Tables& tables) const;
    LootDropTable& FindTarget(const EditedAssets& assets, const std::string& owner, const std::string& kind) const;
    static void Apply(ImportRun& run, const ImportedDropTable& table);
};

}
