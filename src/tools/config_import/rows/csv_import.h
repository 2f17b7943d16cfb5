#pragma once

#include "tools/config_import/rows/mappers.h"

namespace App::ConfigImport
{

// The job that carries rows into the configs which they name by the columns "type" and "keyword".
class CSVImport final : public Lib::Engine::SceneBehaviour, public IImportJob
{
public:
    bool CreateMissingConfigs = false;
    std::string MappersFolder = "Assets/Import/Mappers";

    void Import(ImportRun& run) override;

    // Registers the mappers.
    void Refresh(EditedAssets& assets);

    // All that fit the class, the most general first.
    std::vector<const ConfigTypeMapper*> GetMapperSequence(const ClassInfo& type) const;
    // the nearest of them
    const ConfigTypeMapper& GetRootMapper(const ClassInfo& type) const;

    // that of a mapper, else the first importable one
    const ClassInfo& GetTypeByKeyword(const std::string& keyword);

    static void Describe(TypeBuilder<CSVImport>& type);

private:
    void ImportSheet(ImportRun& run, const Sheet& sheet);
    void ImportRow(ImportRun& run, const Row& header, const Row& row, const std::string& place);

    std::string _abTag;
    std::vector<const ConfigTypeMapper*> _mappers;
    std::map<std::string, const ClassInfo*> _typesByKeyword;
};

// The job that carries values of its own into one config.
class ConfigMapper final : public AMapper, public IImportJob
{
public:
    void Import(ImportRun& run) override;

    static void Describe(TypeBuilder<ConfigMapper>& type);

private:
    // Its mapper for the target runs first. There need be none.
    Lib::Engine::Ref<CSVImport> _importManager;
    Asset* _target = nullptr;
    Lib::Engine::Map<std::string, std::string> _sourceValues;
};

}
